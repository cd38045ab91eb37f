#pragma once
#include "hud/chat/chat_control.h"

// The lines of a talk between two. All of them have cells, to be scrolled through; they are made one a frame, and seen
// once all are there.
class ChatView : public ChatControl {
 public:
  FIELD(Ref<Node>, loadingContent);  // shown meanwhile
  void Resume(int count);
  void AddItem() { Add(); }  // the owner's list has got one more line
  void Clear() { Resume(0); }

 protected:
  void OnLateUpdate() override;

 private:
  void ShowLoading(bool loads);
  bool isLoading_ = false;
};
