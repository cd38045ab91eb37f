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
  int shown = 0;
  float untilNext = 0, left = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    untilNext = 0;
    left = longest;
  }
  void OnUpdate() override {
    const float passed = FrameClock::FrameTime();
    if ((left -= passed) <= 0) return Close();
    if ((untilNext -= passed) > 0) return;
    const Ref<Node> flights = ui.tra->node;
    flights->Child(shown)->SetActive(false);
    shown = Random::Game().Int(0, flights->ChildCount());
    const Ref<Node> flight = flights->Child(shown);
    flight->SetActive(true);
    flight->Get<SimpleTween>()->SetTweenPosition(shown % 2 == 0 ? m_indexOne : m_indexTwo);
    SetSimpleTweenResetPlay(flight->Get<SimpleTween>());
    untilNext = step;
  }
};
REGISTER(FactionAnimationPanel);
