#pragma once
#include "services/chat/voice_bubble.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"
#include "ui/text/ugui_rich_text.h"

// A line of a talk: who says it, and what. Lines of those whom the player has blocked take no room.

struct ChatContentCellManifest {
  WIDGET(UGUIRichText, text);
  WIDGET(TriggerListener, player);  // his portrait
  WIDGET(SImage, roleImg);
  WIDGET(Text, roleName);
  WIDGET(Text, vip);
  WIDGET(VoiceBubble, voice);
  WIDGET(SImage, SysIcon);  // the channel, where the game itself speaks
};

class ChatContentCell : public LoopViewPoolCell {
 public:
  ChatContentCellManifest ui;
  ChatData line;
  void Init() override;
  void Show(const ChatData& shown);
};
