#pragma once

// Means one enemy after the other, the nearest first. After two seconds it begins anew.
class TargetSwitch {
 public:
  void Next();

 private:
  double clickTime_ = -10;
  int index_ = 0;
};
