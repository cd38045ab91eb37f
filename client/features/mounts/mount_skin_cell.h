#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// A row in the list of looks for mounts. It shows at most one of its three buttons.
struct MountSkinCellManifest {
  WIDGET(Text, m_name);
  WIDGET(Text, m_describe);  // a description, or the time left
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Rect, m_lock);
  WIDGET(TriggerListener, activeBtn);
  WIDGET(TriggerListener, huanBtn);        // uses the look
  WIDGET(TriggerListener, huanCancelBtn);  // stops using the look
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
