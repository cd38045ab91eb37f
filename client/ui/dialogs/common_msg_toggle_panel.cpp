#include "ui/dialogs/common_msg_toggle_panel.h"

REGISTER(CommonMsgTogglePanel);

void CommonMsgTogglePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.yes, {this, &CommonMsgTogglePanel::Confirm});
  SetBtnClick(ui.no, {this, &CommonMsgTogglePanel::Cancel});
}

void CommonMsgTogglePanel::Init(
    ToggleMsgDelegate confirm, ToggleMsgDelegate cancel, const std::string& text, bool isOn, const std::string& title) {
  confirm_ = std::move(confirm);
  cancel_ = std::move(cancel);
  owners_[0] = confirm_.Target();
  owners_[1] = cancel_.Target();
  if (ui.toggle) ui.toggle->isOn = isOn;
  SetText(ui.message, text);
  if (!title.empty()) SetText(ui.toptext, title);
}

void CommonMsgTogglePanel::Answer(ToggleMsgDelegate answer) {
  const bool isOn = ui.toggle && ui.toggle->isOn;
  Close();
  answer(isOn);
}
