#pragma once  // To know the events and activities of the day: FindDailyEvent
#include "core/config/loader_of.h"

// What a player can do every day: activities that are always open and events that begin at a certain time, with their
// calendar and notices. For activities that the server opens for some days, see tables/activities.h.

struct ActiveAwardCfg {  // rewards for the vitality earned on a day
  FIELD(int, ID);
  NAMES(int, ItemCfgID, "thing");
  FIELD(int, ItemAmount);
};
using ActiveAwardCfgLoader = LoaderOf<ActiveAwardCfg, "active_award_cfg">;

struct ActiveMainCfg {
  enum Kind {
    Bounties = 1,
    TrainingGrounds,
    PlainPanel,
    TeamLairs,
    HallOfSouls,
    WolvesDen,
    StageTemple,
    HeroesRing,
    OtherPlainPanel,
    Lairs,
    GuildErrands,
    Hunting,
    OfflineHunting,
    OtherHunting,
    Arena,
    TowerOfTrials,
    Carts,
    Spying,
    OldSchool = 20
  };
  FIELD(int, ID);
  FIELD(int, Type);                               // a Kind
  FIELD(int, Sort);
  NAMES(int, NeedLevel, "level");
  FIELD(int, TotalCount);
  FIELD(int, IntervalTime);
  FIELD(int, ActiveStyle);
  FIELD(int, ActiveValue);                        // the vitality that it gives
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, LockTitle, "text");
  FIELD(int, BeStrong);
  NAMES(std::string, Language, "text");
  FIELD(int, IsHelp);
  FIELD(int, IsClose);
  SOURCE_NAMES(std::string, BtnArgs, "way,any");  // what its button opens: "ForgePanel,2"
  FIELD(std::string, btnArgs);                    // the panel
  FIELD(std::vector<std::string>, btnOtherArgs);  // the arguments for the panel

  void Init();
};
using ActiveMainCfgLoader = LoaderOf<ActiveMainCfg, "active_main_cfg">;

struct ActiveTimeCfg {  // an event with up to four times a day, such as "19:30"
  FIELD(int, ID);
  FIELD(int, Type);
  NAMES(int, NeedBtnCtlID, "function");
  FIELD(int, NeedLevel);
  FIELD(int, IsNeedInform);
  FIELD(std::string, BeginInform);
  FIELD(std::string, BeginTime);
  FIELD(std::string, EndTime);
  FIELD(std::string, BeginInform2);
  FIELD(std::string, BeginTime2);
  FIELD(std::string, EndTime2);
  FIELD(std::string, BeginInform3);
  FIELD(std::string, BeginTime3);
  FIELD(std::string, EndTime3);
  FIELD(std::string, BeginInform4);
  FIELD(std::string, BeginTime4);
  FIELD(std::string, EndTime4);
  FIELD(int, TotalCount);
  FIELD(int, IsContinue);
  FIELD(int, IntervalTime);
  FIELD(int, ActiveStyle);
  FIELD(int, ActiveValue);
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, LockTitle, "text");
  NAMES(std::string, UnLockTitle, "text");
  NAMES(std::string, TimeTitle, "text");
  NAMES(std::string, BtnArgs, "way,any");
  FIELD(int, EventInform);              // how many minutes before the start a notice appears
  NAMES(int, EventID, "event");
  FIELD(int, AlwaysShow);
  FIELD(int, BeStrong);
  NAMES(std::string, Language, "text");
  SOURCE_FIELD(std::string, OpenDays);  // "0,6"
  FIELD(std::vector<int>, openDays);    // days of the week, from 0 for Sunday to 6

  void Init();
  using Window = std::pair<std::string, std::string>;  // begin and end
  std::vector<Window> Windows() const;                 // the times of a day, in their order
};
class ActiveTimeCfgLoader : public LoaderOf<ActiveTimeCfg, "active_time_cfg"> {
 public:
  Row<ActiveTimeCfg> GetValue(int id) const { return LoaderOf::GetConfig(id); }
  Row<ActiveTimeCfg> GetConfig(int type) const;  // the last row of that type
};
inline Row<ActiveTimeCfg> FindDailyEvent(int id) { return ConfigManager::Get<ActiveTimeCfgLoader>()->GetValue(id); }

struct ActiveOverviewCfg {  // a day of the week, from 1 for Monday to 7
  FIELD(int, ID);
  SOURCE_NAMES(std::string, Activity, "active_time_cfg,");
  FIELD(std::vector<std::string>, activityList);  // IDs of active_time_cfg

  void Init();
};
class ActiveOverviewCfgLoader : public LoaderOf<ActiveOverviewCfg, "active_overview_cfg"> {
 public:
  Row<std::vector<std::string>> GetActivities(int day) const;
};

struct ActiveShowCfg {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");
  NAMES(std::string, ShowTitle, "text");
  NAMES(std::string, ShowText, "text");
  NAMES(std::string, ShowIcon, "thing;");
};
using ActiveShowCfgLoader = LoaderOf<ActiveShowCfg, "active_show_cfg">;

struct ActivityPushCfg {  // events for which the device may show a notification while the player is away
  FIELD(int, ID);
  FIELD(std::string, ActivityName);
  FIELD(std::string, ActivityDateDes);
  FIELD(std::string, ActivityTimeDes);
};
using ActivityPushCfgLoader = LoaderOf<ActivityPushCfg, "activity_push_cfg">;
