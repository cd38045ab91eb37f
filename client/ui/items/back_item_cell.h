#pragma once  // To show places of a bag, with marks for better and worse: BackItemCell, the part bag_slot
#include "things/gear_values.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

struct EquipMainCfg;

struct BackItemCellManifest {
  WIDGET(SImage, photo);    // the thing
  WIDGET(SImage, photobg);  // around it, in the colour of its quality
  WIDGET(SImage, photobj);  // behind it
  WIDGET(Text, itemval);    // how many
  WIDGET(Rect, star);
  WIDGET(Rect, discrepancy);  // of another profession
  WIDGET(Rect, rise);         // better than what is worn, and worse
  WIDGET(Rect, fall);
  WIDGET(SimpleTween, prompt_tween);  // it can be worn now
  WIDGET(Text, equipJieNum);
  WIDGET(Rect, chosen);  // its tips are open
};

// A place of a bag. The panel that has the list fills it:
//
//   cell->Show(bag->GetViewObject(slot));  // none: an empty place
//   cell->ShowWorth(thing);                // of a piece of equipment: whether it is better than the worn one
//
// A sheet may leave out any of its widgets.
class BackItemCell : public LoopViewPoolCell {
 public:
  void Show(const Ref<NetObject>& thing);
  void ShowWorth(const Ref<NetObject>& thing, int (*worth)(const Ref<NetObject>&) = &ScoreOf);  // or GradeOf
  void ShowRank(const EquipMainCfg& piece);  // its stars, too
  void ShowStars(int count);

  BackItemCellManifest& cellmanifest() { return ui; }
  void Init() override { ReadManifest(ui); }
  void Reset() override;

 private:
  void Mark(bool better, bool worse, bool mayWear);
  BackItemCellManifest ui;
};
