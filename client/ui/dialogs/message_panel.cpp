/*
 * Connects the two buttons of a message; both close the panel, but only agreeing runs the
 * callbacks.
 */
#include "ui/dialogs/message_panel.h"

REGISTER(MessagePanel);

void MessagePanel::Register() {
  EventTriggerListener::Get(ui.okbtn->node)->AddEventListener(PointerKind::Click, {this, &MessagePanel::OnOkFun});
  EventTriggerListener::Get(ui.cancelbtn->node)
      ->AddEventListener(PointerKind::Click, {this, &MessagePanel::OnCancelFun});
}
void MessagePanel::UnRegister() {
  for (auto& button : {ui.okbtn, ui.cancelbtn})
    if (button) EventTriggerListener::Get(button->node)->RemoveAllEventListener(PointerKind::Click);
}

void MessagePanel::OnOkFun(PointerKind, PointerEvent&) {
  Close();
  // Emptied before the call, so a callback added meanwhile waits for the next message.
  CallbackList<> agreed = std::exchange(OkMessageEvent, {});
  agreed();
}
void MessagePanel::OnCancelFun(PointerKind, PointerEvent&) {
  Close();
  // Dropped, so that agreeing to a later message doesn't run them.
  OkMessageEvent.RemoveAll();
}
