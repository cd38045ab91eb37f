#pragma once
#include "core/game_event_manager.h"
#include "ui/widgets/shortcuts.h"

// The player fights by himself: when that begins, how he takes a hand, and what the button for it shows.
class AutoFight {
 public:
  Ref<Node> begin, cancel;      // pictures of the button
  Ref<Node> runs, interrupted;  // words beside it
  Ref<Node> fights, escorts;    // shown while he does
  Callback<void()> press;       // as if he had tapped it

  static void Begin();
  void BeginLater() { beginTime_ = FrameClock::Now() + 3; }
  void Touch();     // on, or off
  void TakeHand();  // what he does by himself ends; three seconds later he fights on
  void Update();
  void ShowHand(bool has);

  void OnStart(QuickVarList& args);  // of the events StartSmart and StopSmart
  void OnStop(QuickVarList& args);

 private:
  void Show(bool isOn);
  double beginTime_ = 0, resumeTime_ = 0;  // 0: no
};
