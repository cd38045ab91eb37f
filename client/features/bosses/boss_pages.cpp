// The pages of the lairs: where their bosses live, and what is asked before the player goes there.
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "features/bosses/boss_list_panel.h"
#include "features/bosses/entry_price.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "play/state/travel.h"
#include "play/state/way_to_boss.h"
#include "records/events.h"
#include "records/player_records.h"
#include "services/finds_today.h"
#include "services/vip.h"
#include "tables/boss_areas.h"
#include "tables/event_prizes.h"
#include "tables/named.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/openings/fights.h"
#include "world/instance_entry.h"

namespace {
int Prop(const char* name) { return MainPlayer()->GetPropInt(name); }

// Two pages let in VIPs only, and say so to everybody else.
bool IsLetIn() { return Prop("VIPLevel") >= BossAreas::GuestsFrom; }
}  // namespace

// ---- in the valley, for everybody

class BossWorldPanel : public BossListPanel {
 public:
  BossWorldPanel() : BossListPanel(valley) { help = "test_ui_activity_2"; }

 private:
  static constexpr int valley = 1;
  std::string Headline() const override {
    return GameItemUtil::GetLanguageThenFormat("stringui_14", {std::min(Prop("Fatigue"), BossAreas::MostTired)});
  }
  std::string WhyNothing(const BossInfo& boss) const override {
    return FindsToday::AreOver(valley) ? GetLanguageText("lair_no_finds_tired") : BossListPanel::WhyNothing(boss);
  }
  void Start(const Ref<BossInfo>& boss) override {
    const Callback<void()> go{this, [boss] {
      if (!WalkToBoss(*boss)) NetworkManager::SendSwitchScene(boss->Scene(), boss->Scene());
      LeaveLairs();
    }};
    LeaveAreaThen({this, [go] {
      if (Prop("FirstWorldBoss") < 1) Send(JoinEvent{.event = Named::FirstLair});
      else GameItemUtil::BossStartClick(go);
    }});
  }
};
REGISTER(BossWorldPanel);

// ---- the house with its floors

struct BossHomeManifest {
  WIDGET(Rect, levelGo);  // a button for each floor
  WIDGET(Text, guests);   // who is let in
  WIDGET(Text, vipText);  // who enters for free
  WIDGET(Text, desText);  // what the others pay
};
class BossHomePanel : public BossListPanel {
 public:
  BossHomePanel() : BossListPanel(2) { help = "test_ui_activity_3"; }

 private:
  HANDLER(DoBtnClick);
  BossHomeManifest home;
  int m_curLevel = 0;  // until it is opened for the first time

  void Init() override {
    BossListPanel::Init();
    ReadManifest(home);
  }
  void OnStart() override {
    if (m_curLevel == 0) m_curLevel = OwnFloor();
    BossListPanel::OnStart();
    ShowFloors();
  }
  // Where the one lives that is nearest to his level, of those that he may visit.
  int OwnFloor() const {
    const int level = Prop("Level");
    auto visited = BossListPanel::FindBosses();
    std::erase_if(visited, [level](const Ref<BossInfo>& boss) {
      return boss->Config()->SubPageType < 1 || boss->Config()->Level > level;
    });
    auto nearest = std::ranges::min_element(
        visited, {}, [level](const Ref<BossInfo>& boss) { return std::abs(boss->Level() - level); });
    return nearest == visited.end() ? 1 : (*nearest)->Config()->SubPageType;
  }
  std::vector<Ref<BossInfo>> OnFloor(int floor) const {
    auto found = BossListPanel::FindBosses();
    std::erase_if(found, [&](const Ref<BossInfo>& boss) { return boss->Config()->SubPageType != floor; });
    return found;
  }
  std::vector<Ref<BossInfo>> FindBosses() const override { return OnFloor(m_curLevel); }
  std::string Headline() const override { return ""; }
  void ShowFloors() {
    const auto floors = home.levelGo->node->Children();
    for (size_t i = 0; i < floors.size(); ++i) {
      SetText(floors[i], GameItemUtil::GetLanguageThenFormat("system_ui_auto_809", {int(i) + 1}));
      SetActive({floors[i], "chosen"}, int(i) + 1 == m_curLevel);
    }
  }
  void DoBtnClick(int, Ref<Node> button) {
    const auto& floors = home.levelGo->node->Children();
    const int floor = int(std::ranges::find(floors, button) - floors.begin()) + 1;
    if (floor == m_curLevel) return;
    if (OnFloor(floor).empty()) return LogError(Format("未能读到{0}层数据，请检查是否配置！", {floor}));
    m_curLevel = floor;
    ShowFloors();
    ShowBosses();
  }
  void ShowMore(BossInfo& boss) override {
    SetActive(home.guests, !IsLetIn());
    SetText(home.vipText, Format("VIP {0}", {boss.Config()->VIPLevel}));
    SetActive(home.desText, boss.Config()->NoVIPValue > 0);
    SetLanguageTextFormat(home.desText, "system_91000232", {boss.Config()->NoVIPValue});
  }

