#pragma once
#include "base/curve_list.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// A thing that the player has come by: it flies along a way, fades, and goes back to its pool by itself.

struct PickItemCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);  // a child for each
  WIDGET(Text, rankText);
};

class PickItemCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(std::vector<Curve>, m_itemAni);  // of its way, and of its fading
  FIELD(Ref<LoopViewPool>, m_pool);      // none: the one that it came from

  void Init() override;
  void Reset() override;
  void Execute(const std::string& sprite, int color, int stars, const std::vector<Vec2>& positions,
      const std::vector<float>& alphas, int rank);
  void SetStar(int count);

 private:
  void OnTweenComplete();
  PickItemCellManifest ui;
};
