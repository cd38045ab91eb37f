// The pages of the boss window: where their bosses live, and what the player must confirm before going there.
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/bosses/boss_list_panel.h"
#include "features/bosses/entry_price.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "play/state/travel.h"
#include "play/state/way_to_boss.h"
#include "records/events.h"
#include "records/player_records.h"
#include "services/events/event_checks.h"
#include "services/finds_today.h"
#include "services/vip.h"
#include "tables/boss_areas.h"
#include "tables/event_prizes.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "ui/items/item_slot.h"
#include "ui/items/quality.h"
#include "ui/openings/fights.h"
#include "ui/widgets/node_looks.h"
#include "world/instance_entry.h"

namespace {
int Prop(const char* name) { return MainPlayer()->GetPropInt(name); }

// True if the player may enter two of the pages, which are only for VIPs.
bool IsLetIn() { return Prop("VIPLevel") >= BossAreas::GuestsFrom; }
}  // namespace

// ---- world bosses, for all players

class BossWorldPanel : public BossListPanel {
 public:
  BossWorldPanel() : BossListPanel(valley) { help_ = "test_ui_activity_2"; }

 private:
  std::string Headline() const override {
    // A fatigue above BossAreas::MostTired is shown as MostTired, so the headline does not exceed
    // the limit.
    return GameItemUtil::GetLanguageThenFormat("stringui_14", {std::min(Prop("Fatigue"), BossAreas::MostTired)});
  }
  void Start(const Ref<BossInfo>& boss) override {
    // Holds the boss that was selected at the tap, so a later selection in the list does not
    // change where the player goes.
    const Callback<void()> go{this, [this, boss] {
      EntityManager::MainPlayer()->StopSmart();
      // WalkToBoss tells whether the player can get there on foot from this scene. If not, the
      // server is asked to switch to the boss's scene.
      if (!WalkToBoss(*boss, GameItemUtil::GetSceneId())) NetworkManager::SendSwitchScene(boss->Scene(), boss->Scene());
      CloseBossWindow();
    }};
    LeaveAreaThen({this, [go] {
      // A player whose FirstWorldBoss is still below 1 joins the event FirstLair instead of going
      // to the selected boss. In that case `go` is dropped, so the window is not closed from here.
      if (Prop("FirstWorldBoss") < 1) Send(JoinEvent{.event = Named::FirstLair});
      else GameItemUtil::BossStartClick(go);
    }});
  }
};
REGISTER(BossWorldPanel);

// ---- the boss home with its floors

struct BossHomeLevelCellManifest {
  WIDGET(Text, layer);
};
class BossHomeLevelCell : public CellOf<BossHomeLevelCellManifest> {
 public:
  void SetLevel(int floor) {
    SetText(ui.layer, std::to_string(floor) + GameItemUtil::GetLanguage("system_ui_auto_809"));
  }
};
REGISTER(BossHomeLevelCell);

struct BossHomeManifest {
  WIDGET(Rect, levelGo);
  WIDGET(LoopHorizontalScrollView, levelView, BossHomeLevelCell);  // a button for each floor
  WIDGET(TriggerListener, bossMessageBtn);
  WIDGET(SImage, vipImg);  // the VIP level that enters for free
  WIDGET(Text, desText);  // the price for other players
};
// Shows the bosses of one floor at a time. curLevel_ is the filter: FindBosses reads it, so
// ShowFloor must set it before it calls ShowBosses, and SetLevelButton marks the button that
// matches it.
class BossHomePanel : public BossListPanel {
 public:
  BossHomePanel() : BossListPanel(house) { help_ = "test_ui_activity_3"; }

 private:
  HANDLER(DoBtnClick);
  HANDLER(DoLevelClick);
  BossHomeManifest home_;
  // Counts from 1, while the cells of levelView count from 0. It changes only in ShowFloor, once
  // the new floor is known to have bosses.
  int curLevel_ = 1;

