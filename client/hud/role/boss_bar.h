#pragma once  // To show the health of a boss in sections: BossBar
#include "platform/widgets/image.h"
#include "ui/widgets/shortcuts.h"

// The health of a boss, in sections that cover one another: in front the one that is losing health, behind it the next
// one. Lost health disappears after a moment.
struct BossSections {
  int64_t size = 0;  // the health of one section; 0: the boss has none
  int count = 0;

  BossSections() = default;
  BossSections(int64_t most, int sections)
      : size(most / (sections > 0 ? sections : 100)),
        count(sections > 0 ? sections : 100) {}
  // The number of sections that are not empty.
  int Left(int64_t health) const { return size > 0 ? int(std::min<int64_t>(count, (health + size - 1) / size)) : 0; }
  // The fill of the front section. 0 while it is full.
  float Share(int64_t health) const { return size > 0 ? float(health % size) / float(size) : 0; }
};

// Add it to the bar's node.
class BossBar : public Component {
 public:
  Ref<Image> front, back, tail;
  Ref<Text> number;  // "x3": the number of sections left

  void Show(int left);                     // `left` sections, with the colours that belong to that number
  void Jump(float share);                  // without an animation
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
