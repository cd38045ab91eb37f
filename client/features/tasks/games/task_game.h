#pragma once
#include "ui/panel.h"

// Base class of small games that end a quest's step. Opened with [quest, 1: the game solves itself if the player does
// nothing]. When the game is done, the player sees the result for a moment. Then the panel tells the server and closes.
// Players who leave earlier can try again, unless the game has solved itself.
class TaskGame : public UIBase {
 protected:
  struct Parts {
    WidgetOf<Text> time;
    WidgetOf<Node> effect, hand;
  };  // the countdown, the place for the effect, a hint
  // Seconds until the game solves itself, and until the panel closes when it is done.
  struct Times {
    int untilSolved;
    float untilClosed;
  };

  virtual Parts GetParts() = 0;
  virtual Times GetTimes() const = 0;  // from the game's fields, which the sheets set
  virtual void Reset() = 0;  // back to the beginning
  virtual void Solve() = 0;  // shows the game as solved
  void Touched();  // to be called when the player does something; ends the countdown and the hint
  void HideHint() { SetActive(GetParts().hand, false); }
  void Finish();
  bool IsFinished() const { return isFinished_; }
  void Leave();  // for the close button

  void OnStart() override;
  void OnClose() override { isFinished_ = false; }
  void OnUpdate() override;

 private:
  void AutoClose(int left);  // `left` is in seconds
  void NoAuto() { SetText(GetParts().time, ""); }
  void Report();
  int task_ = 0;
  float sinceFinish_ = 0;
  bool isFinished_ = false, solvedItself_ = false;
};
