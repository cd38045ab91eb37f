#pragma once  // To show slots of a bag, with marks for better and worse: BackItemCell, the part bag_slot
#include "things/gear_values.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

struct EquipMainCfg;

struct BackItemCellManifest {
  WIDGET(SImage, photo);    // the item
  WIDGET(SImage, photobg);  // the frame, in the colour of its quality
  WIDGET(SImage, photobj);  // the background
  WIDGET(Text, itemval);    // the amount
  WIDGET(Rect, star);
  WIDGET(Rect, discrepancy);  // marks gear of another profession
  WIDGET(Rect, rise);         // marks gear better than the worn piece; `fall` marks worse
  WIDGET(Rect, fall);
  WIDGET(SimpleTween, prompt_tween);  // marks gear that the player can wear now
  WIDGET(Text, equipJieNum);
  WIDGET(Rect, chosen);  // shown while the item's tips are open
};

// A slot of a bag. The panel that has the list fills it:
//
//   cell->Show(bag->GetViewObject(slot));  // none: an empty slot
//   cell->ShowWorth(thing);                // for gear: shows whether it is better than the worn piece
//
// A sheet may leave out any of its widgets.
class BackItemCell : public LoopViewPoolCell {
 public:
  void Show(const Ref<NetObject>& thing);
  // `worth` may also be GradeOf.
  void ShowWorth(const Ref<NetObject>& thing, int (*worth)(const Ref<NetObject>&) = &ScoreOf);
  void ShowRank(const EquipMainCfg& piece);  // also shows its stars
  void ShowStars(int count);

  BackItemCellManifest& cellmanifest() { return ui; }
  void Init() override { ReadManifest(ui); }
  void Reset() override;

 private:
  void Mark(bool better, bool worse, bool mayWear);
  BackItemCellManifest ui;
};