  bool IsClosed(const BossInfo&) const override { return !IsLetIn(); }
  void Start(const Ref<BossInfo>& boss) override {
    LeaveAreaThen({this, [this, boss] { PassDoor(boss); }});
  }
  void PassDoor(const Ref<BossInfo>& boss) {
    const BossCloneCfg& row = *boss->Config();
    if (Prop("Level") < row.Level) return GameItemUtil::ShowSystemMessageByLanguage("system_91000235", {row.Level});
    if (!IsLetIn())
      return GameItemUtil::CommonMessage(
          {this, [] { OpenWith("RechargeSelectUIPanel", "SelectVip"); }}, GetLanguageText("text_ui_bosshome"));
    if (Prop("VIPLevel") >= row.VIPLevel) {
      Enter(*boss);
      return LeaveLairs();
    }
    GameItemUtil::CommonMessage({this,
                                    [boss, price = row.NoVIPValue] {
      if (!GameItemUtil::ifNeedPopupRecharge(price, true)) Enter(*boss);
    }},
        GameItemUtil::GetLanguageThenFormat("system_91000233", {row.NoVIPValue}));
  }
  static void Enter(const BossInfo& boss) {
    if (!WalkToBoss(boss)) Send(EnterBossHouse{.event = boss.Config()->ID});
  }
};
REGISTER(BossHomePanel);

// ---- alone with one

struct PersonalBossManifest {
  WIDGET(Text, guests);  // who is let in
  WIDGET(Rect, dropViewSure);
};
class PersonalBossUIPanel : public BossListPanel {
 public:
  PersonalBossUIPanel() : BossListPanel(3) { help = "test_ui_activity_5"; }

 private:
  PersonalBossManifest own;
  void Init() override {
    BossListPanel::Init();
    ReadManifest(own);
  }
  std::string Headline() const override {
    const std::string most = SystemValue("singleboss", "singleBOSSMaxCount");
    return GetLanguageText("system_ui_auto_1519") + Format("{0}/{1}", {Prop("SingleBossCount"), most});
  }
  std::string WhyNothing(const BossInfo&) const override { return ""; }  // the visit itself brings something
  void ShowMore(BossInfo&) override { SetActive(own.guests, !IsLetIn()); }
  bool IsClosed(const BossInfo&) const override { return !IsLetIn() || !HasVisits(); }
  static bool HasVisits() { return Prop("SingleBossCount") > 0; }  // today
  void ShowDrops(const std::vector<int>& things) override {
    constexpr size_t sure = 3, most = 11;
    Things first, others;
    for (size_t i = 0; i < std::min(things.size(), most); ++i) (i < sure ? first : others).emplace_back(things[i], 1);
    ShowItems(own.dropViewSure, first);
    ShowItems(ui.dropView, others);
  }
  void Start(const Ref<BossInfo>& boss) override {
    if (!IsLetIn()) return GameItemUtil::TellInWindow(GetLanguageText("text_ui_bosshome"));
    if (Prop("SingleBossCount") < 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    const int event = boss->Config()->ID;
    const Callback<void()> go{this, [event] {
      Send(JoinEvent{.event = event});
      LeaveLairs();
      ClosePanel("NothingnessMessagePanel");
    }};
    const auto cost = boss->Rule() ? RuleUtils::GetPersonalBossItemCost(*boss->Rule()) : RuleUtils::Drops();
    if (cost.empty()) return go();
    PanelManager::OpenPanel<NothingnessMessagePanel>("NothingnessMessagePanel")
        ->Init(go, GetLanguageText("singleBossPanel_2"), GetLanguageText("singleBossPanel_1"), cost[0].ItemID,
            cost[0].Count);
  }
};
REGISTER(PersonalBossUIPanel);

// ---- the lands where one may not stay

class BossAreaPanel : public BossListPanel {
 protected:
  explicit BossAreaPanel(int page) : BossListPanel(page), area(*BossAreas::OfPage(page)) {}

