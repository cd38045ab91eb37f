#include "core/update/updater_panels.h"

REGISTER(UpdaterPanels);

void UpdaterPanels::Turn(const Ref<Node>& view) {
  if (shown_ && shown_ != view) shown_->SetActive(false);
  shown_ = view;
  if (view) view->SetActive(true);
}

void UpdaterPanels::ShowMsgLabel(const std::string& text) {
  Turn(msglabelPanel);
  if (msglabel) msglabel->SetText(text);
}
void UpdaterPanels::ShowMsgBox(const std::string& text, MsgCallBack ok, MsgCallBack cancel) {
  Turn(msgboxPanel);
  if (msgboxlabel) msgboxlabel->SetText(text);
  ok_ = std::move(ok);
  cancel_ = std::move(cancel);
}
void UpdaterPanels::ShowProgress(float progress, const std::string& text) {
  Turn(progressPanel);
  if (progresslabel) progresslabel->node->SetActive(false);
  if (progressbar) progressbar->value = progress;
  if (progressMsgLabel) progressMsgLabel->SetText(text + std::to_string(int(progress * 100)) + "%");
}
void UpdaterPanels::ShowErrorBox(const std::string& text, MsgCallBack ok) {
  Turn(errorboxPanel);
  if (errorlabel) errorlabel->SetText(text);
  error_ = std::move(ok);
}

void UpdaterPanels::OkCallback() {
  const Ref<Node> box = shown_;
  ok_();
  if (box && shown_ == box) box->SetActive(false);
}
