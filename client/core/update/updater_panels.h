#pragma once
#include "platform/text/text.h"
#include "platform/widgets/slider.h"

// The four screens of the updater: a message, a question, the progress and an error. They exist before normal panels
// can open. One is shown at a time.
class UpdaterPanels : public Component {
 public:
  using MsgCallBack = Callback<void()>;
  FIELD(Ref<Node>, msglabelPanel);
  FIELD(Ref<Node>, msgboxPanel);
  FIELD(Ref<Node>, progressPanel);
  FIELD(Ref<Node>, errorboxPanel);
  FIELD(Ref<Text>, msglabel);
  FIELD(Ref<Text>, msgboxlabel);
  FIELD(Ref<Slider>, progressbar);
  FIELD(Ref<Text>, progresslabel);  // hidden while progress is shown
  FIELD(Ref<Text>, progressMsgLabel);
  FIELD(Ref<Text>, errorlabel);

  void ShowMsgLabel(const std::string& text);
  void ShowMsgBox(const std::string& text, MsgCallBack ok, MsgCallBack cancel);
  void ShowProgress(float progress, const std::string& text);
  void ShowErrorBox(const std::string& text, MsgCallBack ok);

 private:
  HANDLER(OkCallback);  // closes the question
  HANDLER(CancelCallback);
  HANDLER(ErrorOkCallback);
  void OkCallback();
  void CancelCallback() { cancel_(); }
  void ErrorOkCallback() { error_(); }
  void Turn(const Ref<Node>& view);

  Ref<Node> shown_;
  MsgCallBack ok_, cancel_, error_;
};
