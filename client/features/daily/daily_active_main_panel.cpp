#include "features/daily/daily_page.h"
#include "net/network_manager.h"
#include "net/role_here.h"
#include "platform/device/preferences.h"
#include "play/state/scene_data_manager.h"
#include "play/state/travel.h"
#include "records/events.h"
#include "records/tasks.h"
#include "records/vip.h"
#include "services/events/event_checks.h"
#include "services/tasks/go_on_with_tasks.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_flow.h"
#include "services/vip.h"
#include "tables/escort.h"
#include "tables/events_of_day.h"
#include "tables/maps.h"
#include "tables/scene_kind.h"
#include "ui/openings/fights.h"
#include "ui/openings/instances.h"
#include "ui/openings/world.h"

class DailyActiveMainCell : public CellOf<DailyCellManifest> {};
REGISTER(DailyActiveMainCell);

struct DailyActiveMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DailyActiveMainCell);
};

// What there is to do all day, the most useful first: how often it was done, what it gives, and a way there. Opened
// with the number of one, as a text, it leads there at once.
class DailyActiveMainPanel : public DailyPage {
  HANDLER(DoStartActive);
  HANDLER(OnClickDailyIntroduce);
  HANDLER(AddGuaJiTime);

  DailyActiveMainPanelManifest ui;
  using enum ActiveMainCfg::Kind;
  ChosenRows<DailyActivities, &DailyActivities::activity> rows;

  static Row<ActiveMainCfg> RowOf(int id) { return ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(id); }

  void Init() override {
    DailyPage::Init();
    ReadManifest(ui);
    rows.Use(ui.VerticalScrollView, {this, &DailyActiveMainPanel::ShowRow});
  }
  void OnStart() override {
    rows.Open(InOrder());
    RefreshOffLineTime();
    const auto [activity] = Given<int>();
    if (const int wanted = rows.IndexOf(activity); wanted >= 0) Go(DailyActivities(rows.Rows()[size_t(wanted)]));
  }
  void Register() override {
    DailyPage::Register();
    for (const char* change : {DailyActivities::Record, MissedActivities::Record, EventCounts::Record,
             EntriesOfThings::Record, VipLimits::Record, "StageTempleCount", "FactionCloneCount", "TestBossCount"})
      Listen(MainPlayer(), change, {this, &DailyActiveMainPanel::ShowAgain});
  }
  void ShowAgain() { rows.Show(InOrder()); }

  // ---- how often

  struct Times {
    int done = 0, allowed = 0;
  };
  static Ref<RuleCfg> EventOfRow(const ActiveMainCfg& activity) {
    const auto events = EventsOf(activity);
    return events.empty() ? nullptr : FindRule(events.front());
  }
  static Times TimesOf(const DailyActivities& row, const ActiveMainCfg& activity) {
    if (activity.Type == TeamLairs) {  // the property holds what is left, without what was made up for
      const int allowed = activity.TotalCount + RuleUtils::GetActivityCount(activity.ID);
      return {std::min(allowed, activity.TotalCount - MainPlayer()->Get(prop::TestBossCount)), allowed};
    }
    const Ref<RuleCfg> event = EventOfRow(activity);
    const int finished = event ? RuleUtils::GetEventFinishCount(event->ID) : 0,
              more = RuleUtils::GetActivityCount(activity.ID),
              bought = MoreOf(activity) == ActionType::VIP_TYPE_ERROR ? 0 : RuleUtils::BoughtEntries(MoreOf(activity)),
              allowed = activity.TotalCount + more + bought;
    switch (activity.Type) {
      case TrainingGrounds: return {finished, allowed + RuleUtils::EntriesOfItems()};
      case HallOfSouls:
      case HeroesRing: return {finished, allowed};
      case StageTemple:
        return {RuleUtils::EntriesOfDay() + more + bought - MainPlayer()->Get(prop::StageTempleCount), allowed};
      case OldSchool: return {RuleUtils::EntriesOfDay() + more - MainPlayer()->Get(prop::FactionCloneCount), allowed};
      case Arena:
      case TowerOfTrials: return {finished, event ? RuleUtils::GetEeventTotalCount(event->ID) : 0};
      default: return {row.done, activity.TotalCount};
    }
  }
  static bool IsEndless(const ActiveMainCfg& activity) { return activity.TotalCount == 0; }

