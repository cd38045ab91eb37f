#pragma once
#include "platform/widgets/event_trigger.h"
#include "ui/panel.h"

struct MessagePanelManifest {
  WIDGET(Text, msg, "msg");
  WIDGET(Rect, okbtn, "okbtn");
  WIDGET(Rect, cancelbtn, "cancelbtn");
};

// Shows a message, its argument, and waits until the player has read it.
class MessagePanel : public UIBase {
 public:
  CallbackList<> OkMessageEvent;  // called once if the player agrees, after the panel has closed

 private:
  MessagePanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (Data().Count() > 0) SetText(ui.msg, std::get<0>(Given<std::string>()));
  }
  void Register() override;
  void UnRegister() override;
  void OnOkFun(PointerKind, PointerEvent&);
  void OnCancelFun(PointerKind, PointerEvent&);
};
