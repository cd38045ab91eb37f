#include "hud/drops/dropped_item_panel.h"

#include "hud/drops/drop_item_manager.h"
#include "platform/draw/camera.h"
#include "platform/widgets/canvas.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(DroppedItemCell);
REGISTER(DroppedItemPanel);

void DroppedItemPanel::AddLabel(int64_t key, Vec3 place, const std::string& text) {
  if (labels_.contains(key)) return LogWarning("Duplicated key in DroppedItemPanel");
  Ref<DroppedItemCell> cell = ui.itemPool->FetchItem<DroppedItemCell>();
  if (!cell) return;
  SetText(cell->ui.labelText, text);
  cell->node->SetParent(ui.content->node, Node::Keep::Local);
  labels_[key] = {place, cell};
}
void DroppedItemPanel::RemoveLabel(int64_t key) {
  auto label = labels_.extract(key);
  if (label && label.mapped().cell) ui.itemPool->PutItem(label.mapped().cell->node);
}
void DroppedItemPanel::ClearLabels() {
  while (!labels_.empty()) RemoveLabel(labels_.begin()->first);
}

// By something of the main screen that is read there, such as the small map.
bool DroppedItemPanel::IsCovered(const Label& label, Vec2 at) const {
  const Vec2 size(label.cell->ui.labelText->PreferredWidth(), label.cell->node->GetRect()->Height());
  return KeepsClear::Meets(WorldAreaOf(*ui.content->node, {at.x - size.x / 2, at.y - size.y / 2, size.x, size.y}));
}

void DroppedItemPanel::OnLateUpdate() {
  Ref<Camera> world = Camera::Main();
  if (!world) return;
  for (auto& [key, label] : labels_) {
    const Vec3 seen = world->WorldToScreen(label.place + Vec3(0, 0.6f, 0));
    auto at = seen.z > 0 ? ScreenToLocal(*ui.content->node, Vec2(seen), *PanelManager::uiCamera()) : std::nullopt;
    label.cell->node->SetActive(at && !IsCovered(label, *at));
    if (at) label.cell->node->GetRect()->SetAnchoredPosition(*at);
  }
}

// The scene lists the drops, too; one that leaves the list is gone.
void DroppedItemPanel::Register() {
  Listen(NetObjectManager::Scene(), "npc_drop_rec", {this, &DroppedItemPanel::OnDropsChanged});
}
void DroppedItemPanel::OnDropsChanged(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant& before) {
  if (change != NetObjectRecordChangeTypes::RemoveRow) return;
  auto row = before.GetNull().As<Box<RecordRow>>();
  if (row && !row->value.empty()) DropItemManager::DestroyItem(row->value[0].GetInt64());
}
