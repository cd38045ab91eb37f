#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/lists/plain_lists.h"

using OnChildCenterHandler = Callback<void(Ref<Node> child)>;

// On a list: after a drag, the cell nearest to the middle glides there. With `pages`, even a short drag turns to the
// next cell.
class UICenterOnChild : public Component {
 public:
  FIELD(Ref<LoopScrollView>, mScrollView);
  FIELD(Vec3, offset, 0, 0, 0);
  FIELD(bool, pages);
  OnChildCenterHandler onChildCenterFinished;
  std::function<bool(const Ref<Node>& closest, Vec2 delta)> canDrag;      // returning false stops the drag
  std::function<bool(const Ref<Node>& closest)> customRecenter;  // returns true if it has centred a cell itself

  void CenterOn(Ref<Node> target);  // at once
  void Recenter();                         // glides there

 protected:
  void OnCreate() override;
  void OnDisable() override { turning_ = nullptr; }  // the list may be disabled during a drag

 private:
  Routine Glide(Ref<Node> cell);
  Vec2 WayTo(const Node& target) const;  // from the middle of the list, in the content's space
  Ref<Node> Closest() const;
  Ref<Node> Turned(const Ref<Node>& closest) const;
  Ref<Node> centered_, gliding_, turning_;  // `turning_` is the cell where the drag began
  Vec2 dragged_{0};
};

// A column of ten children, 120 units apart, that turns like a reel.
class CenterOnChild : public Component {
 public:
  FIELD(Ref<Rect>, ScrollView);  // required; without it nothing moves
  FIELD(Movement, movement);  // ignored: the reel always turns upwards
  Ref<Node> centeredObject() const { return nullptr; }  // lasting: always none
  void Recenter() {}  // lasting
  OnChildCenterHandler onChildCenterFinished;  // gets the child that has become the first
  void CenterOn(const Ref<Node>& target, float speed);  // turns by one step; does nothing without a target

 private:
  float distance_ = 0;  // how far it has moved since the last child went to the bottom
};
