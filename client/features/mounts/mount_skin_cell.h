#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// A row of the list of mounts' looks. Its three buttons never show together.
struct MountSkinCellManifest {
  WIDGET(Text, m_name);
  WIDGET(Text, m_describe);  // or how long the player still has it
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Rect, m_lock);
  WIDGET(TriggerListener, activeBtn);
  WIDGET(TriggerListener, huanBtn);        // rides it
  WIDGET(TriggerListener, huanCancelBtn);  // no longer
};
class MountSkinCell : public LoopViewPoolCell {
 public:
  Ref<TriggerListener> selectBtn;  // the row itself
  const MountSkinCellManifest& cellmanifest() const { return ui_; }

 private:
  void Init() override {
    ReadManifest(ui_);
    selectBtn = node->Get<TriggerListener>();
  }
  MountSkinCellManifest ui_;
};
