#pragma once
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/pointer.h"

// On a row, column or grid whose number of items may vary: leaves enough room for its neighbours. If the items don't
// fit, the gaps between them shrink. If that isn't enough, the player can scroll, and the last visible item is cut off,
// which shows that there are more. A grid keeps its gaps.
class PulledRow : public LayoutPart, public PointerReceiver {
 public:
  static void AddTo(const Ref<Node>& row);  // does nothing if `row` already has one, or has no layout
  bool IsPulled() const { return hidden_ > 0; }  // true if the player can scroll it

  LayoutSize Wanted(int axis) override;
  int Priority() const override { return 1; }  // overrides the row's own layout
  void PlaceChildren(int axis) override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnDisable() override;

 private:
  int Along() const;  // the axis that it scrolls along
  void Show(float pulled);

  struct Place {
    Ref<Rect> rect;
    float from;  // the distance from the left or upper edge before scrolling
  };
  std::vector<Place> places_;
  float hidden_ = 0, pulled_ = 0;  // in canvas units: how much doesn't fit, and how far the row is scrolled
  float start_ = 0;  // the finger's position, minus the scrolling at that time
};
