#pragma once  // To have something stand on the chat at the foot of the screen, however high that is: AboveChat, ChatGround
#include "platform/scene/rect.h"

class ChatGround : public Component {
 public:
  static float Top();  // of the highest that is shown, in the world of the interface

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
