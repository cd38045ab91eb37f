#pragma once

// Selects the next enemy, beginning with the nearest. After two seconds without a tap it begins again.
class TargetSwitch {
 public:
  void Next();

 private:
  double clickTime_ = -10;
  int index_ = 0;
};
