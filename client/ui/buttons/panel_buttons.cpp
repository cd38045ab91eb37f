/*
 * Splits the sheet's text into a screen and its arguments, and opens that screen unless the tapped
 * button is locked in the panel around it.
 */
#include "ui/buttons/panel_buttons.h"

#include "ui/buttons/locked_functions.h"
#include "ui/panels/ui_base.h"

REGISTER(PanelButton);

void PanelButton::Open(int, Ref<Node> button) {
  Ref<UIBase> around = button->GetAbove<UIBase>();
  // Without a panel above there is no name to ask about, so the screen just opens.
  if (!around || !IsLocked(around->uiName, button->name)) OpenScreen(opens);
}

void OpenScreen(std::string_view opens) {
  const size_t bracket = opens.find('(');
  PooledList values;
  if (bracket != opens.npos) {
    // "SomePanel(3, abc)" passes the integer 3 and the string "abc".
    for (std::string_view value : Split(opens.substr(bracket + 1, opens.rfind(')') - bracket - 1), ',')) {
      if (std::optional<int> number = ToNumber<int>(Trim(value))) values->Add(*number);
      else values->Add(std::string(Trim(value)));
    }
  }
  OpenPanel(Trim(opens.substr(0, bracket)), UILAYER::NORMAL, values);
}
