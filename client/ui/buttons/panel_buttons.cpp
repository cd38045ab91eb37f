#include "ui/buttons/panel_buttons.h"

#include "ui/buttons/locked_functions.h"
#include "ui/panels/ui_base.h"

void OpenOnClick(const Ref<TriggerListener>& button, std::string panel, OpensWhen when, std::vector<Variant> args) {
  if (!button) return;
  SetBtnClick(button, {button.get(), [panel = std::move(panel), when, args = std::move(args)](int, Ref<Node> clicked) {
    Ref<UIBase> around = clicked->GetAbove<UIBase>();
    if (when == WhenOpen && around && IsLocked(around->uiName, clicked->name)) return;
    PooledList values;
    for (const Variant& value : args) values->Add(value);
    OpenPanel(panel, UILAYER::NORMAL, values);
  }});
}
