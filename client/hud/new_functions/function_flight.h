#pragma once
#include "tables/new_functions.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// The icon of a function that has just opened. It waits in the middle of the screen until a tap or a call of Fly sends
// it to its button. Add it to the node that holds the icon.
//
//   flight->SetUp(ui.tween, ui.image, ui.effect);
//   flight->Finished().Add({this, &CityUIPanel::OnFunctionFinished});
//   flight->Wait(*row, button->Position());  // later, or at the next tap: flight->Fly();
class FunctionFlight : public Component {
 public:
  void SetUp(WidgetOf<SimpleTween> icon, WidgetOf<SImage> image, WidgetOf<Node> effect);
  void Wait(const FunctionHintCfg& function, Vec3 target);
  bool Fly();  // returns false if it is already flying
  CallbackList<>& Finished() { return icon_->finished; }

 private:
  Ref<SimpleTween> icon_;
  Ref<SImage> image_;
  Ref<Node> effect_;
};
