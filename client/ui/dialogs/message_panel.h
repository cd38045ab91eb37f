#pragma once
#include "ui/panel.h"

struct MessagePanelManifest {
  WIDGET(Text, msg);
  WIDGET(TriggerListener, okbtn);
  WIDGET(TriggerListener, cancelbtn);
};

// Says one thing, its argument, and waits until the player has read it.
class MessagePanel : public UIBase {
 public:
  CallbackList<> OkMessageEvent;  // called once, if the player agrees; the panel is closed then

 private:
  MessagePanelManifest ui;
  void Init() override;
  void OnStart() override { if (Data().Count() > 0) SetText(ui.msg, std::get<0>(Given<std::string>())); }
  void OnOkFun(int, Ref<Node>);
  void OnCancelFun(int, Ref<Node>);
};
