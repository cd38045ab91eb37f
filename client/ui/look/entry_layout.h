#pragma once
#include "platform/widgets/layout_groups.h"

// Arranges a row of a list. Parts before the texts go to the left, parts after them to the right. The first text is the
// name, the second a note below it, the third a value next to them. If the row is too low for the value, it goes before
// the note, or above the note if one line can't hold both.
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

  bool isStacked_ = false;  // the value is above the note
};