  // VIPs buy more entries into these.
  static ActionType MoreOf(const ActiveMainCfg& activity) {
    switch (activity.Type) {
      case TrainingGrounds: return ActionType::VIP_TYPE_CLONE_EXP;
      case HallOfSouls: return ActionType::VIP_TYPE_CLONE_SOUL;
      case StageTemple: return ActionType::VIP_TYPE_CLONE_GENIE;
      case HeroesRing: return ActionType::VIP_TYPE_MERIDIAN;
      default: return ActionType::VIP_TYPE_ERROR;
    }
  }
  static bool MayBuyMore(const ActiveMainCfg& activity) {
    if (MoreOf(activity) == ActionType::VIP_TYPE_ERROR) return false;
    const auto limit = VipInfoManager::GetLimitRec(MoreOf(activity));
    return limit && limit->done < limit->most;
  }

  // ---- the list

  static std::vector<DailyActivities> InOrder() {
    std::vector<DailyActivities> all;
    for (const DailyActivities& row : DailyActivities::Of(MainPlayer()))
      if (RowOf(row.activity)) all.push_back(row);
    auto place = [](const DailyActivities& row) {
      const int flag = row.unlocked != 1 ? 0 : row.flag == ToDo ? 0 : row.flag == NotNow ? 1 : 2;
      return std::tuple(-row.unlocked, flag, row.unlocked == 1 ? RowOf(row.activity)->Sort : 0, row.activity);
    };
    std::ranges::sort(all, {}, place);
    // As long as there is training left, it stands in second place.
    auto its = std::ranges::find(all, TrainingGrounds, [](auto& row) { return RowOf(row.activity)->Type; });
    if (its != all.end() && its - all.begin() > 1 && its->unlocked == 1)
      if (const Times times = TimesOf(*its, *RowOf(its->activity)); times.done < times.allowed)
        std::rotate(all.begin() + 1, its, its + 1);
    return all;
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, const DailyActivities& row) {
    auto& its = cell.As<DailyActiveMainCell>()->ui;
    const ActiveMainCfg& activity = *RowOf(row.activity);
    const Times times = TimesOf(row, activity);
    const bool isOpen = row.unlocked == 1, isLeft = IsEndless(activity) || times.done < times.allowed;
    SetPhoto(its.icon, activity.Photo);
    SetActive(its.lockt, !isOpen);
    SetText(its.name, GetLanguageText(Format("event_active_{0}", {activity.Type})));
    const std::string often = IsEndless(activity)
        ? GetLanguageText("event_active_50")
        : GameItemUtil::GetLanguageThenFormat("daily_times", {times.done, times.allowed});
    SetText(its.hint,
        !isOpen                         ? GameItemUtil::GetLanguageThenFormat(activity.LockTitle, {activity.NeedLevel})
            : activity.Language.empty() ? often
                                        : Format("{0} · {1}", {often, GetLanguageText(activity.Language)}));
    SetText(its.active,
        WithNeeds(activity.ActiveValue > 0
                ? VitalityOf(activity.ActiveStyle, activity.ActiveValue, activity.TotalCount, row.done, row.flag)
                : "",
            row.activity));
    const char* button = isLeft ? "daily_go"
        : MayBuyMore(activity)  ? "daily_one_more"
        : activity.IsHelp >= 1  ? "daily_help"
                                : "";
    SetActive(its.start, isOpen && *button && row.flag != NotNow);
    if (*button) SetCaption(its.start, GetLanguageText(button));
    SetActive(its.finish, isOpen && !*button && row.flag != NotNow);
    SetActive({its.start->node, "redPoint"}, activity.Type == TrainingGrounds && isLeft);
  }
  void OnClickDailyIntroduce(int, Ref<Node> cell) {
    if (const auto* row = rows.At(cell)) Explain(row->activity);
  }
  void AddGuaJiTime(int, Ref<Node>) { LengthenOffLineTime(); }

