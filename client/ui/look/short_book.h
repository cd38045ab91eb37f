#pragma once  // To have a book that is only as high as what is in it: "book short" in the sheet, its lists with a height
#include "platform/scene/rect.h"

// On the place for what stands on the page of a book. While that is shown it never becomes lower again, so that no
// button moves away from a finger.
class ShortBook : public Component {
 public:
  FIELD(float, width, 1240.0f);  // at most; as a page of another book it has the size of that one

 protected:
  void OnEnable() override;
  void OnLateUpdate() override { Fit(); }

 private:
  void Fit();
  float height_ = 0;
  double until_ = 0;  // it is just opening, and still shows what was there the last time
};
