/*
 * Lists the activities that are open all day and takes the player to the one that is tapped.
 * ReadRows copies the player's records, drops those without a config row and sorts the rest; the
 * scroll view then has OnActiveContentItemShow fill its rows. TimesOf works out the entries done
 * and allowed, on which the row's button, the place of the training grounds and the offer to buy
 * more depend. A tap, or an ID given at opening, ends in OpenPanelByVitalityInfo, where LeadTo
 * picks the way by kind and tells whether the window may close.
 */
#include "behaviour/links/hyperlink_manager.h"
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
#include "services/tasks/task_book.h"
#include "services/tasks/task_link.h"
#include "tables/escort.h"
#include "tables/event_shows.h"
#include "tables/laojun.h"
#include "tables/maps.h"
#include "tables/rules.h"
#include "ui/items/tips_util.h"
#include "ui/openings/fights.h"
#include "ui/openings/instances.h"
#include "ui/openings/world.h"
#include "ui/red_points/red_points.h"

struct DailyActiveMainCellManifest : DailyCellManifest {
  WIDGET(TriggerListener, buyButton);   // buys one more entry; for VIPs
  WIDGET(TriggerListener, setButton);
  WIDGET(TriggerListener, helpButton);  // helps other players, without a reward
};
class DailyActiveMainCell : public CellOf<DailyActiveMainCellManifest> {
 public:
  void Reset() override {
    LoopViewPoolCell::Reset();
    // A null button matches none of the bound ones, so a reused cell starts with all five hidden
    // until its new row picks one.
    ShowOnly(nullptr);
  }
  void ShowOnly(const Ref<Component>& button) {  // shows one of the buttons at the end of the row
    for (const Ref<Component>& each :
        std::initializer_list<Ref<Component>>{ui.start, ui.buyButton, ui.setButton, ui.helpButton, ui.finish})
      SetActive(each, each == button);
  }
};
REGISTER(DailyActiveMainCell);

struct DailyActiveMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_activeLVSV, DailyActiveMainCell, "VerticalScrollView");
  WIDGET(Text, offline_time, "Time/Time_Value");
};

// All activities that are open all day: how often the player has done them, their reward, and a way there. If it is
// opened with an activity's ID as a text, it leads there at once.
class DailyActiveMainPanel : public DailyPage {
  HANDLER(DoStartActive);
  HANDLER(OnClickDailyIntroduce);
  using enum ActiveMainCfg::Kind;
  static constexpr int training = 8001002;

  DailyActiveMainPanelManifest ui;
  // A row's index in the scroll view is its index here, so the view must be told after each change
  // of the order or the length.
  std::vector<DailyActivities> activeData_;  // in the list's order
  // Looked up once, in Init. They may be null: Finished and CompletedCount then give 0, and
  // BuysMore makes no offer.
  Ref<RuleCfg> ruleCfg_, ruleCfgHero_, ruleCfgSoul_, cfg_, laoJunRuleCfg_;
  int stageCount_ = 0;
  // Written when the row of the training grounds is drawn and read in OnUpdate. It keeps its last
  // value while that row isn't drawn.
  bool clone_exp_have_count_ = false;

  static Row<ActiveMainCfg> RowOf(int id) { return ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(id); }
  static Ref<RuleCfg> EventOf(std::string_view panel) {
    // The table gives a list of event IDs separated by commas, and the first one counts: "12,15"
    // leads to the rule of 12.
    const std::string events = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(panel);
    return FindRule(ParseInt(Split(events, ',')[0]));
  }

