#pragma once  // To have a button that repeats a step by itself, such as an upgrade: AutoRaise
#include "base/callback.h"
#include "base/routine.h"
#include "core/texts/language.h"
#include "ui/widgets/shortcuts.h"

// A button that repeats a step until the player taps it again or something is missing. Its text or picture says what a
// tap would do. The panel decides when the next step comes.
//
//   AutoRaise raises;
//   void Init() override {
//     raises = {ui.autoButton, "BeautyPanel_3", "BeautyPanel_14"};
//     SetBtnClick(ui.autoButton, {this, [this] {
//       if (raises.Turn(!raises.isOn)) Step();
//     }});
//   }
//   void OnRaised() { if (raises.isOn) StartRoutine(raises.Next(0.1, {this, &BeautyPanel::Step})); }
struct AutoRaise {
  Ref<Component> button = {};  // the button, or its text if that is what changes
  std::string begins = {}, ends = {};  // keys of the texts
  Ref<Image> image = {};
  Ref<Sprite> beginImage = {}, endImage = {};
  bool isOn = false;

  bool Turn(bool on) {
    isOn = on;
    SetCaption(button, GameItemUtil::GetLanguage(on ? ends : begins));
    if (image) image->sprite = on ? endImage : beginImage;
    return on;
  }
  // Takes the next step after a pause, unless the player has stopped it meanwhile.
  Routine Next(double pause, Callback<void()> step) {
    co_await Seconds(pause);
    if (isOn) step();
  }
};
