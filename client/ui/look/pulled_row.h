#pragma once
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/pointer.h"

// On a row of things that code makes as long as it likes: it leaves its neighbours the room that they need. Where not
// all things fit, they stand closer; if that isn't enough, a finger pulls the others into view, and the last one in
// sight is cut, which tells that more follow.
class PulledRow : public LayoutPart, public PointerReceiver {
 public:
  static void AddTo(const Ref<Node>& row);  // unless it has one, or is no row

  LayoutSize Wanted(int axis) override;
  int Priority() const override { return 1; }  // before the row itself
  void PlaceChildren(int axis) override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnDisable() override;

 private:
  void Show(float pulled);

  struct Place {
    Ref<Rect> rect;
    float left;  // as long as nobody has pulled
  };
  std::vector<Place> places_;
  float hidden_ = 0, pulled_ = 0;  // canvas units: what has no room, and how much of it has come into view
  float start_ = 0;                // where the finger was when nothing was pulled
};
