/*
 * Shows a piece of equipment next to the first item that salvaging it gives, and sends the salvage
 * request when the player agrees. OnStart takes the piece from the opening data and fills both
 * cards; Resolve later reads the same piece from currentEquipment_, which OnClose clears.
 */
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "ui/items/quality.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

struct ItemResolvePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_Resolve);
  WIDGET(Rect, m_equip);  // contains cards, see ShowCard
  WIDGET(Rect, m_resolve_item);
  WIDGET(Text, m_resolve_amount);
};

// Asks whether to salvage a piece of equipment, which is the argument.
class ItemResolvePanel : public UIBase {
  ItemResolvePanelManifest ui;
  Ref<NetObject> currentEquipment_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_Resolve, {this, &ItemResolvePanel::Resolve});
  }
  static void ShowCard(const Ref<Rect>& card, int thing) {
    FillSlot({card->node, "equip_icon", "equip_bg", "equip_frame", {}, "JieNum", "star"}, thing);
    SetText({card->node, "equip_name"}, GameItemUtil::GetItemName(thing));
  }
  void OnStart() override {
    currentEquipment_ = Given<BreakDown>().piece;
    // A missing piece and a piece without a table row both end as a null row, so the single test
    // below covers the two cases.
    auto row = currentEquipment_ ? FindPiece(currentEquipment_->ConfigID()) : nullptr;
    if (!row) return;
    ShowCard(ui.m_equip, row->ID);
    if (row->DecomposeItems.empty()) return;
    const CompoundItem& part = row->DecomposeItems.front();
    if (GameItemUtil::GetItemMainCfg(part.id)) ShowCard(ui.m_resolve_item, part.id);
    SetText(ui.m_resolve_amount, part.count);
  }
  void OnClose() override { currentEquipment_ = nullptr; }

  void Resolve() {
    // Keeps its own reference, because OnClose sets currentEquipment_ to null. Reading the field
    // after Close could find nothing to send.
    const Ref<NetObject> piece = currentEquipment_;
    Close();
    if (piece) Send(SalvagePiece{.piece = piece});
  }
};
REGISTER(ItemResolvePanel);
