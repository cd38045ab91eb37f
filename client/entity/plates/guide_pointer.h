#pragma once
#include "entity/base/base_entity.h"
#include "platform/scene/rect.h"

// Leads the player from one NPC to the next: an arrow near the middle of the screen points at them. Hidden until
// `people` is set.
class GuidePointer {
 public:
  std::optional<std::vector<int>> people;  // the config IDs of the NPCs, in order
  Ref<Rect> arrow, center;
  float distance = 50;  // from the middle to the arrow, in canvas units

  void Step();
  void Next();  // the player is done with this one

 private:
  void FindNext();
  void Finish();
  void Point();
  size_t index_ = 0;
  Ref<BaseEntity> current_;
};
