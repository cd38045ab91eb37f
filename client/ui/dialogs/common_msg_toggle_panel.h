#pragma once
#include "platform/widgets/toggle.h"
#include "ui/panel.h"

struct CommonMsgTogglePanelManifest {
  WIDGET(Text, toptext, "toptext");
  WIDGET(Text, message, "message");
  WIDGET(Toggle, toggle, "toggle");
};

// A question with a switch, such as "do not ask again". Both answers get the state of the switch.
class CommonMsgTogglePanel : public UIBase {
 public:
  using ToggleMsgDelegate = Callback<void(bool isOn)>;
  void Init(ToggleMsgDelegate confirm, ToggleMsgDelegate cancel, const std::string& text, bool isOn,
      const std::string& title = "");

 private:
  HANDLER(Confirm);
  HANDLER(Cancel);
  CommonMsgTogglePanelManifest ui;
  ToggleMsgDelegate confirm_, cancel_;
  Ref<Object> owners_[2];  // the dialog may hold the last reference to them

  void Init() override { ReadManifest(ui); }
  void Destroy() override;
  void Confirm() { Answer(confirm_); }
  void Cancel() { Answer(cancel_); }
  void Answer(ToggleMsgDelegate answer);
};
