#include "ui/dialogs/message_panel.h"

REGISTER(MessagePanel);

void MessagePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.okbtn, {this, &MessagePanel::OnOkFun});
  SetBtnClick(ui.cancelbtn, {this, &MessagePanel::OnCancelFun});
}

void MessagePanel::OnOkFun(int, Ref<Node>) {
  Close();
  CallbackList<> agreed = std::exchange(OkMessageEvent, {});
  agreed();
}
void MessagePanel::OnCancelFun(int, Ref<Node>) {
  Close();
  OkMessageEvent.RemoveAll();
}
