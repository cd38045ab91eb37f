#include <cmath>

#include "platform/widgets/pointer.h"
#include "ui/buttons/tap_gate.h"

// Beside a "+" or "-" that counts by one: held, it goes on counting, ever faster.
class HeldSteps : public TapGate, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Exit}; }
  void OnPointer(PointerKind kind, PointerEvent&) override {
    isHeld_ = kind == PointerKind::Down;
    if (!isHeld_) return;
    since_ = FrameClock::Now();
    steps_ = 0;
  }
  bool Opens() override { return isStep_ || steps_ == 0; }  // the finger that goes up has counted already

 private:
  void OnUpdate() override {
    constexpr double pause = 0.5, twiceAsFast = 0.8;  // seconds
    constexpr int first = 6, atOnce = 12;             // a second; in one frame
    const double time = isHeld_ ? FrameClock::Now() - since_ - pause : 0;
    if (time <= 0) return;
    const int due = 1 + int(first * (std::exp2(time / twiceAsFast) - 1));
    for (int now = 0; steps_ < due && now < atOnce && isHeld_; ++now, ++steps_) {
      isStep_ = true;
      Guarded(*this, [&] { Pointers::Click(Ref<Node>(node)); });
      isStep_ = false;
    }
    steps_ = std::max(steps_, 1);
  }
  void OnDisable() override { isHeld_ = false; }

  bool isHeld_ = false, isStep_ = false;
  double since_ = 0;
  int steps_ = 0;  // in this hold
};
REGISTER(HeldSteps);
