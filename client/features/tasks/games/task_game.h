#pragma once
#include "ui/panel.h"

// Base of the small games that a step of a task may end in. Opened with [task, 1: it finishes by itself when nobody
// touches it]. When it is done, the player sees it for a moment; then the server is told and the panel closes. Who
// leaves earlier can begin anew, unless it has finished by itself.
class TaskGame : public UIBase {
 protected:
  struct Parts {
    WidgetOf<Text> time;
    WidgetOf<Node> effect, hand;
  };  // the countdown, where it glows, a hint
  // seconds for those who do nothing, and with what is done before one's eyes
  struct Times {
    int untilSolved;
    float untilClosed;
  };

  virtual Parts GetParts() = 0;
  virtual Times GetTimes() const = 0;  // each game's own fields: the sheets set them
  virtual void Reset() = 0;   // to the beginning
  virtual void Solve() = 0;   // as if the player had done it
  void Touched();             // the player does it himself: no countdown, no hint
  void HideHint() { SetActive(GetParts().hand, false); }
  void Finish();
  bool IsFinished() const { return isFinished_; }
  void Leave();               // for the close button

  void OnStart() override;
  void OnClose() override { isFinished_ = false; }
  void OnUpdate() override;

 private:
  void AutoClose(int left);  // seconds
  void NoAuto() { SetText(GetParts().time, ""); }
  void Report();
  int task_ = 0;
  float sinceFinish_ = 0;
  bool isFinished_ = false, isAutoClosed_ = false;
};
