#pragma once
#include "core/game_event_manager.h"
#include "ui/widgets/shortcuts.h"

// Auto-fight: when it begins, how the player interrupts it, and what its button shows.
class AutoFight {
 public:
  Ref<Node> begin, cancel;      // the button's pictures
  Ref<Node> runs, interrupted;  // texts beside the button
  Ref<Node> fights, escorts;    // shown during auto-fight and escorts
  Callback<void()> press;       // does what a tap on the button does

  static void Begin();
  void BeginLater() { beginTime_ = FrameClock::Now() + 3; }
  void Touch();     // switches auto-fight on or off
  void TakeHand();  // interrupts auto-fight for three seconds, because the player acts
  void Update();
  void ShowHand(bool has);

  void OnStart(QuickVarList& args);  // handles the event StartSmart, the next one StopSmart
  void OnStop(QuickVarList& args);

 private:
  void Show(bool isOn);
  double beginTime_ = 0, resumeTime_ = 0;  // 0: nothing is planned
};
