#pragma once
#include "platform/scene/node.h"

// The wheel of professions, of which three are seen at a time. Its pictures stay upright while it turns.
// Places count from 0 over all professions; those before `first` stand beside the wheel.
class ProfessionWheel {
 public:
  static constexpr int Seen = 3;
  ProfessionWheel(Ref<Node> wheel, Ref<Node> pictures, int first);

  bool IsTurning() const { return turning_; }
  void TurnTo(int place);
  void Put(int place);   // at once
  void ShowPlace(int place);  // turns as far as it takes to see it
  int PageFrom(bool forward) const;  // the first place of the next page, or -1
  bool Step();           // every frame; true when it has come to rest just now

 private:
  static constexpr float DegreesEach = 15, DegreesPerSecond = 90;
  int Size() const { return pictures_ ? pictures_->ChildCount() : 0; }
  void Turn(float degrees);

  Ref<Node> wheel_, pictures_;
  int first_, top_, before_;
  float turned_ = 0;  // degrees since it began
  bool turning_ = false;
};
