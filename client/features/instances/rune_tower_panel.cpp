#include "entity/performances/virtual_manger.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/drops.h"
#include "tables/rules.h"
#include "tables/rune_tower.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/drop_cell.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/center_on_child.h"
#include "ui/panel.h"

struct FuwentaCellManifest {
  WIDGET(Rect, storey);
  WIDGET(Text, floorText);
  WIDGET(Rect, lockTans);
  WIDGET(Rect, chosen);
  WIDGET(Rect, roof);    // above the highest floor
  WIDGET(Rect, ground);  // below the first
};
class FuwentaCell : public CellOf<FuwentaCellManifest> {};
REGISTER(FuwentaCell);

struct FuwentaPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollView, FuwentaCell);
  WIDGET(Text, title, "drop/bg/title");
  WIDGET(Text, towerName, "drop/ta_name");
  WIDGET(Text, Text1, "drop/bg/Text1");
  WIDGET(Text, Text2, "drop/bg/Text2");
  WIDGET(Rect, m_dropTrans);  // runes that may be found there
  WIDGET(Rect, lockaward);    // instead of them
  WIDGET(Rect, dropView);
  WIDGET(Rect, finish, "drop/seal/finish");  // of a cleared floor
  WIDGET(TriggerListener, Start);
  WIDGET(Rect, cantStart);  // instead of it
  WIDGET(Rect, m_uiEffect);
};

// The rune tower that the player climbs: its floors from the top down, one of which stands in the middle and is
// chosen. Floors above the next one can be looked at, but not chosen.
class FuwentaPanel : public UIBase {
  HANDLER(DoStart);
  HANDLER(DoSelected);
  HANDLER(DoExit);
  HANDLER(DoShowRuneClick);
  FuwentaPanelManifest ui;
  Ref<UICenterOnChild> center;
  RuneTowerCfgLoader::Floors floors;
  Row<RuneTowerCfg> chosen;
  int next = 0;             // the floor to challenge
  bool allCleared = false;  // that is the last one, and he has been there

  void Init() override {
    ReadManifest(ui);
    ui.scrollView->SetHandler({this, &FuwentaPanel::ShowFloor});
    center = ui.scrollView->node->GetOrAdd<UICenterOnChild>();
    center->canDrag = [this](const Ref<Node>& closest, Vec2 delta) {
      auto floor = FloorAt(closest);
      return delta.y > 0 || (floor && floor->ID < next);
    };
    center->customRecenter = [this](const Ref<Node>& closest) {
      if (IsReached(FloorAt(closest))) return false;
      if (Ref<Node> back = ui.scrollView->GetRect(EntryOf(chosen))) center->CenterOn(back);
      return true;
    };
    center->onChildCenterFinished = {this, [this](Ref<Node> cell) {
      if (auto floor = FloorAt(cell); IsReached(floor)) Choose(floor);
    }};
  }
  void OnStart() override {
    constexpr int opening = 8000029;
    ShowTower();
    PlayUIEffect(opening, ui.m_uiEffect, SortTypeEnum::FRONT, true);
    if (VirtualManger::IsContinue_fuwen()) {
      DoStart();
      VirtualManger::IsContinue_fuwen(false);
    }
  }
  void Register() override { Listen(MainPlayer(), prop::RuneSchedule, {this, &FuwentaPanel::ShowTower}); }
  void OnCloseEvent() override {  // between two floors this is the way out
    const Ref<NetObject> scene = NetObjectManager::Scene();  // none while the connection is lost
    if (chosen && scene && scene->Get(prop::EventID) + 1 == chosen->ID) Send(LeaveInstance{});
    UIBase::OnCloseEvent();
  }

  void ShowTower() {
    auto towers = ConfigManager::Get<RuneTowerCfgLoader>();
    const int cleared = MainPlayer()->Get(prop::RuneSchedule);
    const int above = towers->NextAfter(cleared);
    allCleared = above == 0;
    next = allCleared ? cleared : above;
    chosen = nullptr;
    SetGrey(ui.Start, allCleared);
    auto first = towers->GetConfig(next);
    if (!first) return ui.scrollView->Resume(0);
    floors = towers->GetTowerDataByTower(first->TaType);
    Choose(first);
    constexpr int before = 2;
    ui.scrollView->Resume(int(floors.size()) + 2, std::max(0, EntryOf(first) - before));
    StopRoutine("center");
    if (node->IsActive()) StartRoutine(Center(), "center");
  }
  Routine Center() {
    co_await Seconds(0.2f);  // until there are cells
    if (Ref<Node> cell = ui.scrollView->GetRect(EntryOf(chosen))) center->CenterOn(cell);
  }

