#pragma once
#include <map>

#include "base/math.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"

// The names of the drops on the ground, each above its drop. The DropItemManager adds and removes them.

struct DroppedItemCellManifest {
  WIDGET(Text, labelText);
};
class DroppedItemCell : public LoopViewPoolCell {
 public:
  DroppedItemCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.labelText, "");
  }
};

struct DroppedItemPanelManifest {
  WIDGET(LoopViewPool, itemPool, DroppedItemCell, "itemPool");
};

class DroppedItemPanel : public UIBase {
 public:
  void AddLabel(int64_t key, Vec3 place, const std::string& text);
  void RemoveLabel(int64_t key);
  void ClearLabels();

 private:
  struct Label {
    Vec3 place;
    Ref<DroppedItemCell> cell;
  };
  DroppedItemPanelManifest ui;
  std::map<int64_t, Label> labels_;  // by the drop's `key`

  void Init() override { ReadManifest(ui); }
  void Register() override;
  void OnLateUpdate() override;
  void OnDropsChanged(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant& before);
};
