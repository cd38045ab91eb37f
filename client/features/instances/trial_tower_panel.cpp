#include "kits/instances/clone_text.h"
#include "kits/instances/trial_ways.h"
#include "records/events.h"
#include "tables/equipment.h"
#include "tables/laojun.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/center_on_child.h"

struct LaoJunTaCellManifest {
  WIDGET(Text, floorText);
  WIDGET(Rect, lockTrans);
  WIDGET(Rect, selectTrans);
};
class LaoJunTaCell : public CellOf<LaoJunTaCellManifest> {};
REGISTER(LaoJunTaCell);

struct LaojunClonePanelManifest {
  WIDGET(LoopVerticalScrollView, TaLVSV, LaoJunTaCell);
  WIDGET(UICenterOnChild, uiCenter);  // centres the list; if it is missing, the class adds it
  WIDGET(Rect, content);  // the background of the list, which moves with the selection
  WIDGET(TriggerListener, upCloneBtn);
  WIDGET(TriggerListener, downCloneBtn);
  WIDGET(Text, curTaTypeName);
  WIDGET(Text, curFloorNum);
  WIDGET(Text, passNumText);
  WIDGET(Text, deblockText);     // the floor that unlocks something next
  WIDGET(Text, deblockDesText);  // what it unlocks
  WIDGET(Rect, achieveImgTrans);
  WIDGET(TriggerListener, openCloneBtn);
  WIDGET(TriggerListener, detailedCloneBtn);
  WIDGET(Text, remainNum);
  WIDGET(Rect, dropView);
};

// The tower of trials. The player can look at any floor, but only enter the lowest one that isn't cleared.
class LaojunClonePanel : public TrialWays {
  HANDLER(DoSweep);
  HANDLER(DoUpClick);
  HANDLER(DoDownClick);
  HANDLER(DoSelect);
  HANDLER(DoPlus);
  HANDLER(DoExit);
  HANDLER(OnClickItemEvent);
  FIELD(float, smooth, 3.0f);  // the speed of the background
  FIELD(Ref<Node>, m_tar);     // visible while the player wants it; see DoSelect
  LaojunClonePanelManifest ui;
  LaoJunCloneCfgLoader::Floors floors_;     // the floors of the tower in the list
  int towerType_ = 0;                          // the type of that tower
  int eventID_ = 0, selectEvent_ = 0;      // the floor to challenge, and the selected one
  enum class Slide { None, Opening, Turning } slide_ = Slide::None;
  float xTarget_ = 0;

  static Ref<LaoJunCloneCfgLoader> Tower() { return ConfigManager::Get<LaoJunCloneCfgLoader>(); }

  void Init() override {
    ReadManifest(ui);
    ui.TaLVSV->SetHandler({this, &LaojunClonePanel::ShowTowerType});
    if (!ui.uiCenter) ui.uiCenter = ui.TaLVSV->node->GetOrAdd<UICenterOnChild>();
    ui.uiCenter->onChildCenterFinished = {this, &LaojunClonePanel::OnCenterFinished};
    SetBtnClick(ui.detailedCloneBtn, {this, [this] { SeekForHelp(); }});
    SetBtnClick(ui.openCloneBtn, {this, &LaojunClonePanel::DoOpenClone});
  }
  void OnStart() override {
    slide_ = Slide::None;
    ShowTower();
  }
  void Register() override {
    Listen(MainPlayer(), EventCounts::Record, {this, &LaojunClonePanel::ShowLeft});
    Listen(MainPlayer(), prop::LaoJunSchedule, {this, [this] {
      if (NextFloor() != eventID_) ShowTower();
    }});
  }
  static int NextFloor() {  // the last floor, if the player has cleared all
    const int cleared = MainPlayer()->Get(prop::LaoJunSchedule), above = Tower()->GetMinTower(cleared);
    return above ? above : cleared;
  }
  void ShowTower() {  // the first floor's event counts the entries for all floors
    event_ = FindRule(Tower()->GetMinTower(0));
    eventID_ = NextFloor();
    const Row<LaoJunCloneCfg> row = Tower()->GetLaoJunDataByID(eventID_);
    if (!row) return;
    selectEvent_ = eventID_;
    if (std::exchange(towerType_, row->TaType) == row->TaType) {
      SetShowData();
    } else {
      floors_ = Tower()->GetSameTowerDataByType(towerType_);
      ui.TaLVSV->Resume(int(floors_.size()));
      StopRoutine("SetUiCenter");
      StartRoutine(SetUiCenter(), "SetUiCenter");
    }
    ShowLeft();
  }

  // ---- the floors

  int IndexOf(int floor) const { return int(std::ranges::find(floors_, floor, &LaoJunCloneCfg::ID) - floors_.begin()); }
  void ShowTowerType(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<LaoJunTaCell>()->ui;
    const LaoJunCloneCfg& floor = *floors_[size_t(index)];
    SetText(its.floorText, GameItemUtil::GetLanguageThenFormat("Laojun_Win_1", {floor.FloorNum}));
    SetActive(its.lockTrans, eventID_ < floor.ID);
    SetActive(its.selectTrans, floor.ID == selectEvent_);
  }
  void OnCenterFinished(Ref<Node> cell) {
    const int index = ui.TaLVSV->GetIndex(cell);
    if (index < 0 || index >= int(floors_.size()) || floors_[size_t(index)]->ID == selectEvent_) return;
    selectEvent_ = floors_[size_t(index)]->ID;
    SetShowData();
  }

