#pragma once
#include "ui/lists/message_control.h"

// The lines of the chat, the newest one at the bottom.
class ChatControl : public MessageControl {
 public:
  ChatControl() {
    newestFirst = false;
    showNum = 5;
  }
  FIELD(bool, imtoend);  // scrolls to each new line, even while the player reads older ones

  void SetHandler(UpdateItem handler) {
    itemHandler = std::move(handler);
    if (!rect) rect = node->Get<ScrollRect>();
  }
  void Add();  // to be called when the owner's list has got one more line
  float verticalNormalizedPosition() { return rect ? rect->NormalizedPosition(1) : 0; }
  void ToEnd() {
    if (rect) rect->SetNormalizedPosition(0, 1);
  }

 protected:
  // Keeps the newest line in view when the list gets taller or shorter.
  void OnSizeChanged() override {
    hasNewSize_ = true;
    staysAtEnd_ = wasAtEnd_;
  }
  void OnLateUpdate() override;

 private:
  bool wasAtEnd_ = true, staysAtEnd_ = false, hasNewSize_ = false;
};