  int EntriesLeft() const {
    return std::max(0, area.Setting("PlayCount") + VipInfoManager::Allowed(area.moreEntries) - Prop(area.entries));
  }
  virtual bool MayFindMore() const { return true; }  // today
  void ShowMore(BossInfo&) override {
    SetLanguageTextFormat(own.countText, "ForbiddenPlaceUIPanel_1", {EntriesLeft()});
  }
  bool IsClosed(const BossInfo&) const override {
    return (EntriesLeft() < 1 || !MayFindMore()) && !area.Has(GameItemUtil::GetSceneId());
  }
  void Init() override {
    BossListPanel::Init();
    ReadManifest(own);
  }
  void Start(const Ref<BossInfo>& boss) override {
    constexpr int forbidden = 4;  // within this land he goes on from place to place
    const int here = GameItemUtil::GetSceneId();
    if (here == boss->Scene() || (area.page == forbidden && area.Has(here) && area.Has(boss->Scene()))) {
      if (!WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Config()->ID});
      return LeaveLairs();
    }
    if (EntriesLeft() < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    OpenPanel(EnterLair{.boss = boss});
  }

  const BossArea& area;

 private:
  struct Manifest {
    WIDGET(Text, countText);
  } own;
};

class ForbiddenPlaceUIPanel : public BossAreaPanel {
 public:
  ForbiddenPlaceUIPanel() : BossAreaPanel(4) { help = "test_ui_activity_4"; }

 private:
  std::string Headline() const override { return GetLanguageText("stringui_24"); }
};
REGISTER(ForbiddenPlaceUIPanel);

// Those of two lands meet people of all servers. Nobody there tells when a boss is back, only which are there.
template <IsCommand Asks, IsMessage Answer>
class CrossAreaPanel : public BossAreaPanel {
 protected:
  explicit CrossAreaPanel(int page) : BossAreaPanel(page) { help = "test_ui_activity_10"; }

 private:
  void OnStart() override {
    isKnown = false;
    BossAreaPanel::OnStart();
  }
  void Register() override {
    BossAreaPanel::Register();
    Listen<Answer>({this, [this](const Answer& living) {
      live_boss_event_id_list = {living.events.begin(), living.events.end()};
      isKnown = true;
      ui.mainView->Refresh();
    }});
    Send(Asks{});
  }
  void AskKillers(int boss) const override { Send(AskBossKillersOfAll{boss}); }
  std::string Headline() const override {
    const int allowed = FindsToday::Allowed(area.page), left = std::max(0, allowed - Prop(area.kills));
    return GameItemUtil::GetLanguageThenFormat("stringui_90", {left, allowed});
  }
  bool MayFindMore() const override { return !FindsToday::AreOver(area.page); }
  std::string WhyNothing(const BossInfo& boss) const override {
    return MayFindMore() ? BossAreaPanel::WhyNothing(boss) : GetLanguageText("lair_no_finds_enough");
  }
  bool IsAway(const BossInfo& boss) const override {
    return isKnown && boss.Rule() && !live_boss_event_id_list.contains(boss.Rule()->ID);
  }

  std::set<int> live_boss_event_id_list;
  bool isKnown = false;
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
