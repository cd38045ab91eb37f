#pragma once
#include "ui/pictures/simage.h"

// One digit that rolls like the wheel of a slot machine before it stops. Each child of its node is a place
// on the wheel, with the picture of its digit in its child "Image". Several wheels side by side show a
// number; started faster from left to right, they stop one after the other.
class NewNumberTrunView : public Component {
 public:
  FIELD(float, ResetY);            // the uppermost place goes to the foot when it is above this
  FIELD(float, IntervalY, 40.0f);  // from one place to the next
  FIELD(std::string, HeadString);  // of the pictures' names, before the digit; "fight_" if empty

  void ShowNumber(int digit);
  // Units a frame, two less with every frame; 0 shows the digit at once. No digit: nothing happens.
  void PlayMoveNumber(int digit, float speed);
  bool IsPlayer() const { return speed_ > 0; }

 protected:
  void OnUpdate() override;

 private:
  void Find();
  void Show(size_t place, int digit);
  void MoveTo(size_t place, float y);

  struct Place {
    Ref<Node> node;
    int digit = 0;
  };
  std::vector<Place> places_;  // from the top
  int digit_ = 0;
  float speed_ = 0;
};
