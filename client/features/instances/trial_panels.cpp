// The pages of the hub of trials: those with levels to choose from, and those with a single event.
#include "kits/instances/trial_page.h"
#include "records/events.h"
#include "records/team.h"
#include "tables/finds.h"
#include "tables/vip.h"
#include "ui/items/item_slot.h"
#include "ui/openings/instances.h"
#include "ui/openings/teams.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

struct MonengfFeiXuCellManifest {
  WIDGET(Text, badge_Value);
  WIDGET(Text, condition);
  WIDGET(Rect, lockGo);
  WIDGET(Rect, selectGo);
  WIDGET(Rect, chosen);
};
class MonengfFeiXuCell : public CellOf<MonengfFeiXuCellManifest> {};
REGISTER(MonengfFeiXuCell);

struct LevelTrialManifest {
  WIDGET(LoopVerticalScrollView, eventScrollView, MonengfFeiXuCell);
};

// A trial in levels. One for about the player's own is chosen at first.
class LevelTrial : public TrialPage {
  HANDLER(DoBtnClick);
  LevelTrialManifest ui;
  int lastIndex = -1;

 protected:
  int levelsBelow = 0;          // so many below his own the first one is
  bool mayTapClosed = true;

  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
    ui.eventScrollView->SetHandler({this, &LevelTrial::ShowLevel});
  }
  void OnStart() override {
    const Ref<RuleCfg> before = event;
    TrialPage::OnStart();
    lastIndex = std::min((MainPlayer()->Get(prop::Level) - 100) / 40, int(events.size()) - 1) - levelsBelow;
    event = lastIndex < 0 ? before : events[size_t(lastIndex)];
    ShowEvent();
    if (!events.empty()) SetText(page.limitLevelText, LevelText());
    ui.eventScrollView->Resume(int(events.size()), std::max(0, lastIndex));
  }
  void Start() {
    if (!event || !RuleUtils::EventChallenge(*event)) return;
    Send(JoinEvent{.event = event->ID});
    Close();
  }

 private:
  void Register() override {
    TrialPage::Register();
    Listen(MainPlayer(), prop::Level, {this, [this] { ui.eventScrollView->Refresh(); }});
  }
  static bool IsOpen(const Ref<RuleCfg>& level) {
    return MainPlayer()->Get(prop::Level) >= RuleUtils::GetEventLevelLimit(*level);
  }
  void ShowLevel(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MonengfFeiXuCell>()->ui;
    const Ref<RuleCfg>& level = events.at(size_t(index));
    cell->node->name = std::to_string(index);
    SetActive(its.lockGo, !IsOpen(level));
    SetActive(its.selectGo, IsOpen(level));
    SetLanguageTextFormat(its.condition, "public_17", {RuleUtils::GetEventLevelLimit(*level)});
    SetActive(its.chosen, index == lastIndex);
    SetText(its.badge_Value, index + 1);
    if (!mayTapClosed) cell->node->GetBelow<TriggerListener>()->disabled = !IsOpen(level);
  }
  std::string LevelText() const override {
    return GameItemUtil::GetLanguageThenFormat("EmoshenyuanPanel_11", {RuleUtils::GetEventLevelLimit(*events.front())});
  }
  void ShowLeft() override {
    TrialPage::ShowLeft();
    SetText(page.limitCount, Left().Text());  // of all levels together, also while none is chosen
  }
  void DoBtnClick(int, Ref<Node> cell) {
    const int index = ui.eventScrollView->GetIndex(cell);
    if (index < 0 || index >= int(events.size()) || !IsOpen(events[size_t(index)])) return;
    lastIndex = index;
    event = events[size_t(index)];
    ui.eventScrollView->Refresh();
    ShowEvent();
  }
};

struct MonengfFeiXuPanelManifest {
  WIDGET(TriggerListener, m_startBtn, "Btns/Start");
  WIDGET(TriggerListener, m_plusBtn, "Btns/Detailed/Detailed_button");  // one more entry
  WIDGET(TriggerListener, m_sweepBtn, "Btns/Sweep");
  WIDGET(TriggerListener, m_exitBtn, "Btns/Esc");
};
class MonengfFeiXuPanel : public LevelTrial {
  MonengfFeiXuPanelManifest ways;
  void Init() override {
    LevelTrial::Init();
    ReadManifest(ways);
    SetBtnClick(ways.m_startBtn, {this, [this](int, Ref<Node>) { Start(); }});
    SetBtnClick(ways.m_plusBtn, {this, [this](int, Ref<Node>) { OnBuyEvent(); }});
    SetBtnClick(ways.m_sweepBtn, {this, [this](int, Ref<Node>) { DoSweep(); }});
    SetBtnClick(ways.m_exitBtn, {this, [this](int, Ref<Node>) { Close(); }});
  }
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_CLONE_GENIE; }
  RuleUtils::Entries Left() const override {
    return {MainPlayer()->Get(prop::StageTempleCount),
        RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_GENIE) + RuleUtils::GetActivityCount(8001007) +
            RuleUtils::EntriesOfDay()};
  }
};
REGISTER(MonengfFeiXuPanel);

struct SectCarbonPanelManifest {
  WIDGET(TriggerListener, sweepBtn);
  WIDGET(Rect, scrollView);  // places in a row
};

// Above the ways in, pages that one may find somewhere drift by, one after the other.
class SectCarbonPanel : public LevelTrial {
 public:
  SectCarbonPanel() {
    levelsBelow = 1;
    mayTapClosed = false;
  }

