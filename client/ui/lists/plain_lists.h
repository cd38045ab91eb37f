#pragma once
#include "base/curve_list.h"
#include "platform/text/text.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"

// Marks a row inside another row of an ItemPool, and keeps its kind.
class ItemPoolChild : public Component {
 public:
  FIELD(int, index);
};

// For lists without cells: makes copies of `temp`, and keeps unused ones for later. A row may hold another row of one
// of several kinds. It returns that row to the pool before it is used again.
class ItemPool : public Component {
 public:
  FIELD(int, maxCount, 50);
  FIELD(Ref<Node>, temp);
  FIELD(Refs<Node>, childTemps);  // patterns of rows inside rows, by kind
  Ref<Node> FetchItem();  // returns none without a pattern
  void PutItem(const Ref<Node>& row);
  Ref<Node> FetchChild(const Ref<Node>& parent, int index);  // at the upper left corner of `parent`
  void PutChild(const Ref<Node>& child);

 private:
  using Idle = std::deque<Ref<Node>>;
  static Ref<Node> Take(Idle& idle);
  void Keep(Idle& idle, const Ref<Node>& row);
  void PutChildOf(const Ref<Node>& row);
  Idle idle_;
  std::map<int, Idle> idleChildren_;
};

ENUM(Movement, Horizontal = 0, Vertical = 1);

// The content of a plain scroll area. Arranges its children in a column or a row.
class ScrollViewContent : public Component {
 public:
  FIELD(Movement, movement, Movement::Vertical);
  FIELD(float, spacing);
  FIELD(float, maxContent_y, 1e6f);  // the maximum height of a column
  FIELD(bool, scaletoFit);           // the scroll area and ScaleTransform grow with the content
  FIELD(Ref<Rect>, ScaleTransform);  // a frame around the scroll area
  void SortChild();                  // to be called after the children have changed; hidden ones take no room

 protected:
  void OnFirstFrame() override { SortChild(); }

 private:
  void Begin();
  Ref<Rect> scroll_, viewport_;
  Vec2 originalSize_{0}, originalScrollSize_{0};  // sizes of the scroll area and of the frame
};

struct SPCellManifest {
  WIDGET(Text, label);
};

// A label that rises along a curve while it fades. It then returns to its pool.
class SPCell : public LoopViewPoolCell {
 public:
  FIELD(std::vector<Curve>, m_ExpAni);  // two curves: position and opacity
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(Ref<LoopViewPool>, m_pool);
  const SPCellManifest& cellmanifest() const { return manifest_; }
  // Restarts if it is already running.
  void Execute(const Variant& value, const std::vector<Vec2>& positions, const std::vector<float>& alphas);

  void Init() override;
  void Reset() override;

 private:
  void OnTweenComplete() {
    if (m_pool) m_pool->PutItem(node);
  }
  SPCellManifest manifest_;
};
class XPCell : public SPCell {};       // an SPCell; layouts use this name for the points of a fight
class ExpItemCell : public SPCell {};  // an SPCell; layouts use this name for experience
