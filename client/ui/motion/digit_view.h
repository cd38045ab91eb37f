#pragma once  // To show a number in rolling digits, such as a fighter's power: ShowInDigits; the part power in content/look/growth.txt, where stars, ratings, and a round skill_button stand, too
#include "ui/lists/loop_scroll_view.h"

// One digit that rolls for a given time. Its ten digits are its children "0" to "9"; those that are seen stand
// below `originY`, the others wait above.
class NumberTurnView : public Component {
 public:
  FIELD(float, StartSpeed, 20.0f);  // canvas units a step
  FIELD(float, IntervalTime, 0.01f);  // seconds from step to step
  FIELD(float, IntervalY, 37.0f);  // from one digit to the next
  FIELD(float, originY);  // of the digit that it shows
  Callback<void()> TurnComplete;  // for the next stop alone
  void StartNumberTurn(int digit, float seconds);  // without a time it stops there at once

 protected:
  void OnUpdate() override;

 private:
  Rect* Digit(int digit) const;
  void MoveTo(int digit, float y);
  void Recycle();
  void Stop();
  int digit_ = 0;
  float left_ = 0, sinceStep_ = 0;  // seconds
};

// A number in a list of rolling digits, one cell for each.
class NewNumberTrunViewParent : public Component {
 public:
  FIELD(Ref<LoopHorizontalScrollView>, ScrollView);
  void PlayMoveNumber(int64_t number, bool immediate, float speed = 20);
  void Show(std::string digits);  // at once; what is no digit among them is a 0

 protected:
  void OnLateUpdate() override;

 private:
  void Roll(std::string digits);
  void ShowDigit(Ref<LoopViewPoolCell> cell, int index);
  std::string digits_;
  float speed_ = 0;
};
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, int64_t number);
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, const std::string& number);  // each as it is written