 private:
  RuleUtils::Entries Left() const override {
    return {
        MainPlayer()->Get(prop::FactionCloneCount), RuleUtils::GetActivityCount(8001020) + RuleUtils::EntriesOfDay()};
  }
  SectCarbonPanelManifest books;
  std::deque<int> coming;

  void Init() override {
    LevelTrial::Init();
    ReadManifest(books);
    SetBtnClick(page.startBtn, {this, [this](int, Ref<Node>) { Start(); }});
    SetBtnClick(books.sweepBtn, {this, [this](int, Ref<Node>) { DoSweep(); }});
  }
  void OnStart() override {
    LevelTrial::OnStart();
    coming.clear();
    constexpr float between = 600;
    for (auto& place : books.scrollView->node->Children()) {
      Fill(place);
      place->GetRect()->SetAnchoredPosition({(float(place->SiblingIndex()) - 1) * between, 0});
    }
  }
  void OnUpdate() override {
    constexpr float step = 0.8f, end = -900, start = 900;
    LevelTrial::OnUpdate();
    for (auto& place : books.scrollView->node->Children()) {
      const Ref<Rect> rect = place->GetRect();
      const float x = rect->AnchoredPosition().x - step;
      if (x <= end) Fill(place);
      rect->SetAnchoredPosition({x <= end ? start : x, 0});
    }
  }
  void Fill(const Ref<Node>& place) {
    if (coming.empty())
      for (auto& page : ConfigManager::Get<TreasureCfgLoader>()->GetSkills()) coming.push_back(page.ItemID);
    SetActive(place, !coming.empty());
    if (coming.empty()) return;
    ShowItem({place, "slot"}, coming.front());
    SetText({place, "name"}, GameItemUtil::GetItemName(coming.front()));
    coming.pop_front();
  }
};
REGISTER(SectCarbonPanel);

class MonsterClonePanel : public TrialPage {
  HANDLER(DoStart);
  HANDLER(DoSweep);

 public:
  MonsterClonePanel() { tellsOneDrop = true; }

 private:
  void DoStart() {  // the server says whether he may
    if (event) Send(JoinEvent{.event = event->ID});
    Close();
  }
};
REGISTER(MonsterClonePanel);

struct EmoshenyuanPanelManifest {
  WIDGET(Text, completeCountText);  // entries of today
  WIDGET(TriggerListener, m_buyEvent);
};
class EmoshenyuanPanel : public TrialPage {
  EmoshenyuanPanelManifest ui;
  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
    page.limitCount = ui.completeCountText;
    SetBtnClick(ui.m_buyEvent, {this, [this](int, Ref<Node>) { OnBuyEvent(); }});
  }
  void Register() override {
    TrialPage::Register();
    Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { Close(); }});
  }
  std::string LevelText() const override {
    return GameItemUtil::GetLanguageThenFormat("EmoshenyuanPanel_11", {RuleUtils::GetEventLevelLimit(*event)});
  }
  HANDLER(DoSingle);
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_CLONE_EXP; }
  RuleUtils::Entries Left() const override {
    const auto [left, allowed] = RuleUtils::EntriesOf(*event,
        RuleUtils::GetActivityCount(8001002) + RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_EXP) +
            RuleUtils::EntriesOfItems());
    return {std::max(0, left), allowed};
  }
};
REGISTER(EmoshenyuanPanel);

struct HeroFightPanelManifest {
  WIDGET(Text, m_moreStart);
  WIDGET(Text, m_perTimes);
};

// Only as a team. Whoever has no entries left may still help others.
class HeroFightPanel : public TrialPage {
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(OnBuyEvent);
  HeroFightPanelManifest ui;

 public:
  HeroFightPanel() { tellsOneDrop = true; }

 private:
  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
  }
  bool Helps() const { return event && Left().left <= 0; }
  void DoTeam() {
    if (!event) return;
    const auto go = [event = event->ID] { GameItemUtil::TeamPrePareEnterClone(MainPlayer(), event); };
    if (!Helps()) return go();
    GameItemUtil::CommonMessage(
        {this, go}, {}, GameItemUtil::GetLanguageThenFormat("text_helpful_2", {GameItemUtil::GetHelpCount(event->ID)}));
  }
  void ShowLeft() override {
    TrialPage::ShowLeft();
    SetText(ui.m_moreStart, GetLanguageText(Helps() ? "text_helpful_3" : "HeroFightPanel_text_1"));
    SetText(ui.m_perTimes,
        Helps() ? GameItemUtil::GetLanguageThenFormat("text_helpful_1", {GameItemUtil::GetHelpPoint(event->ID)}) : "");
  }
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_MERIDIAN; }
  RuleUtils::Entries Left() const override {
    return RuleUtils::EntriesOf(*event, RuleUtils::BoughtEntries(ActionType::VIP_TYPE_MERIDIAN));
  }
};
REGISTER(HeroFightPanel);

// On some evenings; its events share their entries, and the group stands for them.
class ModuoclonePanel : public TrialPage {
  HANDLER(DoSingle);
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  int Counted() const override { return event ? RuleUtils::CountedAs(*event) : 0; }
  void DoSingle() {
    if (event) Send(JoinEvent{.event = Counted()});
    Close();
  }
  void DoAutoMatch() override {
    Ref<NetObject> player = MainPlayer();
    if (!event || player->Get(prop::TeamID) > 0) return;
    if (player->Get(prop::TeamAutoMatch) > 0) Send(StopLookingForTeam{Counted()});
    else Send(LookForTeam{Counted()});
    OpenPanel(SeeTeamsFor{.event = Counted()});
  }
};
REGISTER(ModuoclonePanel);
