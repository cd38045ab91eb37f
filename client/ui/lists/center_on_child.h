#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/lists/plain_lists.h"

using OnChildCenterHandler = Callback<void(Ref<Node> child)>;

// Beside a list: after a drag, the cell that is nearest to its middle comes to stand there; with `pages`, the next one
// that way, however short the drag was.
class UICenterOnChild : public Component {
 public:
  FIELD(Ref<LoopScrollView>, mScrollView);
  FIELD(Vec3, offset, 0, 0, 0);
  FIELD(bool, pages);
  OnChildCenterHandler onChildCenterFinished;
  std::function<bool(const Ref<Node>& closest, Vec2 delta)> canDrag;      // says no to a step of a drag
  std::function<bool(const Ref<Node>& closest)> customRecenter;  // true: it has centred something itself

  void CenterOn(Ref<Node> target);  // at once
  void Recenter();                         // glides there

 protected:
  void OnCreate() override;
  void OnDisable() override { turning_ = nullptr; }  // in the middle of a drag

 private:
  Routine Glide(Ref<Node> cell);
  Vec2 WayTo(const Node& target) const;  // from the middle of the list, in the content's space
  Ref<Node> Closest() const;
  Ref<Node> Turned(const Ref<Node>& closest) const;
  Ref<Node> centered_, gliding_, turning_;  // the last: the one that a drag began at
  Vec2 dragged_{0};
};

// A column of ten children, 120 apart, that turns like a reel.
class CenterOnChild : public Component {
 public:
  FIELD(Ref<Rect>, ScrollView);  // without it nothing moves
  FIELD(Movement, movement);  // it turns upwards in any case
  Ref<Node> centeredObject() const { return nullptr; }  // lasting: it centres nothing
  void Recenter() {}  // lasting
  OnChildCenterHandler onChildCenterFinished;  // told the child that has become the first
  void CenterOn(const Ref<Node>& target, float speed);  // one step upwards; without a target none

 private:
  float distance_ = 0;  // since the last child went to the foot
};
