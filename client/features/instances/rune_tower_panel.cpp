#include "entity/performances/virtual_manger.h"
#include "platform/widgets/layout.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/drops.h"
#include "tables/rules.h"
#include "tables/rune_tower.h"
#include "tables/runes.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/drop_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/center_on_child.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// An entry of the tower: a floor, the roof or the ground.
class FuwentaCell : public LoopViewPoolCell {};
REGISTER(FuwentaCell);
struct FuwentashenCellManifest {
  WIDGET(Text, floorText);
  WIDGET(Rect, lockTans);
};
class FuwentashenCell : public CellOf<FuwentashenCellManifest> {};
REGISTER(FuwentashenCell);
class FuwentaotherCell : public LoopViewPoolCell {};
REGISTER(FuwentaotherCell);
enum Storey { Floor, Ground, Roof };

struct FuwentaPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollView, FuwentaCell);
  WIDGET(Text, title, "drop/bg/title");
  WIDGET(Text, towerName, "drop/ta_name");
  WIDGET(Text, Text1, "drop/bg/Text1");
  WIDGET(Text, Text2, "drop/bg/Text2");
  WIDGET(Rect, m_dropTrans);  // runes that players can find on the floor
  WIDGET(Rect, lockaward);    // replaces them if there are none
  WIDGET(LoopScrollView, dropView, BossHomeDropCell);
  WIDGET(Rect, finish, "drop/seal/finish");  // shown for a cleared floor
  WIDGET(TriggerListener, Start);
  WIDGET(Rect, cantStart);  // replaces the start button
  WIDGET(Rect, m_uiEffect);
  WIDGET(UICenterOnChild, center, "VerticalScrollView/Content");
};

// The rune tower. Its floors are listed from the top down, and the one in the middle is selected. The player can look
// at floors above the next one, but not select them. Opened with `true` if the player is already on the way to the next
// floor.
class FuwentaPanel : public UIBase {
  HANDLER(DoStart);
  HANDLER(DoSelected);
  HANDLER(DoExit);
  HANDLER(DoShowRuneClick);
  FuwentaPanelManifest ui;
  Ref<UICenterOnChild> center_;
  ListRows<int> drops_;
  RuneTowerCfgLoader::Floors floors_;
  Row<RuneTowerCfg> chosen_;
  int next_ = 0;  // the next floor to challenge
  bool allCleared_ = false;  // `next` is the last floor, and the player has cleared it
  bool goesOn_ = false;  // the player has asked for the next floor and will soon be there

  void Init() override {
    ReadManifest(ui);
    ui.scrollView->SetHandler({this, &FuwentaPanel::ShowFloor});
    drops_.Use(ui.dropView, {this, [](Ref<LoopViewPoolCell> cell, const int& thing) {
      cell->Reset();
      SetDropItem(cell, thing);
    }});
    center_ = ui.center ? ui.center : ui.scrollView->node->GetOrAdd<UICenterOnChild>();
    center_->canDrag = [this](const Ref<Node>& closest, Vec2 delta) {
      auto floor = FloorAt(closest);
      return delta.y > 0 || (floor && floor->ID < next_);
    };
    center_->customRecenter = [this](const Ref<Node>& closest) {
      if (IsReached(FloorAt(closest))) return false;
      if (Ref<Node> back = ui.scrollView->GetRect(EntryOf(chosen_))) center_->CenterOn(back);
      return true;
    };
    center_->onChildCenterFinished = {this, [this](Ref<Node> cell) {
      if (auto floor = FloorAt(cell); IsReached(floor)) Choose(floor);
    }};
  }
  void OnStart() override {
    constexpr int opening = 8000029;
    std::tie(goesOn_) = Given<bool>();
    ShowTower();
    PlayUIEffect(opening, ui.m_uiEffect, SortTypeEnum::FRONT, true);
    if (VirtualManger::IsContinue_fuwen()) {
      DoStart();
      VirtualManger::IsContinue_fuwen(false);
    }
  }
  void Register() override { Listen(MainPlayer(), prop::RuneSchedule, {this, &FuwentaPanel::ShowTower}); }
  void OnCloseEvent() override {  // between two floors, closing the panel also leaves the tower
    const Ref<NetObject> scene = NetObjectManager::Scene();  // none during a reconnect
    if (!goesOn_ && chosen_ && scene && scene->Get(prop::EventID) + 1 == chosen_->ID) Send(LeaveInstance{});
    UIBase::OnCloseEvent();
  }

  void ShowTower() {
    auto towers = ConfigManager::Get<RuneTowerCfgLoader>();
    const int cleared = MainPlayer()->Get(prop::RuneSchedule);
    const int above = towers->NextAfter(cleared);
    allCleared_ = above == 0;
    next_ = allCleared_ ? cleared : above;
    chosen_ = nullptr;
    SetGrey(ui.Start, allCleared_);
    auto first = towers->GetConfig(next_);
    if (!first) return ui.scrollView->Resume(0);
    floors_ = towers->GetTowerDataByTower(first->TaType);
    Choose(first);
    ui.scrollView->Resume(int(floors_.size()) + 2, EntryOf(first));
    StopRoutine("center");
    if (node->IsActive()) StartRoutine(Center(), "center");
  }
  Routine Center() {
    co_await Seconds(0.2f);  // until the list has cells
    if (Ref<Node> cell = ui.scrollView->GetRect(EntryOf(chosen_))) center_->CenterOn(cell);
  }

