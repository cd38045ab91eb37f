#pragma once  // To have a book that is only as high as its content: "book short" in the sheet, its lists with a height
#include "platform/scene/rect.h"

// On the node that holds the content of a book's page. While the book is shown it never shrinks, so that no button
// moves away from the player's finger.
class ShortBook : public Component {
 public:
  FIELD(float, width, 1240.0f);  // the maximum; as a page of another book it has that one's size

 protected:
  void OnEnable() override;
  void OnLateUpdate() override { Fit(); }

 private:
  void Fit();
  float height_ = 0;
  double until_ = 0;  // until then the book is opening, and may still show old content
};
