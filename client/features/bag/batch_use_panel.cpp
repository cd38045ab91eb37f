/*
 * Lets the player set a number by slider or by plus and minus, then sends one request to use that
 * many. InitProp must come first, as it sets the item and the upper limit; after that every change
 * goes through Select, which keeps the number in range and redraws it.
 */
#include "tables/items.h"
#include "things/bag_requests.h"
#include "ui/items/quality.h"
#include "ui/panel.h"

struct BatchUsePanelManifest {
  WIDGET(Slider, UsingSlider);
  WIDGET(Text, UsingText);
  WIDGET(SImage, PropIcon);
  WIDGET(SImage, PropFrame);
  WIDGET(SImage, PropBg);
  WIDGET(Text, PropName);
};

// Asks how many items of a stack to use at once, at most twenty.
class BatchUsePanel : public UIBase {
  OPERATION(InitProp);
  HANDLER(OnSliderChanged);
  HANDLER(OnPlusClick);
  HANDLER(OnMinusClick);
  HANDLER(OnUseClick);

  BatchUsePanelManifest ui;
  Ref<NetObject> PropObj_;
  int SelectCount_ = 1, MaxSelectCount_ = 1;

  void Init() override { ReadManifest(ui); }
  void InitProp(Ref<NetObject> thing) {
    PropObj_ = thing;
    SelectCount_ = MaxSelectCount_ = std::clamp(thing->Get(prop::Amount), 1, 20);
    if (!GameItemUtil::GetItemMainCfg(thing->ConfigID()))
      return LogError("无法批量使用道具---->" + std::to_string(thing->ConfigID()));
    FillSlot({ui.PropIcon, ui.PropBg, ui.PropFrame}, thing->ConfigID());
    SetText(ui.PropName, GameItemUtil::GetItemName(thing->ConfigID()));
    ShowCount();
  }

  void ShowCount() {
    SetText(ui.UsingText, SelectCount_);
    // A limit of 1 would divide by zero, so the slider then stays at 0.
    if (ui.UsingSlider)
      ui.UsingSlider->SetSilently(MaxSelectCount_ > 1 ? float(SelectCount_ - 1) / float(MaxSelectCount_ - 1) : 0);
  }
  void Select(int count) {
    // The stack is read again each time: if it shrank from 20 to 7, asking for 20 gives 7.
    SelectCount_ =
        std::clamp(count, 1, std::min(MaxSelectCount_, std::max(1, PropObj_ ? PropObj_->Get(prop::Amount) : 1)));
    ShowCount();
  }
  // With a limit of 20, a share of 0.25 gives 0.25 * 19 + 1 = 5.75, so 6.
  void OnSliderChanged(float share) { Select(int(std::nearbyint(share * float(MaxSelectCount_ - 1) + 1))); }
  void OnPlusClick() { Select(SelectCount_ + 1); }
  void OnMinusClick() { Select(SelectCount_ - 1); }
  void OnUseClick() {
    Select(SelectCount_);  // the stack may be smaller by now
    BagRequests::Use(PropObj_, SelectCount_);
    OnDestroyEvent();
  }
  void OnCloseEvent() override { OnDestroyEvent(); }
};
REGISTER(BatchUsePanel);
