#pragma once
#include "platform/text/text.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"

// Rows that are no cells of a list: copies of `temp`, and those that are not in use.
class ItemPool : public Component {
 public:
  FIELD(int, maxCount, 50);
  FIELD(Ref<Node>, temp);
  Ref<Node> FetchItem();  // none without a pattern
  void PutItem(const Ref<Node>& row);

 private:
  std::deque<Ref<Node>> idle_;
};

// The content of a plain scroll area: one child under the other, or one beside the other.
class ScrollViewContent : public Component {
 public:
  enum class Movement { Horizontal, Vertical };
  FIELD(int, movement, int(Movement::Vertical));
  FIELD(float, spacing);
  FIELD(float, maxContent_y, 1e6f);  // the most height of a column
  FIELD(bool, scaletoFit);           // the scroll area grows with the content, and with it
  FIELD(Ref<Rect>, ScaleTransform);  // a frame around it
  void SortChild();  // after the children have changed; hidden ones take no room

 protected:
  void OnFirstFrame() override;

 private:
  Ref<Rect> scroll_;
  Vec2 scrollSize_{0}, frameSize_{0};  // as the sheet has them
};

struct SPCellManifest {
  WIDGET(Text, label);
};

// A floating label: flies along a path, fades, and goes back to its pool.
class SPCell : public LoopViewPoolCell {
 public:
  FIELD(Curve, positionCurve, Curve::EaseOut());
  FIELD(Curve, alphaCurve, Curve::Linear());
  FIELD(Ref<SimpleTween>, m_tween);
  SPCellManifest manifest;
  void Execute(const Variant& value, const std::vector<Vec2>& positions, const std::vector<float>& alphas);

  void Init() override;
  void Reset() override;

 private:
  void OnTweenComplete() { if (pool) pool->PutItem(node); }
};
