#pragma once
#include "platform/widgets/layout_groups.h"

// A row of a list, made of whatever it is given: what comes before the texts stands at the left, what comes
// after them at the right. The first text is the name, the second a note below it, the third a value beside
// them. A row that is too short for the value has it before the note, or above it where one line can't hold both.
class EntryLayout : public LayoutGroup {
 public:
  FIELD(Setting<float>, spacing, this, 24.0f);
  FIELD(Setting<float>, shortBelow, this, 760.0f);
  LayoutSize Wanted(int axis) override { return {-1, axis == 1 ? 132.0f : -1.0f, -1}; }
  void PlaceChildren(int axis) override;

 private:
  struct Parts {
    std::vector<Ref<Node>> before, texts, after;
    const Node* Text(size_t i) const { return i < texts.size() ? &*texts[i] : nullptr; }
  };
  Parts Sort() const;
  void PlaceWidths(const Parts& parts);
  void PlaceHeights(const Parts& parts);
  bool IsShort() const { return node->GetRect()->Width() < shortBelow; }

  bool isStacked_ = false;  // the value above the note
};
