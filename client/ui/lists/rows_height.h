#pragma once  // To have a list that is no higher than its rows: height=420 in the sheet, which is then the most
#include "platform/widgets/layout.h"

// On a list, or anything that scrolls, whose height the sheet says: that is the most it takes, and with a few rows it
// is as high as those. While it is shown it never becomes lower again, so that no button below it moves away from a
// finger.
class RowsHeight : public LayoutPart {
 public:
  LayoutSize Wanted(int axis) override;
  int Priority() const override { return 2; }  // it goes before what the sheet says

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  float Most() const;    // below 0: its height is not its own
  float Needed() const;
  float height_ = 0;
  double until_ = 0;     // it is just opening, and still shows what was there the last time
};
