#pragma once
#include "base/curve_list.h"
#include "platform/text/text.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"

// On a row within a row of an ItemPool: its kind.
class ItemPoolChild : public Component {
 public:
  FIELD(int, index);
};

// Rows that are no cells of a list: copies of `temp`, and those that are not in use. A row may hold another one
// of several kinds; it gives that one back when it goes, and before it is used again.
class ItemPool : public Component {
 public:
  FIELD(int, maxCount, 50);
  FIELD(Ref<Node>, temp);
  FIELD(Refs<Node>, childTemps);  // by kind
  Ref<Node> FetchItem();  // none without a pattern
  void PutItem(const Ref<Node>& row);
  Ref<Node> FetchChild(const Ref<Node>& parent, int index);  // at its upper left corner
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

// The content of a plain scroll area: one child under the other, or one beside the other.
class ScrollViewContent : public Component {
 public:
  FIELD(Movement, movement, Movement::Vertical);
  FIELD(float, spacing);
  FIELD(float, maxContent_y, 1e6f);  // the most height of a column
  FIELD(bool, scaletoFit);           // the scroll area grows with the content, and with it
  FIELD(Ref<Rect>, ScaleTransform);  // a frame around it
  void SortChild();                  // after the children have changed; hidden ones take no room

 protected:
  void OnFirstFrame() override { SortChild(); }

 private:
  void Begin();
  Ref<Rect> scroll_, viewport_;
  Vec2 originalSize_{0}, originalScrollSize_{0};  // of the scroll area, and of the frame
};

struct SPCellManifest {
  WIDGET(Text, label);
};

// A floating label: flies along a path, fades, and goes back to its pool.
class SPCell : public LoopViewPoolCell {
 public:
  FIELD(std::vector<Curve>, m_ExpAni);  // how it flies, and how it fades
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(Ref<LoopViewPool>, m_pool);
  const SPCellManifest& cellmanifest() const { return m_manifest; }
  // Begins anew when it runs already.
  void Execute(const Variant& value, const std::vector<Vec2>& positions, const std::vector<float>& alphas);

  void Init() override;
  void Reset() override;

 private:
  void OnTweenComplete() {
    if (m_pool) m_pool->PutItem(node);
  }
  SPCellManifest m_manifest;
};
class XPCell : public SPCell {};       // the same, as layouts of the points of a fight call it,
class ExpItemCell : public SPCell {};  // and of experience
