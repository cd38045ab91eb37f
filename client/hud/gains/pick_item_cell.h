#pragma once
#include "base/curve_list.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// An item that the player has just gained. It flies along a curve, fades, and returns to its pool by itself.

struct PickItemCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);  // a child for each star
  WIDGET(Text, rankText);
};

class PickItemCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(std::vector<Curve>, m_itemAni);  // curves of its position and opacity
  FIELD(Ref<LoopViewPool>, m_pool);      // none: returns to the pool that it came from

  void Init() override;
  void Reset() override;
  void Execute(const std::string& sprite, int color, int stars, const std::vector<Vec2>& positions,
      const std::vector<float>& alphas, int rank);
  void SetStar(int count);

 private:
  void OnTweenComplete();
  PickItemCellManifest ui;
};
