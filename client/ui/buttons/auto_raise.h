#pragma once  // To have a button that goes on by itself, one step after the other: AutoRaise
#include "core/texts/language.h"
#include "ui/widgets/shortcuts.h"

// A button that takes one step after the other until it is tapped again or something is missing. Its text or picture
// says what a tap would do. When the next step comes, only its panel knows.
//
//   AutoRaise raises;
//   void Init() override {
//     raises = {ui.autoButton, "BeautyPanel_3", "BeautyPanel_14"};
//     SetBtnClick(ui.autoButton, {this, [this] {
//       if (raises.Turn(!raises.isOn)) Step();
//     }});
//   }
//   void OnRaised() { if (raises.isOn) Step(); }
struct AutoRaise {
  Ref<Component> button = {};  // or its text, where that changes
  std::string begins = {}, ends = {};  // keys
  Ref<Image> image = {};
  Ref<Sprite> beginImage = {}, endImage = {};
  bool isOn = false;

  bool Turn(bool on) {
    isOn = on;
    SetCaption(button, GameItemUtil::GetLanguage(on ? ends : begins));
    if (image) image->sprite = on ? endImage : beginImage;
    return on;
  }
};
