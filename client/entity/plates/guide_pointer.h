#pragma once
#include "entity/base/base_entity.h"
#include "platform/scene/rect.h"

// Leads the player from one person to the next: an arrow beside the middle of the screen points at them.
// It rests until somebody gives it people.
class GuidePointer {
 public:
  std::optional<std::vector<int>> people;  // their config ids, in order
  Ref<Rect> arrow, center;
  float distance = 50;  // of the arrow from the middle, in canvas units

  void Step();
  void Next();  // done with the one that it points at

 private:
  void FindNext();
  void Finish();
  void Point();
  size_t index_ = 0;
  Ref<BaseEntity> current_;
};
