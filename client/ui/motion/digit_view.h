#pragma once  // To show a number in rolling digits, such as a player's power: ShowInDigits
// To have stars, ratings or a round skill_button: the parts beside `power` in content/look/growth.txt
#include "ui/lists/loop_scroll_view.h"

// A digit that rolls for a given time. Its ten digits are its children "0" to "9". Visible ones are below `originY`,
// the others wait above.
class NumberTurnView : public Component {
 public:
  FIELD(float, StartSpeed, 20.0f);  // canvas units per step
  FIELD(float, IntervalTime, 0.01f);  // seconds between steps
  FIELD(float, IntervalY, 37.0f);  // distance between two digits
  FIELD(float, originY);  // position of the shown digit
  Callback<void()> TurnComplete;  // called only at the next stop
  void StartNumberTurn(int digit, float seconds);  // without `seconds` it shows the digit at once

 protected:
  void OnUpdate() override;

 private:
  Rect* Digit(int digit) const;
  void MoveTo(int digit, float y);
  void Recycle();
  void Stop();
  int digit_ = 0;
  float left_ = 0, sinceStep_ = 0;  // in seconds
};

// A number in a list of rolling digits, with one cell per digit.
class NewNumberTrunViewParent : public Component {
 public:
  FIELD(Ref<LoopHorizontalScrollView>, ScrollView);
  void PlayMoveNumber(int64_t number, bool immediate, float speed = 20);
  void Show(std::string digits);  // at once; other characters become 0

 protected:
  void OnLateUpdate() override;

 private:
  void Roll(std::string digits);
  void ShowDigit(Ref<LoopViewPoolCell> cell, int index);
  std::string digits_;
  float speed_ = 0;
};
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, int64_t number);
// Keeps the digits as written, with leading zeros.
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, const std::string& number);
