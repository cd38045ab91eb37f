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
  Ref<NetObject> PropObj;
  int SelectCount = 1, MaxSelectCount = 1;

  void Init() override { ReadManifest(ui); }
  void InitProp(Ref<NetObject> thing) {
    PropObj = thing;
    SelectCount = MaxSelectCount = std::clamp(thing->Get(prop::Amount), 1, 20);
    if (!GameItemUtil::GetItemMainCfg(thing->ConfigID()))
      return LogError("无法批量使用道具---->" + std::to_string(thing->ConfigID()));
    FillSlot({ui.PropIcon, ui.PropBg, ui.PropFrame}, thing->ConfigID());
    SetText(ui.PropName, GameItemUtil::GetItemName(thing->ConfigID()));
    ShowCount();
  }

  void ShowCount() {
    SetText(ui.UsingText, SelectCount);
    if (ui.UsingSlider)
      ui.UsingSlider->SetSilently(MaxSelectCount > 1 ? float(SelectCount - 1) / float(MaxSelectCount - 1) : 0);
  }
  void Select(int count) {
    SelectCount = std::clamp(count, 1, std::min(MaxSelectCount, std::max(1, PropObj ? PropObj->Get(prop::Amount) : 1)));
    ShowCount();
  }
  void OnSliderChanged(float share) { Select(int(std::nearbyint(share * float(MaxSelectCount - 1) + 1))); }
  void OnPlusClick() { Select(SelectCount + 1); }
  void OnMinusClick() { Select(SelectCount - 1); }
  void OnUseClick() {
    Select(SelectCount);  // the stack may be smaller by now
    BagRequests::Use(PropObj, SelectCount);
    OnDestroyEvent();
  }
  void OnCloseEvent() override { OnDestroyEvent(); }
};
REGISTER(BatchUsePanel);
