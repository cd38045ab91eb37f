#include "platform/device/random.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

struct FactionAnimationPanelManifest {
  WIDGET(Rect, tra);  // contains the animations
};

// Lanterns rise when a guild has reached a new level. The animations play one after another, at random places.
class FactionAnimationPanel : public UIBase {
  FIELD(std::vector<Vec2>, m_indexOne);  // the path of animations with an even index
  FIELD(std::vector<Vec2>, m_indexTwo);  // the path of animations with an odd index

  static constexpr float step = 0.2f, longest = 3;  // in seconds
  FactionAnimationPanelManifest ui;
  int visible_ = 0;
  float untilNext_ = 0, left_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    untilNext_ = 0;
    left_ = longest;
  }
  void OnUpdate() override {
    const float passed = FrameClock::FrameTime();
    if ((left_ -= passed) <= 0) return Close();
    if ((untilNext_ -= passed) > 0) return;
    const Ref<Node> flights = ui.tra->node;
    flights->Child(visible_)->SetActive(false);
    visible_ = Random::Game().Int(0, flights->ChildCount());
    const Ref<Node> flight = flights->Child(visible_);
    flight->SetActive(true);
    flight->Get<SimpleTween>()->SetTweenPosition(visible_ % 2 == 0 ? m_indexOne : m_indexTwo);
    SetSimpleTweenResetPlay(flight->Get<SimpleTween>());
    untilNext_ = step;
  }
};
REGISTER(FactionAnimationPanel);
