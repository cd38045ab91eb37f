/*
 * Each label pairs a fixed world position with a text cell borrowed from itemPool. AddLabel
 * fetches the cell, OnLateUpdate projects the position to the screen again in every frame, and
 * RemoveLabel returns the cell to the pool. Rows removed from the scene's record don't touch the
 * labels here but go to DropItemManager.
 */
#include "hud/drops/dropped_item_panel.h"

#include "hud/drops/drop_item_manager.h"
#include "platform/draw/camera.h"
#include "platform/widgets/canvas.h"
#include "records/things.h"
#include "ui/panels/panel_manager.h"

REGISTER(DroppedItemCell);
REGISTER(DroppedItemPanel);

void DroppedItemPanel::AddLabel(int64_t key, Vec3 place, const std::string& text) {
  if (labels_.contains(key)) return LogWarning("Duplicated key in DroppedItemPanel");
  Ref<DroppedItemCell> cell = ui.itemPool->FetchItem<DroppedItemCell>();
  if (!cell) return;
  SetText(cell->ui.labelText, text);
  cell->node->SetParent(node, Node::Keep::Local);
  labels_[key] = {place, cell};
}
void DroppedItemPanel::RemoveLabel(int64_t key) {
  // The entry leaves the map before its cell returns to the pool, so OnLateUpdate can't move a
  // returned cell. An unknown key gives an empty handle and nothing happens.
  auto label = labels_.extract(key);
  if (label && label.mapped().cell) ui.itemPool->PutItem(label.mapped().cell->node);
}
void DroppedItemPanel::ClearLabels() {
  while (!labels_.empty()) RemoveLabel(labels_.begin()->first);
}

void DroppedItemPanel::OnLateUpdate() {
  Ref<Camera> world = Camera::Main();
  if (!world) return;
  for (auto& [key, label] : labels_) {
    const Vec3 seen = world->WorldToScreen(label.place);
    label.cell->node->SetActive(seen.z > 0);  // hidden behind the camera, or it would appear mirrored in front
    if (auto at = ScreenToLocal(*node, Vec2(seen), *PanelManager::uiCamera()))
      label.cell->node->GetRect()->SetAnchoredPosition(*at);
  }
}

// The scene's record lists the drops too. One that leaves that list is gone.
void DroppedItemPanel::Register() {
  Listen<LyingKeys>(NetObjectManager::Scene(), {this, &DroppedItemPanel::OnDropsChanged});
}
void DroppedItemPanel::OnDropsChanged(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant& before) {
  // The row is already gone, so the drop is read from its old value.
  if (change == NetObjectRecordChangeTypes::RemoveRow) DropItemManager::DestroyItem(LyingKeys::Removed(before).drop);
}
