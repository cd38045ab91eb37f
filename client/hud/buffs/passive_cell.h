#pragma once
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

// A passive skill or a buff in a list: its icon, name and effects, and the time left, if it ends.

struct PassiveCellManifest {
  WIDGET(Text, nameText);
  WIDGET(SImage, skillIcon);
  WIDGET(Text, des);
};

class PassiveCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Text>, time);
  PassiveCellManifest manifest;

  void Init() override { ReadManifest(manifest); }
  void Reset() override {
    SetActive(time, false);
    LoopViewPoolCell::Reset();
  }
  void SetTime(const std::string& text) {
    SetActive(time, true);
    SetText(time, text);
  }
};