  // ---- the floors from the top down, with the roof above and the ground below

  int EntryOf(Row<RuneTowerCfg> floor) const { return int(floors_.end() - std::ranges::find(floors_, floor)); }
  Row<RuneTowerCfg> FloorAtEntry(int entry) const {
    return entry < 1 || entry > int(floors_.size()) ? nullptr : floors_[floors_.size() - size_t(entry)];
  }
  Row<RuneTowerCfg> FloorAt(const Ref<Node>& cell) const { return FloorAtEntry(ui.scrollView->GetIndex(cell)); }
  bool IsReached(Row<RuneTowerCfg> floor) const { return floor && floor->ID <= next_; }
  static std::string NameOf(const RuneTowerCfg& floor) {
    return floor.FloorNum == RuneTowerCfg::Top
        ? GameItemUtil::GetLanguage("FuwentaPanel_13")
        : GameItemUtil::GetLanguageThenFormat("FuwentaPanel_12", {floor.FloorNum});
  }
  void ShowFloor(Ref<LoopViewPoolCell> cell, int entry) {
    cell->Reset();
    const auto floor = FloorAtEntry(entry);
    const auto storey = cell->GetChild(floor ? Floor : entry == 0 ? Roof : Ground);
    if (!storey) return;
    if (const auto wish = storey->node->Get<LayoutElement>())  // roof, ground and floors have different heights
      cell->node->GetOrAdd<LayoutElement>()->preferred = wish->preferred.Get();
    if (!floor) return;
    auto& its = storey.As<FuwentashenCell>()->ui;
    SetText(its.floorText, NameOf(*floor));
    SetActive(its.lockTans, !IsReached(floor));
    SetSelected(Ref<Node>(storey->node), floor == chosen_);
  }
  void ShowWhichIsChosen() {
    for (int entry = ui.scrollView->itemTypeStart; entry < ui.scrollView->itemTypeEnd; ++entry)
      if (const auto cell = ui.scrollView->GetLoopCell(entry); cell && !cell->childcells.empty() && FloorAtEntry(entry))
        SetSelected(Ref<Node>(cell->childcells[0]->node), FloorAtEntry(entry) == chosen_);
  }
  void DoSelected(int, Ref<Node> button) {
    const auto floor = FloorAt(button);
    if (!IsReached(floor)) return;
    center_->CenterOn(ui.scrollView->GetRect(EntryOf(floor)));
    Choose(floor);
  }

  void Choose(Row<RuneTowerCfg> floor) {
    if (std::exchange(chosen_, floor) == floor) return;
    ShowWhichIsChosen();
    const Ref<RuleCfg> event = FindRule(floor->ID);
    SetText(ui.title,
        floor->FloorNum == RuneTowerCfg::Top
            ? GetLanguageText("FuwentaPanel_15")
            : GameItemUtil::GetLanguageThenFormat("FuwentaPanel_14", {floor->FloorNum}));
    SetText(ui.towerName, event ? GetLanguageText(event->GetProp("Text")) : "");
    SetText(ui.Text1, GetLanguageText(floor->Text1));
    SetText(ui.Text2, GetLanguageText(floor->Text2));
    SetActive(ui.m_dropTrans, !floor->itemShow.empty());
    SetActive(ui.lockaward, floor->itemShow.empty());
    for (size_t i = 0; auto& slot : ShowChildren(ui.m_dropTrans->node, int(floor->itemShow.size())))
      FillSlot({slot, "icon", "bg", "from"}, floor->itemShow[i++]);
    const auto found = ConfigManager::Get<DropShowLoader>()->GetDrops(floor->ID);
    SetActive(ui.dropView, !found.empty());
    drops_.Open({found.begin(), found.end()});
    SetActive(ui.finish, floor->ID < next_);
    SetActive(ui.Start, floor->ID == next_);
    SetActive(ui.cantStart, floor->ID != next_);
  }
  void DoExit() { OnCloseEvent(); }
  void DoShowRuneClick(int, Ref<Node> pressed) {  // `pressed` is a slot, or inside one
    const auto place = size_t(PlaceInRow(ui.m_dropTrans, pressed));
    if (chosen_ && place < chosen_->itemShow.size()) TipsUtil::ShowRuneIDTips(chosen_->itemShow[place]);
  }
  void DoStart() {
    if (!chosen_ || allCleared_) return;
    goesOn_ = true;
    Send(JoinEvent{.event = chosen_->ID});
  }
};
REGISTER(FuwentaPanel);
