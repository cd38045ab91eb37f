#include "net/network_manager.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "ui/items/item_slot.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

struct ItemResolvePanelManifest {
  WIDGET(TriggerListener, m_Resolve);
  WIDGET(Rect, m_equip);
  WIDGET(Text, equip_name);
  WIDGET(Rect, m_resolve_item);
  WIDGET(Text, resolve_name);
};

// Asks whether a piece of equipment, the argument, is to become what it is made of.
class ItemResolvePanel : public UIBase {
  ItemResolvePanelManifest ui;
  Ref<NetObject> currentEquipment;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Resolve, {this, &ItemResolvePanel::Resolve});
  }
  void OnStart() override {
    currentEquipment = Given<BreakDown>().piece;
    auto row = currentEquipment ? FindPiece(currentEquipment->ConfigID()) : nullptr;
    if (!row) return;
    ShowItem(ui.m_equip, currentEquipment);
    SetText(ui.equip_name, GameItemUtil::GetItemName(row->ID));
    if (row->DecomposeItems.empty()) return;
    const CompoundItem& part = row->DecomposeItems.front();
    ShowItem(ui.m_resolve_item, FindLook(part.id), std::to_string(part.count));
    SetText(ui.resolve_name, GameItemUtil::GetItemName(part.id));
  }
  void OnClose() override { currentEquipment = nullptr; }

  void Resolve(int, Ref<Node>) {
    const Ref<NetObject> piece = currentEquipment;
    Close();
    if (piece) Send(SalvagePiece{.piece = piece});
  }
};
REGISTER(ItemResolvePanel);
