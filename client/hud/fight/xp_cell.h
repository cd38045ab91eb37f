#pragma once
#include "base/curve_list.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// A line that rises and fades, such as what one has gained. At its end it goes back to its pool by itself.

struct XPCellManifest {
  WIDGET(Text, label);
};

class XPCell : public LoopViewPoolCell {
 public:
  FIELD(std::vector<Curve>, m_ExpAni);  // of its way, and of its fading
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(Ref<LoopViewPool>, m_pool);

  void Init() override;
  void Reset() override;
  // Begins anew when it runs already.
  void Execute(const std::string& text, const std::vector<Vec2>& positions, const std::vector<float>& alphas);

 private:
  void OnTweenComplete() {
    if (m_pool) m_pool->PutItem(node);
  }

  XPCellManifest manifest;
};

class ExpItemCell : public XPCell {};  // the same, as layouts of experience call it
