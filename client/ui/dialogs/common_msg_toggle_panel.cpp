#include "ui/dialogs/common_msg_toggle_panel.h"

#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/begun.h"

REGISTER(CommonMsgTogglePanel);

void CommonMsgTogglePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.yes, {this, &CommonMsgTogglePanel::Confirm});
  SetBtnClick(ui.no, {this, &CommonMsgTogglePanel::Cancel});
}

void CommonMsgTogglePanel::Init(
    ToggleMsgDelegate confirm, ToggleMsgDelegate cancel, const GameItemUtil::Question& question, bool isOn,
    const std::string& title) {
  confirm_ = std::move(confirm);
  cancel_ = std::move(cancel);
  owners_[0] = confirm_.Target();
  owners_[1] = cancel_.Target();
  if (ui.toggle) ui.toggle->isOn = isOn;
  question_ = question;
  Say(question.Now());
  if (!title.empty()) SetText(ui.toptext, title);
}

void CommonMsgTogglePanel::OnUpdate() {
  const std::string now = question_.Now();
  if (now == said_) return;
  if (!now.empty()) {
    UnmeantTaps::IgnoreOn(node);  // nobody has read it yet
    return Say(now);
  }
  const std::string why = question_.Over();
  Close();
  if (!why.empty()) GameItemUtil::ShowSystemMessageByLanguage(why);
}

void CommonMsgTogglePanel::Answer(ToggleMsgDelegate answer) {
  const bool isOn = ui.toggle && ui.toggle->isOn;
  Close();
  const Begun::Step step(answer.Target(), [answer, isOn] { answer(isOn); });
  answer(isOn);
}
