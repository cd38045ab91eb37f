#pragma once
#include "ui/pictures/simage.h"

// A digit that rolls like the wheel of a slot machine before it stops. Each child of its node is a place on the wheel,
// and shows its digit in its child "Image". Several wheels side by side show a number. If the speed rises from left to
// right, they stop one after another.
class NewNumberTrunView : public Component {
 public:
  FIELD(float, ResetY);            // a place above this moves to the bottom
  FIELD(float, IntervalY, 40.0f);  // distance between two places
  FIELD(std::string, HeadString);  // how the names of the pictures begin, before the digit; "fight_" if empty

  void ShowNumber(int digit);
  // `speed` is in units per frame and falls by two each frame; 0 shows the digit at once. Ignores a `digit` outside 0
  // to 9.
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
  std::vector<Place> places_;  // from top to bottom
  int digit_ = 0;
  float speed_ = 0;
};
