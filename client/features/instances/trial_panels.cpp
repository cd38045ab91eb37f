// The pages of the hub of trials: those with levels to choose from, and those with a single event.
#include "kits/instances/trial_page.h"
#include "records/team.h"
#include "tables/finds.h"
#include "tables/vip.h"
#include "ui/items/item_slot.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/instances.h"
#include "ui/openings/teams.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

struct MonengfFeiXuCellManifest {
  WIDGET(Text, badge_Value);
  WIDGET(Text, condition);
  WIDGET(Rect, lockGo);
};
class MonengfFeiXuCell : public CellOf<MonengfFeiXuCellManifest> {};
REGISTER(MonengfFeiXuCell);

struct LevelTrialManifest {
  WIDGET(LoopVerticalScrollView, eventScrollView, MonengfFeiXuCell);
};

// A trial in levels: the highest that the player may enter is chosen at first.
class LevelTrial : public TrialPage {
  HANDLER(DoBtnClick);
  HANDLER(DoSingle);
  HANDLER(DoSweep);
  LevelTrialManifest ui;
  ChosenRows<Ref<RuleCfg>> levels;

 protected:
  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
    levels.Use(ui.eventScrollView, {this, &LevelTrial::ShowLevel}, {this, &LevelTrial::Choose});
  }
  void OnStart() override {
    TrialPage::OnStart();
    for (auto& level : events)
      if (IsOpen(level)) event = level;
    levels.Open(events, event);
  }

 private:
  void Register() override {
    TrialPage::Register();
    Listen(MainPlayer(), prop::Level, {this, [this] { ui.eventScrollView->Refresh(); }});
  }
  static bool IsOpen(const Ref<RuleCfg>& level) {
    return MainPlayer()->Get(prop::Level) >= RuleUtils::GetEventLevelLimit(*level);
  }
  void ShowLevel(Ref<LoopViewPoolCell> cell, const Ref<RuleCfg>& level) {
    auto& its = cell.As<MonengfFeiXuCell>()->ui;
    SetText(its.badge_Value, GameItemUtil::GetLanguageThenFormat("trial_level", {levels.IndexOf(level) + 1}));
    SetText(its.condition,
        GameItemUtil::GetLanguageThenFormat("EmoshenyuanPanel_11", {RuleUtils::GetEventLevelLimit(*level)}));
    SetActive(its.lockGo, !IsOpen(level));
  }
  void Choose() {
    const Ref<RuleCfg>* level = levels.Chosen();
    if (!level) return;
    event = *level;
    ShowEvent();
  }
  void DoBtnClick(int, Ref<Node> cell) {
    if (auto level = levels.At(cell); level && IsOpen(*level)) levels.Choose(cell);
  }
};
class MonengfFeiXuPanel : public LevelTrial {
  HANDLER(OnBuyEvent);
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_CLONE_GENIE; }
  RuleUtils::Entries Left() const override {
    return {MainPlayer()->Get(prop::StageTempleCount),
        RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_GENIE) + RuleUtils::GetActivityCount(8001007) +
            RuleUtils::EntriesOfDay()};
  }
};
REGISTER(MonengfFeiXuPanel);

struct SectCarbonPanelManifest {
  WIDGET(Rect, scrollView);  // places in a row
};

// Above the ways in, pages that one may find somewhere drift by, one after the other.
class SectCarbonPanel : public LevelTrial {
  RuleUtils::Entries Left() const override {
    return {
        MainPlayer()->Get(prop::FactionCloneCount), RuleUtils::GetActivityCount(8001020) + RuleUtils::EntriesOfDay()};
  }
  SectCarbonPanelManifest books;
  std::deque<int> coming;
  float way = 0;  // of all places, in widths of one

  void Init() override {
    LevelTrial::Init();
    ReadManifest(books);
  }
  void OnStart() override {
    LevelTrial::OnStart();
    coming.clear();
    way = 0;
    for (auto& place : books.scrollView->node->Children()) Fill(place);
  }
  void OnUpdate() override {
    constexpr float speed = 0.13f;  // widths a second
    LevelTrial::OnUpdate();
    const int count = books.scrollView->node->ChildCount();  // one of them is always on its way in or out
    const float width = books.scrollView->Width() / float(count - 1), before = way;
    way += speed * FrameClock::FrameTime();
    if (int(way) != int(before)) Fill(books.scrollView->node->Child(int(before) % count));
    for (int i = 0; i < count; ++i) {
      const float left = std::fmod(float(i) - way, float(count));
      books.scrollView->node->Child(i)->GetRect()->SetAnchoredPosition(
          {(left < -1 ? left + float(count) : left) * width, 0});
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
  HANDLER(DoSingle);
  HANDLER(DoSweep);
};
REGISTER(MonsterClonePanel);

class EmoshenyuanPanel : public TrialPage {
  HANDLER(DoSingle);
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(OnBuyEvent);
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

  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
  }
  bool Helps() const { return event && TeamEntry::OnlyHelps(*event); }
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
  void DoAutoMatch() override {
    Ref<NetObject> player = MainPlayer();
    if (!event) return;
    if (player->Get(prop::TeamID) > 0) return TrialPage::DoAutoMatch();
    if (player->Get(prop::TeamAutoMatch) > 0) Send(StopLookingForTeam{Counted()});
    else Send(LookForTeam{Counted()});
    OpenPanel(SeeTeamsFor{.event = Counted()});
  }
};
REGISTER(ModuoclonePanel);