  void Init() override {
    BossListPanel::Init();
    ReadManifest(home_);
    // Code that reaches this button through `ui` must find the one that this page reads under its
    // own spelling. The line has to follow ReadManifest, which fills home_.
    ui.bossmessageBtn = home_.bossMessageBtn;
    home_.levelView->SetHandler({this, &BossHomePanel::SetLevelButton});
  }
  void OnStart() override {
    constexpr int floors = 4;
    BossListPanel::OnStart();
    home_.levelView->Resume(floors);
  }
  void Begin() override { ShowFloor(curLevel_); }
  void ShowFloor(int floor) {  // does nothing for a floor without bosses
    const auto rows = ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(page_);
    // SubPageType is the floor of a row. If no row of the page has one above 0, there is no floor
    // to show at all, which is logged as information and not as an error.
    if (std::ranges::none_of(rows, [](auto& row) { return row->SubPageType > 0; }))
      return LogInfo("等级未达到最低挑战等级");
    // Checked before curLevel_ changes, so that after a failure the old floor, its list and its
    // marked button still belong together.
    if (OnFloor(floor).empty()) return LogError(Format("未能读到{0}层数据，请检查是否配置！", {floor}));
    curLevel_ = floor;
    ShowBosses();
  }
  // Collects the rows of the floor, leaving out those for which CreateBossInfo gives no boss. The
  // sort is stable, so bosses of the same level keep the order of the table. It is static and
  // therefore uses `house`, which is the page_ of this panel.
  static std::vector<Ref<BossInfo>> OnFloor(int floor) {
    std::vector<Ref<BossInfo>> found;
    for (Row<BossCloneCfg> row : ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(house))
      if (Ref<BossInfo> boss = row->SubPageType == floor ? BossInfo::CreateBossInfo(row) : nullptr)
        found.push_back(boss);
    std::ranges::stable_sort(found, {}, &BossInfo::Level);
    return found;
  }
  std::vector<Ref<BossInfo>> FindBosses() const override { return OnFloor(curLevel_); }
  std::string Headline() const override { return ""; }
  // A boss without an NPC row, or whose BossType is 0, gets neither stats nor drops.
  bool TellsOf(const BossInfo& boss) const override {
    const auto npc = FindNpc(boss.BossConfigID());
    return npc && npc->BossType != 0;
  }
  // Cell 0 is floor 1, so the name and the mark use index + 1. The mark is computed when the cell
  // is drawn, which is why a change of floor needs a Refresh.
  void SetLevelButton(Ref<LoopViewPoolCell> cell, int index) {
    const Ref<BossHomeLevelCell> button = cell.As<BossHomeLevelCell>();
    button->SetLevel(index + 1);
    cell->node->name = std::to_string(index + 1);
    SetSelected(Ref<Node>(cell->node), index + 1 == curLevel_);
  }
  void DoLevelClick() { SetActive(home_.levelGo, !home_.levelGo->node->IsActiveSelf()); }
  void DoBtnClick(int, Ref<Node> button) {
    const int floor = home_.levelView->GetIndex(button) + 1;
    // A negative index, such as -1, gives floor 0 and is ignored. So is a tap on the floor that is
    // already shown.
    if (floor < 1 || floor == curLevel_) return;
    ShowFloor(floor);
    // Draws the buttons again to move the mark. If ShowFloor refused the floor, curLevel_ is
    // unchanged and the old button stays marked.
    home_.levelView->Refresh();
  }
  void ShowMore(BossInfo& boss) override {
    SetPhoto(home_.vipImg, Format("yellow_{0}", {boss.Config()->VIPLevel}));
    // A price of 0 or less hides the text for players who would have to pay.
    SetActive(home_.desText, boss.Config()->NoVIPValue > 0);
    SetLanguageTextFormat(home_.desText, "system_91000232", {boss.Config()->NoVIPValue});
  }

  void Start(const Ref<BossInfo>& boss) override {
    LeaveAreaThen({this, [this, boss] { PassDoor(boss); }});
  }
  // Checks the level first, then the VIP level, then the price, and the first obstacle decides
  // what the player sees. With a price, Enter is handed to AskForFloor as the step after the
  // question; without one it runs at once.
  void PassDoor(const Ref<BossInfo>& boss) {
    const BossCloneCfg& row = *boss->Config();
    if (Prop("Level") < row.Level) return GameItemUtil::ShowSystemMessageByLanguage("system_91000235", {row.Level});
    if (!IsLetIn())
      return GameItemUtil::CommonMessage(
          {this, [] { OpenWith("RechargeSelectUIPanel", "SelectVip"); }}, GetLanguageText("text_ui_bosshome"));
    if (PriceOfFloor(*boss) > 0) return AskForFloor(*boss, {this, [boss] { Enter(*boss); }});
    Enter(*boss);
    CloseBossWindow();
  }
  // Walks if possible, otherwise asks the server to let the player in. Static, because it may run
  // as a callback that keeps just the boss.
  static void Enter(const BossInfo& boss) {
    EntityManager::MainPlayer()->StopSmart();
    if (!WalkToBoss(boss)) Send(EnterBossHouse{.event = boss.Config()->ID});
  }
};
REGISTER(BossHomePanel);

