#pragma once
#include "ui/lists/message_control.h"

// The lines of the chat, the newest one at the foot.
class ChatControl : public MessageControl {
 public:
  ChatControl() {
    newestFirst = false;
    showNum = 5;
  }
  FIELD(bool, imtoend);  // the view follows each new line, whatever the player reads

  void SetHandler(UpdateItem handler) {
    itemHandler = std::move(handler);
    if (!rect) rect = node->Get<ScrollRect>();
  }
  void Add();  // the owner's list has got one more line
  float verticalNormalizedPosition() { return rect ? rect->NormalizedPosition(1) : 0; }
  void ToEnd() {
    if (rect) rect->SetNormalizedPosition(0, 1);
  }

 protected:
  // It stays at the newest line when it gets more or less room.
  void OnSizeChanged() override {
    hasNewSize_ = true;
    staysAtEnd_ = wasAtEnd_;
  }
  void OnLateUpdate() override;

 private:
  bool wasAtEnd_ = true, staysAtEnd_ = false, hasNewSize_ = false;
};
