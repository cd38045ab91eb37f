/*
 * Asks a question and hands the state of its switch to whichever answer the player picks, then
 * closes. A missing switch counts as off.
 */
#include "ui/dialogs/common_msg_toggle_panel.h"

REGISTER(CommonMsgTogglePanel);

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
void CommonMsgTogglePanel::Destroy() {
  confirm_ = cancel_ = {};
  owners_[0] = owners_[1] = nullptr;
}

// Takes the answer by value, so it stays intact if the callback sets up this panel again.
void CommonMsgTogglePanel::Answer(ToggleMsgDelegate answer) {
  answer(ui.toggle && ui.toggle->isOn);
  Close();
}
