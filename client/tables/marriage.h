#pragma once
#include "core/config/loader_of.h"
#include "tables/things.h"

// The three grades of a wedding: what one costs, and what the couple gets.
struct MarryMainCfg {
  FIELD(int, ID);
  FIELD(int, Intimacy);
  NAMES(std::string, Coin, "currency,count");  // "1,520": the currency, and how much of it
  NAMES(int, Level, "level");
  NAMES(std::string, item, "thing;");          // ids, "20310009;20210001"
  ThingCount Price() const;
  Things Gifts() const;  // for each of the two
};
class MarryMainCfgLoader : public LoaderOf<MarryMainCfg, "marry_main_cfg"> {
 public:
  Row<MarryMainCfg> GetItemInfoByID(int grade) const { return GetConfig(grade); }
};

// The children of a married couple. They grow up one after the other, in the order of the table: that is a child's
// step.
struct MarryBabyCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  NAMES(std::string, ModelName, "figure");
  NAMES(std::string, Controller, "movement");
  FIELD(int, color);
  FIELD(int, NeddActive);
  FIELD(int, PropID);
  NAMES(int, ActiveID, "marry_baby_pop_cfg");  // of its levels
  NAMES(std::string, SkillBag, "skill,");      // "1001,1002"
  FIELD(int, Sex);
  NAMES(int, itemID, "thing");
};
class MarryBabyCfgLoader : public LoaderOf<MarryBabyCfg, "marry_baby_cfg"> {
 public:
  Row<MarryBabyCfg> GetItemInfoByID(int id) const { return GetConfig(id); }
  std::vector<int> GetKeys() const;  // lasting
  std::map<int, std::vector<Row<MarryBabyCfg>>> GetSameSexChild() const;  // by sex, in the order of the table
  int GetThisChildStep(const Row<MarryBabyCfg>& child) const;             // from 1; 0 for none of them
  Row<MarryBabyCfg> GetCurrentStepChild(int step) const;                  // for 0 the first one
};

struct MarryBabyPropCfg {
  FIELD(int, ID);                             // the child's ActiveID
  FIELD(int, Level);
  FIELD(int, UpgradeExp);                     // to the next one
  NAMES(std::string, Skill, "skill");         // what it learns there
  FIELD(std::vector<int64_t>, addPropList);
  SOURCE_NAMES(std::string, Prop, "bonus,");  // "10150,105600"
  void Init();
};
class MarryBabyPopCfgLoader : public GroupsOf<MarryBabyPropCfg, "marry_baby_pop_cfg"> {
 public:
  Row<std::deque<MarryBabyPropCfg>> GetBabyLevelsList(int activeId) const { return GetConfig(activeId); }
  // of a grown-up the last one
  Row<MarryBabyPropCfg> GetChildPropByStepAndLevel(int activeId, int level, bool isMax) const;
  Row<MarryBabyPropCfg> GetChildPropCfgByLevel(int level) const;  // lasting: of all rows, from 1 on
};

// Levels of a heart lock: ten are a stage.
struct MarryHeartLockCfg {
  FIELD(int, ID);
  FIELD(int, Level);
  FIELD(int, UpgradeExp);
  NAMES(std::string, PropID, "thing");     // the stone that raises it from here
  FIELD(std::string, ShareProp1);
  FIELD(std::vector<int>, PropList);       // for its owner,
  FIELD(std::vector<int>, SharePropList);  // and for the one he loves
  SOURCE_NAMES(std::string, Prop, "bonus,");
  SOURCE_NAMES(std::string, ShareProp, "bonus,");
  void Init();
};
class MarryHeartLockCfgLoader : public LoaderOf<MarryHeartLockCfg, "marry_heartlock_cfg"> {
 public:
  Row<MarryHeartLockCfg> GetItemInfoByID(int level) const { return GetConfig(level); }
};

// What a treasure box costs, and what lies in it every day.
struct MarryLoveCfg {
  FIELD(int, ID);
  NAMES(std::string, Coin, "currency,count");  // "1,99"
  NAMES(std::string, Item, "prize,count");     // "20210001,5"
};
class MarryLoveCfgLoader : public LoaderOf<MarryLoveCfg, "marry_love_cfg"> {
 public:
  Row<MarryLoveCfg> GetItemInfoByID(int id) const { return GetConfig(id); }
  int GetDateCount() const { return int(GetData().size()); }  // lasting
};

// The hours of a day at which people marry.
struct MarryOpentimeCfg {
  FIELD(int, ID);
  FIELD(std::string, Time);
  FIELD(std::string, Minute);
  FIELD(std::string, OverTime);
  FIELD(std::string, OverMinute);
  std::string Label() const;  // "20:00 - 20:30"
};
class MarryOpentimeCfgLoader : public LoaderOf<MarryOpentimeCfg, "marry_opentime_cfg"> {
 public:
  std::vector<Row<MarryOpentimeCfg>> GetValue() const;
  int GetTotalMarryMinuteInCurTime(int hour, int minute) const;  // lasting: how long that one is; 0: it is none
};

// What guests wish the couple, and give.
struct MarryWishesCfg {
  static constexpr int Gold = 1, Flowers = 2;
  FIELD(int, ID);
  FIELD(int, Type);
  FIELD(int, GoldCoin);                  // of gold,
  NAMES(int, Rose, "thing");             // or the flower
  NAMES(std::string, Language, "text");  // what the log says of it
};
class MarryWishesCfgLoader : public GroupsOf<MarryWishesCfg, "marry_wishes_cfg", &MarryWishesCfg::Type> {
 public:
  Row<std::deque<MarryWishesCfg>> GetCfgList(int type) const { return GetConfig(type); }
  Row<MarryWishesCfg> GetCfg(int type, int index) const;  // from 0
};
