#pragma once  // To have a list that is only as high as its rows: height=420 in the sheet, which is then the maximum
#include "platform/widgets/layout.h"

// On a list, or anything that scrolls, with a height in its sheet. That height is the maximum; with few rows the list
// is lower. While it is shown it never shrinks, so that no button below it moves away from the player's finger.
class RowsHeight : public LayoutPart {
 public:
  LayoutSize Wanted(int axis) override;
  int Priority() const override { return 2; }  // overrides the height in the sheet

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  float Most() const;    // below 0: the sheet sets no height for it
  float Needed() const;
  float height_ = 0;
  double until_ = 0;     // until then the list is opening, and may still show old rows
};
