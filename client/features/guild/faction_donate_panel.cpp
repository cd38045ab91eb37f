/*
 * Builds a list of the bag's pieces that may be given, lets taps toggle a selection, and sends
 * that selection as one DonatePieces request. OnStart reads the bag view and fixes the number of
 * rows; until the next start EquipNetObjectS_ keeps its size, so a row's index in the list is also
 * its index in the vector. Sending changes nothing here: a piece disappears when the bag view
 * reports a change for it and Leave empties its row.
 */
#include "services/guild.h"
#include "tables/equipment.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FactionDonateCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, rankText);
};
class FactionDonateCell : public CellOf<FactionDonateCellManifest> {};
REGISTER(FactionDonateCell);

struct FactionDonatePanelManifest {
  WIDGET(LoopVerticalScrollView, list, FactionDonateCell);
  WIDGET(TriggerListener, allDonate);
  WIDGET(TriggerListener, cancel);
};

// Lets the player give equipment from the bag to the guild's warehouse.
class FactionDonatePanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickDonate);
  HANDLER(OnClickAllDonate);
  HANDLER(OnClickCancelDonate);
  HANDLER(OnClickClose);

  FactionDonatePanelManifest ui;
  Ref<NetView> netView_;
  // An entry for each slot of the bag; none if its item can't be given.
  std::vector<Ref<NetObject>> EquipNetObjectS_;
  std::vector<Ref<NetObject>> donateNetObjectPosList_;  // the selected pieces, in the order of the taps

  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, &FactionDonatePanel::ShowPiece});
  }
  void OnStart() override {
    netView_ = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    SetActive(ui.allDonate, false);
    SetActive(ui.cancel, false);
    donateNetObjectPosList_.clear();
    EquipNetObjectS_.clear();
    const int capacity = netView_ ? netView_->Capacity() : 0;
    // Slots are counted from 1, and an entry is pushed even for an unusable slot, so the vector
    // ends up with exactly the number of rows given to Resume.
    for (int slot = 1; slot <= capacity; ++slot) {
      const Ref<NetObject> thing = netView_->GetViewObject(slot);
      auto row = thing ? FindPiece(thing->ConfigID()) : nullptr;
      // A thing without a row in the table, or whose row has a Gral below 1, becomes an empty
      // entry.
      EquipNetObjectS_.push_back(row && row->Gral >= 1 ? thing : nullptr);
    }
    // The key is false for a piece and false sorts first, so the pieces move to the front in slot
    // order: A, none, B becomes A, B, none.
    std::ranges::stable_sort(EquipNetObjectS_, {}, [](const Ref<NetObject>& thing) { return !thing; });
    ui.list->Resume(capacity);
  }
  void Register() override {
    Listen(NetObjectManager::GetView(VIEW_ID_EQUIP_BAG),
        {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject> thing) { Leave(thing); }});
  }
  void Leave(const Ref<NetObject>& thing) {
    const auto listed = std::ranges::find(EquipNetObjectS_, thing);
    // An empty thing would match the first empty entry, so it must be rejected even when the
    // search succeeds.
    if (!thing || listed == EquipNetObjectS_.end()) return;
    *listed = nullptr;
    // The entry was emptied and not erased, so the rows behind it keep their indexes. The
    // selection has to drop the piece as well, or OnClickDonate would still send it.
    std::erase(donateNetObjectPosList_, thing);
    ui.list->Change(int(listed - EquipNetObjectS_.begin()));
  }

  void ShowPiece(Ref<LoopViewPoolCell> view, int index) {
    auto& its = view.As<FactionDonateCell>()->ui;
    const Ref<NetObject> thing = EquipNetObjectS_.at(size_t(index));
    FillSlot({its.icon, its.bg, its.frame, {}, its.rankText, its.star}, thing);
    if (!thing) SetPhoto(its.icon, "General_002");
    SetSelected(Ref<Node>(view->node), thing && std::ranges::count(donateNetObjectPosList_, thing) > 0);
  }
  void OnClickEquip(int, Ref<Node> button) {
    const int index = ui.list->GetIndex(button);
    // A negative index turns into a huge size_t, so this one comparison rejects both ends of the
    // range.
    const Ref<NetObject> thing = size_t(index) < EquipNetObjectS_.size() ? EquipNetObjectS_[size_t(index)] : nullptr;
    if (!thing) return;
    // The erase returns how many entries it removed; 0 means the piece was not selected before, so
    // this tap selects it.
    if (std::erase(donateNetObjectPosList_, thing) == 0) donateNetObjectPosList_.push_back(thing);
    ui.list->Change(index);
  }
  void OnClickDonate() {
    if (donateNetObjectPosList_.empty()) return;
    DonatePieces gift;
    gift.pieces.assign(donateNetObjectPosList_.begin(), donateNetObjectPosList_.end());
    Send(gift);
  }
  void OnClickAllDonate() { donateNetObjectPosList_.clear(); }
  void OnClickCancelDonate() { donateNetObjectPosList_.clear(); }
  void OnClickClose() { Close(); }
};
REGISTER(FactionDonatePanel);
