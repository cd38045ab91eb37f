#include "hud/chat/chat_control.h"

REGISTER(ChatControl);

void ChatControl::Add() {
  AddMessage();
  if (imtoend) ToEnd();
}

void ChatControl::OnLateUpdate() {
  if (std::exchange(hasNewSize_, false)) FillUp();  // a panel that has just opened has no size yet
  if (std::exchange(staysAtEnd_, false)) ToEnd();
  wasAtEnd_ = verticalNormalizedPosition() <= 0.01f;
}
