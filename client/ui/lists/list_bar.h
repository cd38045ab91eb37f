#pragma once  // To have the scroll bar of a list tell of all its rows; lists do so by themselves
#include "ui/lists/loop_scroll_view.h"

// A list has cells only for the rows in and near its view. Its scroll bar shows where these are among all of them, and
// leads to any.
class ListBar : public Component {
 public:
  static void TakeOver(const Ref<LoopScrollView>& list);  // from the list itself, which would tell of its cells alone

 private:
  struct Span {
    float whole = 0, before = 0, seen = 0;
  };  // canvas units; rows without a cell count like the others
  Span Measure() const;
  void OnLateUpdate() override;
  void Pull(float value);  // by the player

  Ref<LoopScrollView> list_;
  Ref<Scrollbar> bar_;
};
