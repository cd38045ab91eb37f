#pragma once
#include "kits/companions/companion.h"
#include "ui/buttons/auto_buy_item.h"

// On a panel's node: raises the companion that the panel shows, by a single step or by one after the other. What a step
// takes is bought when the player has said so; otherwise he is told what is missing.
class GrowthSteps : public Component {
 public:
  // `pause`: seconds from an answer to the next step.
  void Bind(const Ref<TriggerListener>& once, const Ref<TriggerListener>& repeatedly,
      const Ref<AutoBuyItem>& buysMissing, double pause);
  void For(const Ref<NetObject>& companion) { companion_ = companion; }
  void Answered();
  bool Repeats() const { return repeats_; }
  void Stop();

 private:
  void Step();
  void Ask();
  Routine After(double seconds, void (GrowthSteps::*next)());
  Ref<TriggerListener> repeatButton_;
  Ref<AutoBuyItem> buysMissing_;
  Ref<NetObject> companion_;
  double pause_ = 0;
  bool repeats_ = false;
};