  void Init() override {
    DailyPage::Init();
    ReadManifest(ui);
    ui.m_activeLVSV->SetHandler({this, &DailyActiveMainPanel::OnActiveContentItemShow});
    ruleCfg_ = EventOf("EmoshenyuanPanel");
    ruleCfgHero_ = EventOf("HeroFightPanel");
    ruleCfgSoul_ = EventOf("PaoxiaoClonePanel");
    cfg_ = EventOf("MonengfFeiXuPanel");
    laoJunRuleCfg_ = FindRule(ConfigManager::Get<LaoJunCloneCfgLoader>()->GetMinTower(0));
    stageCount_ = RuleUtils::EntriesOfDay();
  }
  void OnStart() override {
    RefreshOffLineTime();
    InitActiveTrace();
    InitActiveAward();
    if (Data().Count() == 0) return;
    const auto [wanted] = Given<int>();
    // Goes over a copy, because the row is still in use while another panel opens, and a change in
    // the records would rebuild activeData_ under it.
    for (const DailyActivities& row : std::vector(activeData_))
      if (row.activity == wanted) return OpenPanelByVitalityInfo(row);
  }
  void Register() override {
    DailyPage::Register();
    Listen<DailyActivities>(MainPlayer(), {this, &DailyActiveMainPanel::OnVitalityInfoChange});
    // These records alter the numbers in the rows but not which activities are listed, so their
    // handler redraws without reading the rows again.
    for (const char* record : {MissedActivities::Record, EntriesOfThings::Record, VipLimits::Record})
      Listen(MainPlayer(), record, {this, &DailyActiveMainPanel::DailyTaskCountChange});
    Listen(MainPlayer(), prop::StageTempleCount, {this, &DailyActiveMainPanel::InitActiveTrace});
    Listen(MainPlayer(), prop::OffLineTime, {this, &DailyActiveMainPanel::RefreshOffLineTime});
  }
  void RefreshOffLineTime() { SetText(ui.offline_time, OffLineTime()); }

  // ---- the list of activities

