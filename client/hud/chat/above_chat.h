#pragma once  // To keep a widget above the chat, however high the chat is: AboveChat, ChatGround
#include "ui/look/shown.h"

class ChatGround : public Shown<ChatGround> {
 public:
  static float Top();  // the upper edge of the highest chat that is shown, in the interface's world units
};

class AboveChat : public Component {
 protected:
  void OnLateUpdate() override;
};
