#pragma once  // To keep a widget above the chat, however high the chat is: AboveChat, ChatGround
#include "platform/scene/rect.h"

class ChatGround : public Component {
 public:
  static float Top();  // the upper edge of the highest chat that is shown, in the interface's world units

 protected:
  void OnEnable() override { shown_.push_back(this); }
  void OnDisable() override { std::erase(shown_, this); }

 private:
  static inline std::vector<const ChatGround*> shown_;
};

class AboveChat : public Component {
 protected:
  void OnLateUpdate() override;
};