  // ---- the floors, from the top down, between the roof and the ground

  int EntryOf(Row<RuneTowerCfg> floor) const { return int(floors.end() - std::ranges::find(floors, floor)); }
  Row<RuneTowerCfg> FloorAtEntry(int entry) const {
    return entry < 1 || entry > int(floors.size()) ? nullptr : floors[floors.size() - size_t(entry)];
  }
  Row<RuneTowerCfg> FloorAt(const Ref<Node>& cell) const { return FloorAtEntry(ui.scrollView->GetIndex(cell)); }
  bool IsReached(Row<RuneTowerCfg> floor) const { return floor && floor->ID <= next; }
  static std::string NameOf(const RuneTowerCfg& floor) {
    return floor.FloorNum == RuneTowerCfg::Top
        ? GameItemUtil::GetLanguage("FuwentaPanel_13")
        : GameItemUtil::GetLanguageThenFormat("FuwentaPanel_12", {floor.FloorNum});
  }
  void ShowFloor(Ref<LoopViewPoolCell> cell, int entry) {
    auto& its = cell.As<FuwentaCell>()->ui;
    auto floor = FloorAtEntry(entry);
    SetActive(its.roof, entry == 0);
    SetActive(its.ground, entry > int(floors.size()));
    SetActive(its.storey, bool(floor));
    if (!floor) return;
    SetText(its.floorText, NameOf(*floor));
    SetActive(its.lockTans, !IsReached(floor));
    SetActive(its.chosen, floor == chosen);
  }
  void DoSelected(int, Ref<Node> button) {
    const auto floor = FloorAt(button);
    if (!IsReached(floor)) return;
    center->CenterOn(ui.scrollView->GetRect(EntryOf(floor)));
    Choose(floor);
  }

  void Choose(Row<RuneTowerCfg> floor) {
    if (std::exchange(chosen, floor) == floor) return;
    ui.scrollView->Refresh();
    const Ref<RuleCfg> event = FindRule(floor->ID);
    SetText(ui.title,
        floor->FloorNum == RuneTowerCfg::Top
            ? GetLanguageText("FuwentaPanel_15")
            : GameItemUtil::GetLanguageThenFormat("FuwentaPanel_14", {floor->FloorNum}));
    SetText(ui.towerName, event ? GetLanguageText(event->GetProp("Text")) : "");
    SetText(ui.Text1, GetLanguageText(floor->Text1));
    SetText(ui.Text2, GetLanguageText(floor->Text2));
    auto show = [](const Ref<Rect>& row, const std::vector<int>& things, size_t most) {
      const auto slots = SlotsOf(row->node, int(std::min(things.size(), most)));
      SetActive(row, !things.empty());
      for (size_t i = 0; i < slots.size() && i < things.size(); ++i) ShowDrop(slots[i], things[i]);
    };
    constexpr size_t runes = 4;
    show(ui.m_dropTrans, floor->itemShow, runes);
    SetActive(ui.lockaward, floor->itemShow.empty());
    show(ui.dropView, ConfigManager::Get<DropShowLoader>()->GetDrops(floor->ID), std::string::npos);
    SetActive(ui.finish, floor->ID < next);
    SetActive(ui.Start, floor->ID == next);
    SetActive(ui.cantStart, floor->ID != next);
  }
  void DoExit() { OnCloseEvent(); }
  void DoShowRuneClick(int, Ref<Node> pressed) {  // a slot, or something in it
    for (int i = 0; chosen && i < std::min(ui.m_dropTrans->node->ChildCount(), int(chosen->itemShow.size())); ++i)
      if (const Ref<Node>& slot = ui.m_dropTrans->node->Child(i); slot == pressed || slot == pressed->Parent())
        TipsUtil::ShowRuneIDTips(chosen->itemShow[size_t(i)]);
  }
  void DoStart() {
    if (chosen && !allCleared) Send(JoinEvent{.event = chosen->ID});
  }
};
REGISTER(FuwentaPanel);
