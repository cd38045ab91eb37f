#pragma once
#include "hud/chat/chat_control.h"

// The messages between two players. Each has a cell, so that the player can scroll through all. One cell is made per
// frame, and the list appears when all are there.
class ChatView : public ChatControl {
 public:
  FIELD(Ref<Node>, loadingContent);  // shown while the cells are made
  void Resume(int count);
  void AddItem() { Add(); }  // to be called when the owner's list has got one more message
  void Clear() { Resume(0); }

 protected:
  void OnLateUpdate() override;

 private:
  void ShowLoading(bool loads);
  bool isLoading_ = false;
};