// ---- personal bosses

struct PersonalBossManifest {
  WIDGET(LoopScrollView, dropViewSure, BossWorldDropCell);
  WIDGET(LoopScrollView, dropViewValue, BossWorldDropCell);  // possible drops beside the certain ones
  WIDGET(TriggerListener, bossMessageBtn);
};
class PersonalBossUIPanel : public BossListPanel {
 public:
  PersonalBossUIPanel() : BossListPanel(3) { help_ = "test_ui_activity_5"; }

 private:
  HANDLER(OnCenterFinished);
  void OnCenterFinished(int, Ref<Node> cell) { DoBossSelected(0, cell); }
  PersonalBossManifest own_;
  ListRows<int> sureDrops_;
  void Init() override {
    BossListPanel::Init();
    ReadManifest(own_);
    ui.bossmessageBtn = own_.bossMessageBtn;
    // The inherited drops_ fills the view of possible drops here, and sureDrops_ that of the
    // certain ones. This comes after BossListPanel::Init, so that this choice of view is the last
    // one made.
    drops_.Use(own_.dropViewValue, {this, &BossWorldDropCell::ShowDrop});
    sureDrops_.Use(own_.dropViewSure, {this, &BossWorldDropCell::ShowDrop});
  }
  std::string Headline() const override {
    const std::string most = SystemValue("singleboss", "singleBOSSMaxCount");
    return GetLanguageText("system_ui_auto_1519") + Format("{0}/{1}", {Prop("SingleBossCount"), most});
  }
  // The order of `things` carries meaning: the first three are the certain drops, and up to eight
  // more are possible ones. Of 13 things, 3 go to the first list, 8 to the second, and the last 2
  // are left out. With 2 things the second list is opened empty. Both lists are opened each time,
  // so that neither keeps the previous boss's drops.
  void ShowDrops(const std::vector<int>& things) override {
    constexpr size_t sure = 3, most = 11;
    std::vector<int> first, others;
    for (size_t i = 0; i < std::min(things.size(), most); ++i) (i < sure ? first : others).push_back(things[i]);
    sureDrops_.Open(first);
    drops_.Open(others);
  }
  void Start(const Ref<BossInfo>& boss) override {
    if (!IsLetIn()) return GameItemUtil::TellInWindow(GetLanguageText("text_ui_bosshome"));
    if (Prop("SingleBossCount") < 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    const int event = boss->Config()->ID;
    // Runs either at once or as the confirmation of the question below. The question's button
    // merely calls it, so it must close that panel itself.
    const Callback<void()> go{this, [this, event] {
      Send(JoinEvent{.event = event});
      CloseBossWindow();
      ClosePanel("NothingnessMessagePanel");
    }};
    // A boss without a rule counts as one without a cost.
    const auto cost = boss->Rule() ? RuleUtils::GetPersonalBossItemCost(*boss->Rule()) : RuleUtils::Drops();
    // No question is needed if entry costs nothing or if the event is already going on.
    if (cost.empty() || RuleUtils::GoesOn(event)) return go();
    // The question covers the first entry of the cost.
    const auto [item, count, prof] = cost[0];
    const auto row = GameItemUtil::GetItemMainCfg(item);
    if (!row) return;
    const int has = int(CountOf(item, VIEW_ID_EQUIP_BAG));
    // With 2 of 5 items the slot reads "2/5", and the last two arguments let the panel work out
    // the price of the missing 3.
    PanelManager::OpenPanel<NothingnessMessagePanel>("NothingnessMessagePanel")
        ->Init(go, GetLanguageText("singleBossPanel_2"), GetLanguageText("singleBossPanel_1"), *row,
            Format("{0}/{1}", {has, count}), count, has);
  }
};
REGISTER(PersonalBossUIPanel);

// ---- areas that players must leave after a while

class BossAreaPanel : public BossListPanel {
 protected:
  // The page must belong to an area, because the result of OfPage is dereferenced at once. The
  // subclasses pass 4, 5 and 6.
  explicit BossAreaPanel(int page) : BossListPanel(page), area_(*BossAreas::OfPage(page)) {}

