#pragma once
#include "core/game_event_manager.h"
#include "ui/widgets/shortcuts.h"

// The player fights by himself: when that begins, how he takes a hand, and what the button for it shows.
class AutoFight {
 public:
  Ref<Node> begin, cancel;      // pictures of the button
  Ref<Node> runs, interrupted;  // words beside it
  Ref<Node> fights, escorts;    // shown while he does

  static void Begin();
  // Events begin it, see the panel of instances. Not at a quiz, nor where one waits for the others.
  static bool MayBeginWithScene();
  void BeginLater() { beginTime_ = FrameClock::Now() + 3; }
  void Touch();      // on, or off: the player does so; right after it has begun by itself he only wants it on
  void End();        // off, without a word
  void Rest();       // off, unless the player himself has switched it on: going on costs him something
  void TakeHand();   // what he does by himself rests, until he has left it alone for three seconds
  void Watch();      // a film has begun: it rests until GoOn
  void GoOn();
  void Update();
  void ShowHand(bool has);

  void OnStart(QuickVarList& args);  // of the events StartSmart and StopSmart
  void OnStop(QuickVarList& args);

 private:
  void Show(bool isOn, bool isInterrupted);
  double beginTime_ = 0, resumeTime_ = 0;  // 0: no
  double ownBegin_ = 0;                    // when an event began it for him
  bool hasHand_ = false;                   // the player has sent him somewhere meanwhile
  bool isHisWish_ = false;                 // he has switched it on: a task, or an event, begins it as well
};
