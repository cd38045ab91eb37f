#pragma once
#include "platform/scene/node.h"

// The wheel of professions, three of which are visible. Its pictures stay upright while it turns. `place` is an index
// of all professions; those before `first` aren't on the wheel.
class ProfessionWheel {
 public:
  static constexpr int Seen = 3;
  ProfessionWheel(Ref<Node> wheel, Ref<Node> pictures, int first);

  bool IsTurning() const { return turning_; }
  void TurnTo(int place);
  void Put(int place);   // turns at once
  void ShowPlace(int place);  // turns only as far as needed
  int PageFrom(bool forward) const;  // returns the first place of the next page, or -1
  bool Step();           // call it every frame; returns true when it has just stopped

 private:
  static constexpr float DegreesEach = 15, DegreesPerSecond = 90;
  int Size() const { return pictures_ ? pictures_->ChildCount() : 0; }
  void Turn(float degrees);

  Ref<Node> wheel_, pictures_;
  int first_, top_, before_;
  float turned_ = 0;  // in degrees, since it started to turn
  bool turning_ = false;
};
