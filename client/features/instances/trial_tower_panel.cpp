#include "kits/instances/trial_page.h"
#include "records/events.h"
#include "tables/equipment.h"
#include "tables/event_prizes.h"
#include "tables/laojun.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/lists/chosen_rows.h"

struct LaoJunTaCellManifest {
  WIDGET(Text, floorText);
  WIDGET(Rect, lockTrans);
};
class LaoJunTaCell : public CellOf<LaoJunTaCellManifest> {};
REGISTER(LaoJunTaCell);

struct LaojunClonePanelManifest {
  WIDGET(LoopVerticalScrollView, TaLVSV, LaoJunTaCell);
  WIDGET(TriggerListener, upCloneBtn);
  WIDGET(TriggerListener, downCloneBtn);
  WIDGET(Text, curTaTypeName);
  WIDGET(Text, curFloorNum);
  WIDGET(Text, passNumText);
  WIDGET(Text, deblockText);     // where something opens next,
  WIDGET(Text, deblockDesText);  // and what
  WIDGET(Rect, achieveImgTrans);
  WIDGET(TriggerListener, openBtn);
};

// The tower of trials. Any floor can be looked at; one enters the lowest that is not cleared yet.
class LaojunClonePanel : public TrialPage {
  HANDLER(DoOpenClone);
  HANDLER(DoSweep);
  HANDLER(DoUpClick);
  HANDLER(DoDownClick);
  HANDLER(DoSelected);
  HANDLER(SeekForHelp);
  LaojunClonePanelManifest ui;
  ChosenRows<Row<LaoJunCloneCfg>> floors;
  int next = 0;

  static Ref<LaoJunCloneCfgLoader> Tower() { return ConfigManager::Get<LaoJunCloneCfgLoader>(); }

  void Init() override {
    TrialPage::Init();
    ReadManifest(ui);
    floors.Use(ui.TaLVSV, {this, &LaojunClonePanel::ShowFloor}, {this, &LaojunClonePanel::ShowChosen});
  }
  void OnStart() override {
    next = 0;
    ShowTower();
  }
  void ShowTower() {  // entries are counted for all floors together, under the first
    event = FindRule(Tower()->GetMinTower(0));
    ShowLeft();

    const int cleared = MainPlayer()->Get(prop::LaoJunSchedule), above = Tower()->GetMinTower(cleared);
    const int before = std::exchange(next, above ? above : cleared);
    SetCaption(ui.openBtn, GetLanguageText(above ? "tower_next" : "tower_again"));
    if (next == before) return floors.Show();
    if (auto row = Tower()->GetLaoJunDataByID(next)) floors.Open(Tower()->GetSameTowerDataByType(row->TaType), row);
  }
  void Register() override {
    TrialPage::Register();
    Listen(MainPlayer(), prop::LaoJunSchedule, {this, &LaojunClonePanel::ShowTower});
  }
  void ShowFloor(Ref<LoopViewPoolCell> cell, const Row<LaoJunCloneCfg>& floor) {
    auto& its = cell.As<LaoJunTaCell>()->ui;
    SetText(its.floorText, GameItemUtil::GetLanguageThenFormat("Laojun_Win_1", {floor->FloorNum}));
    SetActive(its.lockTrans, floor->ID > next);
  }
  void ShowChosen() {
    const auto* chosen = floors.Chosen();
    if (!chosen) return;
    const LaoJunCloneCfg& floor = **chosen;
    auto format = [](const std::string& key, int number) {
      return key.empty() ? "" : GameItemUtil::GetLanguageThenFormat(key, {number});
    };
    SetText(ui.curTaTypeName, GetLanguageText(floor.Text1));
    SetText(ui.curFloorNum, format(floor.Text2, floor.FloorNum));
    SetText(ui.passNumText, format(floor.Text3, floor.FloorNum));
    auto opens = Tower()->GetCloseUnLockTaCfg(floor.TaType, floor.ID);
    SetText(ui.deblockText, opens ? format(floor.Text4, opens->FloorNum) : "");
    SetText(ui.deblockDesText,
        opens ? GameItemUtil::GetLanguageThenFormat("LaojunClonePanel_unlockequip",
                    {GameItemUtil::GetLanguage(
                         ConfigManager::Get<EquipBoxLoader>()->GetEquipTypeString(opens->UnlockType)),
                        opens->EquipLevel})
              : "");
    SetActive(page.dropView, !floor.ItemList.empty());
    ShowItems(page.dropView, floor.ItemList);
    SetActive(ui.achieveImgTrans, floor.ID < next || floor.ID == MainPlayer()->Get(prop::LaoJunSchedule));
    SetActive(ui.upCloneBtn, floors.ChosenIndex() + 1 < floors.Count());
    SetActive(ui.downCloneBtn, floors.ChosenIndex() > 0);
  }

  void DoSelected(int, Ref<Node> cell) { floors.Choose(cell); }
  void DoUpClick() { Turn(1); }
  void DoDownClick() { Turn(-1); }
  void Turn(int by) {
    floors.ChooseAt(floors.ChosenIndex() + by);
    if (!ui.TaLVSV->GetRect(floors.ChosenIndex())) ui.TaLVSV->Movement(floors.ChosenIndex());
  }
  void DoOpenClone() {
    if (!event || Left().left < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    if (auto rule = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(next))
      Send(ClimbTower{.rule = rule->RuleID, .floor = next});
  }
  // Somebody goes up as far as the player has been: below the first prize there is nothing to bring.
  void DoSweep() {
    const int cleared = MainPlayer()->Get(prop::LaoJunSchedule);
    const bool bringsAny = std::ranges::any_of(Tower()->GetStartAndEndID(), [cleared](int floor) {
      auto rule = floor <= cleared ? FindRule(floor) : nullptr;
      return rule && !RuleUtils::GetDropList(*rule).empty();
    });
    if (bringsAny) TrialPage::DoSweep();
    else GameItemUtil::ShowSystemMessageByLanguage("system_91000194");
  }
  void SeekForHelp() { Explain(GetLanguageText("Laojun_rule")); }
};
REGISTER(LaojunClonePanel);
