// Beasts for a whole team: the list of them, a page of the trials, and the way to the chosen one.
#include "records/events.h"
#include "core/helpers/convert.h"
#include "figures/ui_model.h"
#include "kits/instances/trial_page.h"
#include "tables/boss_info.h"
#include "tables/event_shows.h"
#include "tables/npcs.h"
#include "tables/vip.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

namespace {
std::string LeftText(const RuleCfg* event) {
  const TeamEntry::Entries entries = event ? TeamEntry::EntriesOf(*event) : TeamEntry::Entries();
  return GameItemUtil::GetLanguageThenFormat("BossFightPanel_18", {entries.left, entries.allowed});
}
}  // namespace

struct BossFightCellManifest {
  WIDGET(SImage, photo);
  WIDGET(Text, bossName);
  WIDGET(Text, CloneName);
  WIDGET(SImage, bg);
  WIDGET(Rect, insufficient_level);
};
class BossFightCell : public CellOf<BossFightCellManifest> {};
REGISTER(BossFightCell);

struct BossFightPanelManifest {
  WIDGET(Text, countText);
  WIDGET(LoopHorizontalScrollView, bosses, BossFightCell);
};
class BossFightPanel : public UIBase {
  HANDLER(ChooseBoss);
  BossFightPanelManifest ui;
  ListRows<Ref<BossInfo>> bosses;

  void Init() override {
    ReadManifest(ui);
    bosses.Use(ui.bosses, {this, &BossFightPanel::ShowBoss});
  }
  void OnStart() override {  // may be opened with a boss, to go on to that one
    std::vector<Ref<BossInfo>> all;
    const std::string events = ConfigManager::Get<CommonEventShowLoader>()->GetConfig("BossFightPanel");
    for (std::string_view event : SplitList(events, ','))
      if (auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(ParseInt(event)))
        all.push_back(BossInfo::CreateBossInfo(row));
    bosses.Open(all);
    ShowLeft();
    const auto [wanted] = Given<int>();
    auto boss = std::ranges::find_if(all, [&](auto& each) { return wanted > 0 && each->BossConfigID() == wanted; });
    if (boss != all.end()) Open(**boss);
  }
  void Register() override {
    Listen(MainPlayer(), prop::TestBossCount, {this, &BossFightPanel::ShowLeft});
    Listen(MainPlayer(), prop::Level, {this, [this] { bosses.Show(); }});
  }
  void ShowLeft() {
    SetText(ui.countText, LeftText(bosses.Rows().empty() ? nullptr : bosses.Rows().back()->Rule().get()));
  }
  void ShowBoss(Ref<LoopViewPoolCell> cell, const Ref<BossInfo>& boss) {
    auto& its = cell.As<BossFightCell>()->ui;
    if (auto npc = FindNpc(boss->BossConfigID())) {
      SetPhoto(its.photo, npc->NpcPhoto);
      SetText(its.bossName,
          GameItemUtil::GetLanguageThenFormat(
              "BossHomePanel_4", {GetLanguageText("name_" + std::to_string(npc->ID)), npc->Level}));
      SetActive(its.insufficient_level, MainPlayer()->Get(prop::Level) < npc->Level);
    }
    SetText(its.CloneName, boss->Rule() ? GetLanguageText(boss->Rule()->GetProp("Text")) : "");
    SetPhoto(its.bg, boss->Config()->Photo);
  }
  void ChooseBoss(int, Ref<Node> cell) {
    if (auto boss = bosses.At(cell)) Open(**boss);
  }
  static void Open(BossInfo& boss) {
    if (boss.Rule()) OpenPanel(EnterTeamBoss{.event = boss.Rule()->ID});
  }
};
REGISTER(BossFightPanel);

struct BossFightEnterPanelManifest {
  WIDGET(Text, name);
  WIDGET(UIModel, uiModel);
  WIDGET(Rect, effectPos);
  WIDGET(Text, langageText);
  WIDGET(Text, m_moreStart);
  WIDGET(Text, m_perTimes);
};

// Whoever has no entries left may still help others, for a thank-you.
class BossFightEnterPanel : public TrialPage {
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  BossFightEnterPanelManifest ui;

  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {  // the event
    namesTarget = true;
    const int id = Given<EnterTeamBoss>().event;
    event = FindRule(id);
    auto row = event ? ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(event->ID) : nullptr;
    if (!row) return LogError("no team can go into the event " + std::to_string(id));
    ShowEvent();
    SetText(ui.name, GetLanguageText(event->GetProp("Text")));
    SetText(ui.langageText, GetLanguageText(ConfigManager::Get<DropShowLoader>()->GetLanguage(event->ID)));
    constexpr Vec3 place(0, 2.34f, 0);
    constexpr int mist = 8000084;
    ui.uiModel->cameraOrthographicSize(row->Size > 0 ? row->Size : 4);
    ui.uiModel->cameraPos(row->Position.empty() ? place : GameConvert::Vector3Convert(row->Position, ','));
    ui.uiModel->ChangeNetObjModel(
        NetObjectManager::CreateClientObject(BossInfo::CreateBossInfo(row)->BossConfigID()), false);
    PlayUIEffect(mist, ui.effectPos, SortTypeEnum::FRONT, true);
  }
  void Register() override {
    TrialPage::Register();
    Listen(MainPlayer(), prop::TestBossCount, {this, [this] { ShowLeft(); }});
  }
  void ShowLeft() override {
    if (!event) return;
    SetText(page.limitCount, LeftText(event.get()));
    const bool helps = TeamEntry::OnlyHelps(*event);
    SetText(ui.m_moreStart, GetLanguageText(helps ? "text_helpful_3" : "HeroFightPanel_text_1"));
    SetText(ui.m_perTimes,
        helps ? GameItemUtil::GetLanguageThenFormat("text_helpful_1", {GameItemUtil::GetHelpPoint(event->ID)}) : "");
  }
};
REGISTER(BossFightEnterPanel);
