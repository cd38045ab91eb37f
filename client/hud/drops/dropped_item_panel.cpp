#include "hud/drops/dropped_item_panel.h"

#include "hud/drops/drop_item_manager.h"
#include "platform/draw/camera.h"
#include "platform/widgets/canvas.h"
#include "records/things.h"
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

// What lies close together has its names one above the other. Something of the main screen that is read there, such as
// the small map, covers them; names over heads give way to them.
void DroppedItemPanel::OnLateUpdate() {
  constexpr float line = 42;
  Ref<Camera> world = Camera::Main();
  if (!world) return;
  std::vector<Box2> taken;
  const std::vector<Box2> read = KeepsClear::TakenBeside(node);
  for (auto& [key, label] : labels_) {
    const Vec3 seen = world->WorldToScreen(label.place + Vec3(0, 0.6f, 0));
    auto at = seen.z > 0 ? ScreenToLocal(*ui.content->node, Vec2(seen), *PanelManager::uiCamera()) : std::nullopt;
    bool isShown = at.has_value();
    if (isShown) {
      const float width = label.cell->ui.labelText->PreferredWidth();
      Box2 area{at->x - width / 2, at->y - line / 2, width, line};
      for (size_t i = 0; i < taken.size();) {
        if (Overlap(taken[i], area)) {
          area.y = taken[i].Top();
          i = 0;
        } else {
          ++i;
        }
      }
      taken.push_back(area);
      const Box2 there = WorldAreaOf(*ui.content->node, area);
      isShown = std::ranges::none_of(read, [&](const Box2& other) { return Overlap(there, other); });
      label.cell->node->GetRect()->SetSize({width, line});  // others give way to the words alone
      label.cell->node->GetRect()->SetAnchoredPosition({at->x, area.y + line / 2});
    }
    label.cell->node->SetActive(isShown);
  }
}

// The scene lists the drops, too; one that leaves the list is gone.
void DroppedItemPanel::Register() {
  Listen<LyingKeys>(NetObjectManager::Scene(), {this, &DroppedItemPanel::OnDropsChanged});
}
void DroppedItemPanel::OnDropsChanged(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant& before) {
  if (change == NetObjectRecordChangeTypes::RemoveRow) DropItemManager::DestroyItem(LyingKeys::Removed(before).drop);
}