  // ---- a way there

  void DoStartActive(int, Ref<Node> button) {
    if (const auto* row = rows.At(button)) Go(DailyActivities(*row));
  }
  void Go(const DailyActivities& row) {
    const ActiveMainCfg& activity = *RowOf(row.activity);
    const Times times = TimesOf(row, activity);
    if (!IsEndless(activity) && times.done >= times.allowed && MayBuyMore(activity))
      if (const Ref<RuleCfg> event = EventOfRow(activity)) {
        OpenPanel(BuyEntries{.kind = MoreOf(activity), .event = event->ID});
        return;
      }
    if (LeadTo(activity) && activity.IsClose == 1) ClosePanel("DailyActiveSelectPanel");
  }

  static bool LeadTo(const ActiveMainCfg& activity) {  // false: he stays here
    constexpr int toBounties = 16010071, toTasks = 16010074, toSpying = 16011591, toCarts = 16011294;
    const std::string& panel = activity.btnArgs;
    PooledList more;
    for (const std::string& argument : activity.btnOtherArgs) more->Add(argument);
    switch (activity.Type) {
      case Bounties: return GoToBounties(toBounties);
      case TrainingGrounds:
      case TeamLairs:
      case HallOfSouls:
      case WolvesDen:
      case StageTemple:
      case HeroesRing:
      case TowerOfTrials:
      case OldSchool: return bool(OpenPanel(SeeInstances{.page = panel}));
      case Page:
      case OtherPage:
      case Lairs:
      case PaidRest: return bool(OpenPanel(panel, UILAYER::NORMAL, more));
      case GuildErrands:
        if (MainPlayer()->Get(prop::GuildGuid) < 1) return bool(OpenPanel("FactionSelectPanel"));
        GoOnWithTasks(TaskLineType::TASK_LINE_GUILDLINE, toTasks);
        return true;
      case Hunting:
      case OtherHunting: {
        const auto place = ConfigManager::Get<MapUICfgLoader>()->FindOfflinePosition(*MainPlayer());
        if (place) {
          DestroyPanel("MapPanel");
          OpenPanel(SeeMap{.scene = place->SceneID, .place = place->ID}, UILAYER::HIGH);
        }
        return bool(place);
      }
      case Arena: return bool(OpenPanel(SeeArenas{.page = panel}));
      case Carts:
        if (IsFBScene() || !ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1)) return false;
        GoOnWithTasks(TaskLineType::TASK_LINE_ESCORT, toCarts);
        return true;
      case Spying: GoOnWithTasks(TaskLineType::TASK_LINE_SPY, toSpying); return true;
      default: return false;
    }
  }
  // The first one comes at once, wherever the player is.
  static bool GoToBounties(int link) {
    const std::string begun = OfRole("bounty");
    const auto loop = TaskBook::Loop(int(TaskLineType::TASK_LINE_BOUNTYLINE));
    if (Preferences::GetInt(begun) == 0 && loop && loop->loopStatus == TaskStatus::Acceptable) {
      Preferences::SetInt(begun, 1);
      TaskFlow::State().lineType = int(TaskLineType::TASK_LINE_BOUNTYLINE);  // so that he sets out for it
      Send(BeginBounties{});
      return true;
    }
    LeaveAreaThen({MainPlayer().get(), [link] {
      GoOnWithTasks(TaskLineType::TASK_LINE_BOUNTYLINE, link);
      ClosePanel("DailyActiveSelectPanel");
    }});
    return !SceneDataManager::ForArea();
  }
};
REGISTER(DailyActiveMainPanel);
