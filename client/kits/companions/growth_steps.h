#pragma once
#include "kits/companions/companion.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/buttons/auto_repeat.h"

// On a panel's node: raises the companion that the panel shows, by a single step or by one after the other. What a step
// takes is bought when the player has said so; otherwise he is told what is missing.
class GrowthSteps : public Component {
 public:
  void Bind(
      const Ref<TriggerListener>& once, const Ref<TriggerListener>& repeatedly, const Ref<AutoBuyItem>& buysMissing);
  void For(const Ref<NetObject>& companion);  // ends the steps of the one before
  void Answered() { repeat_->Answered(); }
  bool Repeats() const { return repeat_->Repeats(); }
  void Stop() {
    repeat_->Stop();
    StopAllRoutines();
  }

 private:
  bool Step();
  void Ask();
  Routine AskOnceBought(ItemInfo cost);
  void OnUpdate() override;  // the buttons are grey while what a step takes is lacking and won't be bought
  Ref<TriggerListener> onceButton_, repeatButton_;
  Ref<AutoRepeat> repeat_;
  Ref<AutoBuyItem> buysMissing_;
  Ref<NetObject> companion_;
  OneRequest buying_;  // by a single step: each tap raises once, but buys once
};