  // ---- the background moves, and stops before another floor's data is shown

  float At() const { return ui.content->AnchoredPosition().x; }
  Routine SetUiCenter() {
    co_await NextFrame();    // the frame in which the panel opens may take longer
    co_await Seconds(0.1f);  // until the list has cells
    const int index = IndexOf(selectEvent_);
    if (index >= 2) {
      const int way = index == 2 ? -730
          : index == 3           ? -1180
          : index == 4           ? -1590
                                 : (index - 1) * (index <= 7 ? -485 : -468);
      xTarget_ = At() + float(way);
      slide_ = Slide::Opening;
    }
    SetShowData();
  }
  void OnUpdate() override {
    constexpr float near = 100;
    if (slide_ == Slide::None) return;
    const Vec2 at = ui.content->AnchoredPosition();
    ui.content->SetAnchoredPosition(
        {std::lerp(at.x, xTarget_, std::min(1.0f, smooth * FrameClock::FrameTime())), at.y});
    if (std::abs(at.x - xTarget_) > near) return;
    slide_ = Slide::None;
    SetShowData();
  }
  void DoUpClick() { Turn(1); }
  void DoDownClick() { Turn(-1); }
  void Turn(int by) {  // stays inside the tower with the floor to challenge
    constexpr float page = 500;
    const Row<LaoJunCloneCfg> to = Tower()->GetLaoJunDataByID(selectEvent_ + by);
    const Row<LaoJunCloneCfg> next = Tower()->GetLaoJunDataByID(eventID_);
    if (slide_ != Slide::None || !to || !next || to->TaType != next->TaType) return;
    selectEvent_ = to->ID;
    xTarget_ = At() - page * float(by);
    slide_ = Slide::Turning;
  }

  void SetShowData() {
    const Row<LaoJunCloneCfg> row = Tower()->GetLaoJunDataByID(selectEvent_);
    if (!row) return;
    auto format = [](const std::string& key, int number) {
      return key.empty() ? "" : GameItemUtil::GetLanguageThenFormat(key, {number});
    };
    const auto opens = Tower()->GetCloseUnLockTaCfg(towerType_, selectEvent_);
    SetText(ui.deblockDesText,
        opens ? GameItemUtil::GetLanguageThenFormat("LaojunClonePanel_unlockequip",
                    {GameItemUtil::GetLanguage(
                         ConfigManager::Get<EquipBoxLoader>()->GetEquipTypeString(opens->UnlockType)),
                        opens->EquipLevel})
              : "");
    SetText(ui.deblockText, opens ? format(row->Text4, opens->FloorNum) : "");
    SetText(ui.passNumText, format(row->Text3, row->FloorNum));
    SetText(ui.curFloorNum, format(row->Text2, row->FloorNum));
    SetText(ui.curTaTypeName, GetLanguageText(row->Text1));
    SetDropView(row->ItemList);
    const std::vector<int> all = Tower()->GetStartAndEndID();
    SetActive(ui.upCloneBtn, selectEvent_ != all.back());
    SetActive(ui.downCloneBtn, selectEvent_ != all.front());
    SetActive(ui.achieveImgTrans, selectEvent_ < eventID_);
    if (slide_ == Slide::Opening) return;
    const int index = IndexOf(selectEvent_);
    if (!ui.TaLVSV->GetRect(index)) ui.TaLVSV->Movement(index);
    if (const Ref<Node> cell = ui.TaLVSV->GetRect(index)) ui.uiCenter->CenterOn(cell);
    ui.TaLVSV->Refresh();
  }
  void SetDropView(const std::vector<LaoJunCloneCfg::ItemDes>& prizes) {  // shows as many as there are slots
    const auto& slots = ui.dropView->node->Children();
    for (size_t i = 0; i < slots.size(); ++i) {
      const bool isShown = i < prizes.size() && GameItemUtil::GetItemMainCfg(prizes[i].ID);
      SetActive(slots[i], isShown);
      slots[i]->name = isShown ? std::to_string(prizes[i].ID) : "";
      if (!isShown) continue;
      ShowItem(slots[i], FindLook(prizes[i].ID), InTenThousands(prizes[i].Count));
      SetActive({slots[i], "num"}, prizes[i].Count > 0);
    }
  }

  // ---- entries

  RuleUtils::Entries Left() const override {
    if (!event_) return {};
    const int allowed = event_->Int("CompletedCount");
    int done = 0;
    for (const EventCounts& count : EventCounts::Of(MainPlayer()))
      if (count.event == event_->ID) done = count.doneToday;
    return {allowed - done, allowed};
  }
  void DoOpenClone() {
    if (Left().left < 1 && !RuleUtils::GoesOn(eventID_))
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000076");
    if (auto rule = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(eventID_))
      Send(ClimbTower{.rule = rule->RuleID, .floor = eventID_});
  }
  // Each slot is named after its item.
  void OnClickItemEvent(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }
  void ShowLeft() { SetText(ui.remainNum, event_ ? Left().Text() : ""); }
  void DoSweep() { TrialWays::DoSweep(false); }  // this screen doesn't offer to buy missing tickets
  void DoSelect() {
    if (m_tar) m_tar->SetActive(!m_tar->IsActiveSelf());
  }
  void DoPlus() {}  // does nothing, but some sheets have the button
  void DoExit() { Close(); }
  void SeekForHelp() { Explain(GetLanguageText("Laojun_rule")); }
};
REGISTER(LaojunClonePanel);
