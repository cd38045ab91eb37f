#pragma once
#include "hud/chat/chat_control.h"

// The lines of a talk between two. All of them have cells, to be scrolled through.
class ChatView : public ChatControl {
 public:
  FIELD(Ref<Node>, loadingContent);  // hidden once the lines are there
  void Resume(int count);
  void AddItem() { Add(); }  // the owner's list has got one more line
  void Clear() { Resume(0); }
};
