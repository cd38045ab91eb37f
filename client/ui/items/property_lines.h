#pragma once  // To show what a grade or a title gives, line by line: PropertyLines
#include "tables/honours.h"
#include "ui/lists/loop_scroll_view.h"

// Lists the properties that a grade or a title gives: "Attack  + 120", "Critical hits  + 5.00%". The cells are
// GradeAttributeCell.
//
//   Ref<PropertyLines> worn;
//   void Init() override { worn = New<PropertyLines>(ui.wornList); }
//   void OnStart() override { worn->Show(title->UsePropID); }
class PropertyLines : public Object {
 public:
  explicit PropertyLines(Ref<LoopVerticalScrollView> list);
  void Show(int id);  // a row of "grade_prop_cfg"; the list is empty if there is none

 private:
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  Ref<LoopVerticalScrollView> list_;
  Row<GradePropCfg> row_;
};
