#pragma once  // To show the health of a boss, cut into sections: BossBar
#include "platform/widgets/image.h"
#include "ui/widgets/shortcuts.h"

// The health of a boss, cut into sections that are shown one over the other: the one that is being emptied, and behind
// it the next one. What a blow has taken goes after a moment.
struct BossSections {
  int64_t size = 0;  // health of one; 0: it has none
  int count = 0;

  BossSections() = default;
  BossSections(int64_t most, int sections)
      : size(most / (sections > 0 ? sections : 100)),
        count(sections > 0 ? sections : 100) {}
  // How many sections are not empty yet.
  int Left(int64_t health) const { return size > 0 ? int(std::min<int64_t>(count, (health + size - 1) / size)) : 0; }
  // How much is left of the one that is being emptied; 0 while it is full.
  float Share(int64_t health) const { return size > 0 ? float(health % size) / float(size) : 0; }
};

// Stands on the bar's node.
class BossBar : public Component {
 public:
  Ref<Image> front, back, tail;
  Ref<Text> number;  // "x3": sections that are left

  void Show(int left);                     // their number, and the colours that go with it
  void Jump(float share);                  // at once
  void Run(float share, float tailFrom);   // the tail follows within a second
  float Tail() const { return tail ? float(tail->fillAmount) : 0; }
  static Color ColorOf(int section);

 protected:
  void OnUpdate() override;

 private:
  float from_ = 0, to_ = 0;
  double begin_ = -10;
  bool runs_ = false;
};