  void InitActiveTrace() {
    ReadRows();
    ui.m_activeLVSV->Resume(int(activeData_.size()));
  }
  void OnVitalityInfoChange() {
    // The rows are read and sorted anew in both cases. The view needs a new count only if the
    // length has changed; otherwise a refresh shows the new contents.
    const size_t before = activeData_.size();
    ReadRows();
    if (activeData_.size() == before) ui.m_activeLVSV->Refresh();
    else ui.m_activeLVSV->Resume(int(activeData_.size()));
  }
  void DailyTaskCountChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    if (change != NetObjectRecordChangeTypes::ClientRefresh) ui.m_activeLVSV->Resume(int(activeData_.size()));
  }
  void ReadRows() {
    activeData_.clear();
    // Rows without a config are left out here, which is why the later code can use the result of
    // RowOf without a check.
    for (const DailyActivities& row : DailyActivities::Of(MainPlayer()))
      if (RowOf(row.activity)) activeData_.push_back(row);
    // Unlocked rows come first, since -1 sorts before 0. Among them the order is by flag (to do,
    // not now, the rest), then by the table's Sort. Locked rows get 0 for both and so are ordered
    // by ID alone.
    std::ranges::sort(activeData_, {}, [](const DailyActivities& row) {
      const bool isOpen = row.unlocked == 1;
      return std::tuple(
          -row.unlocked, isOpen ? PlaceOfFlag(row.flag) : 0, isOpen ? RowOf(row.activity)->Sort : 0, row.activity);
    });
    PutTrainingSecond();
  }
  // Moves the training grounds to the second place while entries are left.
  bool PutTrainingSecond() {
    const auto its = std::ranges::find(activeData_, training, &DailyActivities::activity);
    // A place of 0 or 1 is good enough and counts as not moved. This also keeps OnUpdate from
    // restarting the list again and again after one move.
    if (its == activeData_.end() || its - activeData_.begin() < 2) return false;
    const Times times = TimesOf(*its, *RowOf(training));
    if (times.done >= times.allowed) return false;
    // Moves one row and keeps the order of the others: A, B, C, T, D becomes A, T, B, C, D.
    std::rotate(activeData_.begin() + 1, its, its + 1);
    return true;
  }
  void OnUpdate() override {
    const int count = int(activeData_.size());
    GameItemUtil::ShowOrHideRedPoint(count, ui.m_activeLVSV, "DailyActiveMainPanel");
    // The path works because each filled cell is named after its activity, and HideDot names the
    // dot "redPoint".
    SetActive({ui.m_activeLVSV->content->node, "8001002/redPoint"}, clone_exp_have_count_);
    // The number of entries can change without a new list, so the place is checked again on each
    // update. The view restarts only if the row really moved.
    if (PutTrainingSecond()) ui.m_activeLVSV->Resume(count);
  }

  // ---- entries done and left

  struct Times {
    int done = 0, allowed = 0;
  };
  static int Finished(const Ref<RuleCfg>& event) { return event ? RuleUtils::GetEventFinishCount(event->ID) : 0; }
  static int CompletedCount(const Ref<RuleCfg>& event) { return event ? RuleUtils::GetEeventTotalCount(event->ID) : 0; }

  // The kind of entries that VIPs can buy for an activity.
  static ActionType MoreOf(int activity) {
    // Activities that aren't named here share VIP_TYPE_ERROR as their kind.
    switch (activity) {
      case training: return ActionType::VIP_TYPE_CLONE_EXP;
      case 8001005: return ActionType::VIP_TYPE_CLONE_SOUL;
      case 8001007: return ActionType::VIP_TYPE_CLONE_GENIE;
      case 8001008: return ActionType::VIP_TYPE_MERIDIAN;
      default: return ActionType::VIP_TYPE_ERROR;
    }
  }
  static VipLimits LimitOf(int activity) { return *VipLimits::Find(MainPlayer(), int(MoreOf(activity))); }
  // Entries brought back from missed days raise the limit, and for most kinds with a purchase so
  // do the bought ones. With a TotalCount of 2, 1 brought back and 1 bought, the Hall of Souls
  // allows 4.
  Times TimesOf(const DailyActivities& row, const ActiveMainCfg& activity) const {
    const int back = RuleUtils::GetActivityCount(activity.ID), bought = LimitOf(activity.ID).done;
    const int allowed = activity.TotalCount + back;
    switch (activity.Type) {
      case TrainingGrounds:
        // Only the training grounds themselves also count entries from items; another activity of
        // the same kind doesn't.
        return {Finished(ruleCfg_), allowed + bought + (activity.ID == training ? RuleUtils::EntriesOfItems() : 0)};
      // The property holds the entries left, not those done: with 3 allowed and 1 left, 2 are
      // done.
      case TeamLairs: return {allowed - MainPlayer()->Get(prop::TestBossCount), allowed};
      case HallOfSouls: return {Finished(ruleCfgSoul_), allowed + bought};
      case StageTemple:
        // Here too the property counts what is left, so it is taken from the full number. With 3 a
        // day, 1 brought back, 1 bought and 2 left, 3 + 1 + 1 - 2 = 3 are done.
        return {stageCount_ + back + bought - MainPlayer()->Get(prop::StageTempleCount), allowed + bought};
      case HeroesRing: return {Finished(ruleCfgHero_), allowed + bought};
      case Arena: {
        const Ref<RuleCfg> arena = EventOf("ArenaMainPanel");
        return {Finished(arena), CompletedCount(arena)};
      }
      case TowerOfTrials: return {Finished(laoJunRuleCfg_), CompletedCount(laoJunRuleCfg_)};
      case OldSchool: return {stageCount_ + back - MainPlayer()->Get(prop::FactionCloneCount), allowed};
      // The other kinds take the count from the player's record and the limit from the table,
      // without entries brought back or bought.
      default: return {row.done, activity.TotalCount};
    }
  }

  // ---- a row

  void OnActiveContentItemShow(Ref<LoopViewPoolCell> item, int index) {
    // Comes before the checks, so that a cell whose index is out of range doesn't keep the button
    // of its former row.
    item->Reset();
    const Ref<DailyActiveMainCell> cell = item.As<DailyActiveMainCell>();
    if (!cell || index < 0 || index >= int(activeData_.size())) return;
    const DailyActivities& row = activeData_[size_t(index)];
    const ActiveMainCfg& activity = *RowOf(row.activity);
    auto& its = cell->ui;
    // Explain and the path of the red point in OnUpdate find the activity by this name.
    cell->node->name = std::to_string(row.activity);
    HideDot(its.redpoint);
    SetPhoto(its.icon, activity.Photo);
    SetText(its.name, GetLanguageText(Format("event_active_{0}", {activity.Type})));

    const Times times = TimesOf(row, activity);
    // Both kinds of hunting have no limit, so they show a fixed text in place of "done/allowed"
    // and no vitality.
    const bool isEndless = activity.Type == Hunting || activity.Type == OfflineHunting;
    SetText({its.time->node, "Value"},
        isEndless ? GetLanguageText("event_active_50") : Format("{0}/{1}", {times.done, times.allowed}));
    if (activity.Type == TrainingGrounds) clone_exp_have_count_ = times.done < times.allowed;
    SetActive(its.active, !isEndless && activity.Type != GuildErrands);
    // Uses the record's count and the table's total rather than `times`, so extra entries don't
    // raise the vitality shown as possible.
    SetText({its.active->node, "Value"},
        VitalityOf(activity.ActiveStyle, activity.ActiveValue, activity.TotalCount, row.done, row.flag));

    SetText(its.hint, GameItemUtil::GetLanguageThenFormat(activity.LockTitle, {std::to_string(activity.NeedLevel)}));
    SetActive(its.hint, row.unlocked == 0);
    SetActive(its.lockt, row.unlocked == 0);
    cell->ShowOnly(ButtonOf(its, row, activity, times));
  }
  static Ref<Component> ButtonOf(const DailyActiveMainCellManifest& its, const DailyActivities& row,
      const ActiveMainCfg& activity, const Times& times) {
    if (row.flag == ToDo) return activity.Type == OfflineHunting ? its.setButton : its.start;
    if (row.flag != DoneForToday) return nullptr;
    switch (activity.Type) {
      case TrainingGrounds:
      case TeamLairs:
      case HallOfSouls:
      case StageTemple:
      case HeroesRing: {
        const VipLimits limit = LimitOf(activity.ID);
        // The flag may say done while entries are left, for example after a purchase, so the count
        // is checked first. With 3 of 4 done the row can be started; with 4 of 4 it offers a
        // purchase if the VIP limit allows one, then helping, and only then shows as finished.
        if (times.done < times.allowed) return its.start;
        if (limit.done < limit.most) return its.buyButton;
        if (activity.IsHelp >= 1) return its.helpButton;
        return its.finish;
      }
      default: return its.finish;
    }
  }
  void OnClickDailyIntroduce(int, Ref<Node> button) { Explain(button); }
  void OnWaitingAward(int thing) override { TipsUtil::OnlyShowTipsByID(thing); }

  // ---- leading the player to an activity

  void DoStartActive(int, Ref<Node> button) {
    // The row is found through the view, as the tapped button knows only its cell. It is passed on
    // as a copy, which outlasts a rebuild of activeData_ while panels open.
    const int index = ui.m_activeLVSV->GetIndex(button);
    if (index >= 0 && index < int(activeData_.size()))
      OpenPanelByVitalityInfo(DailyActivities(activeData_[size_t(index)]));
  }
  void OpenPanelByVitalityInfo(const DailyActivities& row) {
    const ActiveMainCfg& activity = *RowOf(row.activity);
    // Both must agree: LeadTo has led somewhere that allows closing, and the table asks for it
    // with IsClose 1. Otherwise the windows stay open.
    if (!LeadTo(row, activity) || activity.IsClose != 1) return;
    ClosePanel("DailyActiveSelectPanel");
    Close();
  }

  bool LeadTo(const DailyActivities& row, const ActiveMainCfg& activity) {  // returns false if this panel stays open
    const std::string& panel = activity.btnArgs;
    switch (activity.Type) {
      case Bounties: return GoToBounties();
      case TrainingGrounds:
      case HallOfSouls:
      case StageTemple:
        // If the purchase dialog opens, the instance must not open as well, and this panel stays
        // behind the dialog. Otherwise these kinds go on like the instances below.
        if (BuysMore(row, activity)) return false;
        [[fallthrough]];
      case TeamLairs:
      case WolvesDen:
      case HeroesRing:
      case TowerOfTrials:
      case OldSchool: OpenPanel(SeeInstances{.page = panel}); break;
      case PlainPanel:
      case OtherPlainPanel:
      case Lairs: OpenPanel(panel); break;
      case GuildErrands:
        // A player without a guild is sent to choose one first, since the quest belongs to a
        // guild.
        if (MainPlayer()->Get(prop::GuildGuid) < 1) OpenPanel("FactionSelectPanel");
        else StartTask(TaskLineType::TASK_LINE_GUILDLINE, 16010074);
        break;
      case Hunting:
      case OtherHunting:
        if (auto place = ConfigManager::Get<MapUICfgLoader>()->FindOfflinePosition(*MainPlayer())) {
          DestroyPanel("MapPanel");
          OpenPanel(SeeMap{.scene = place->SceneID, .place = place->ID}, UILAYER::HIGH);
        }
        break;
      case OfflineHunting: {
        PooledList more;
        for (const std::string& argument : activity.btnOtherArgs) more->Add(argument);
        OpenPanel(panel, UILAYER::NORMAL, more);
        break;
      }
      case Arena: OpenPanel(SeeArenas{.page = panel}); break;
      case Carts:
        // Carts can't be started from inside an instance, so nothing happens there and the window
        // stays open.
        if (IsFBScene()) return false;
        if (ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1)) StartTask(TaskLineType::TASK_LINE_ESCORT, 16011294);
        break;
      case Spying: StartTask(TaskLineType::TASK_LINE_SPY, 16011591); break;
      default: break;
    }
    return true;
  }
  bool BuysMore(const DailyActivities& row, const ActiveMainCfg& activity) {
    const VipLimits limit = LimitOf(activity.ID);
    const Times times = TimesOf(row, activity);
    // Kinds other than the training grounds and the Hall of Souls, here the Stage Temple, buy
    // entries for the event in cfg_.
    const Ref<RuleCfg> event = activity.Type == TrainingGrounds ? ruleCfg_
        : activity.Type == HallOfSouls                          ? ruleCfgSoul_
                                                                : cfg_;
    // Offers a purchase only if the entries are exactly used up and the VIP limit has room. With 5
    // of 5 done and 0 of 2 bought it opens the dialog; with 4 of 5 done, or 2 of 2 bought, the
    // caller goes on to the instance.
    if (limit.done >= limit.most || times.done != times.allowed || !event) return false;
    OpenPanel(BuyEntries{.kind = MoreOf(activity.ID), .event = event->ID});
    return true;
  }
  // The first bounty comes at once, wherever the player is.
  static bool GoToBounties() {
    const std::string begun = OfRole("bounty");
    // The mark is kept in the preferences under a key for the role, so the request goes out once
    // and later taps take the usual way below.
    if (Preferences::GetInt(begun) == 0) {
      Send(BeginBounties{});
      Preferences::SetInt(begun, 1);
      return true;
    }
    // Read before LeaveAreaThen, so that leaving the area can't change the answer. If it is true,
    // the result is false and the window stays open.
    const bool isAsked = SceneDataManager::ForArea();
    LeaveAreaThen({MainPlayer().get(), [] { StartTask(TaskLineType::TASK_LINE_BOUNTYLINE, 16010071); }});
    return !isAsked;
  }
  // Starts or continues a chain of quests. `startLink` leads to the person with the first quest.
  static void StartTask(TaskLineType line, int startLink) {
    const auto loop = TaskBook::Loop(int(line));
    // A chain finished for now has no next step, so the tap does nothing.
    if (loop && loop->loopStatus == TaskStatus::Done) return;
    const auto task = loop ? FindTask(loop->taskID) : nullptr;
    // Without a chain, or with a quest that still has to be accepted, the way leads to the giver.
    // A quest under way leads to its own goal. If that quest isn't found, the link is 0 and
    // nothing starts.
    const int link = !loop || loop->loopStatus == TaskStatus::Acceptable ? startLink
        : task                                                           ? LinkOfTask(task->ID, TaskType(task->Type))
                                                                         : 0;
    if (link >= 1) HyperlinkManager::BeginHyperlink(link);
  }
};
REGISTER(DailyActiveMainPanel);