  // The basic number of entries plus those that the VIP level adds, minus those used. With 2
  // basic, 1 added and 1 used, 2 are left. If more are used than allowed, the result is 0, so the
  // page shows no negative number.
  int EntriesLeft() const {
    return std::max(0, area_.Setting("PlayCount") + VipInfoManager::Allowed(area_.moreEntries) - Prop(area_.entries));
  }
  void ShowEntries() { SetLanguageTextFormat(own_.countText, "ForbiddenPlaceUIPanel_1", {EntriesLeft()}); }
  void ShowMore(BossInfo&) override { ShowEntries(); }
  void Init() override {
    BossListPanel::Init();
    ReadManifest(own_);
  }
  void OnStart() override {
    BossListPanel::OnStart();
    // ShowMore writes the count once a boss is selected, but the shared areas have no list until
    // their server answers. So it is written here too.
    ShowEntries();
  }
  void Start(const Ref<BossInfo>& boss) override {
    constexpr int forbidden = 4;  // within this area the player can walk from scene to scene
    const int here = GameItemUtil::GetMainSceneId();
    EntityManager::MainPlayer()->StopSmart();
    // True if the player is already in the boss's scene, or on page 4 in another scene of the same
    // area. This comes before the check of EntriesLeft, so a player who is inside with no entries
    // left can still go on to another boss.
    if (here == boss->Scene() || (area_.page == forbidden && area_.Has(here) && area_.Has(boss->Scene()))) {
      if (!WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Config()->ID});
      return CloseBossWindow();
    }
    if (EntriesLeft() < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    // XWJDMessagePanel takes the boss from this EnterLair and asks for the price.
    OpenPanel(EnterLair{.boss = boss});
  }

  // A reference into the table of areas, not a copy, so the table must outlive the panel.
  const BossArea& area_;

 private:
  struct Manifest {
    WIDGET(Text, countText);
  } own_;
};

class ForbiddenPlaceUIPanel : public BossAreaPanel {
 public:
  ForbiddenPlaceUIPanel() : BossAreaPanel(4) { help_ = "test_ui_activity_4"; }

 private:
  std::string Headline() const override { return GetLanguageText("stringui_24"); }
};
REGISTER(ForbiddenPlaceUIPanel);

// Two areas are shared by all servers. Their server tells which bosses are there, but not when the others appear.
template <IsCommand Asks, IsMessage Answer>
class CrossAreaPanel : public BossAreaPanel {
 protected:
  explicit CrossAreaPanel(int page) : BossAreaPanel(page) {
    help_ = "test_ui_activity_10";
    timeText_ = "stringui_89";
  }

 private:
  void Init() override {
    BossAreaPanel::Init();
    // Replaces the way drops are drawn: after the usual drawing, a thing without a photo gets a
    // background and frame by its color. A color of 0 is raised to 1, the lowest quality used
    // here.
    drops_.Use(ui.dropView, {this, [](Ref<LoopViewPoolCell> cell, const int& thing) {
      BossWorldDropCell::ShowDrop(cell, thing);
      const auto& slot = cell.As<BossWorldDropCell>()->ui;
      const ItemLook look = FindGoodsLook(thing);
      if (look.photo.empty()) ShowQuality(slot.bg, slot.frame, std::max(1, look.color));
    }});
  }
  void Register() override {
    BossAreaPanel::Register();
    Listen<Answer>({this, [this](const Answer& living) {
      // Each answer replaces the whole set, so a boss that the latest answer leaves out counts as
      // away. The set must be filled before ShowBosses, since IsAway reads it.
      live_boss_event_id_list_ = {living.events.begin(), living.events.end()};
      ShowBosses();
    }});
  }
  void Begin() override { Send(Asks{}); }  // the answer lists the bosses
  void AskKillers(int boss) const override { Send(AskBossKillersOfAll{boss}); }
  std::string Headline() const override {
    // With 3 allowed and 5 already counted, the headline shows 0 of 3 and not -2.
    const int allowed = FindsToday::Allowed(area_.page), left = std::max(0, allowed - Prop(area_.kills));
    return GameItemUtil::GetLanguageThenFormat("stringui_90", {left, allowed});
  }
  // Until the first answer the set is empty, so a boss with a rule counts as away. A boss without
  // a rule never does, because there is no ID to look up.
  bool IsAway(const BossInfo& boss) const override {
    return boss.Rule() && !live_boss_event_id_list_.contains(boss.Rule()->ID);
  }

  std::set<int> live_boss_event_id_list_;
};
class FrozenSnowPanel : public CrossAreaPanel<AskBossesOfSnow, BossesOfSnow> {
 public:
  FrozenSnowPanel() : CrossAreaPanel(5) {}
};
class LostTowerPanel : public CrossAreaPanel<AskBossesOfTower, BossesOfTower> {
 public:
  LostTowerPanel() : CrossAreaPanel(6) {}
};
REGISTER(FrozenSnowPanel);
REGISTER(LostTowerPanel);
