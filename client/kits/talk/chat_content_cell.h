#pragma once
#include "services/chat/voice_bubble.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"
#include "ui/text/ugui_rich_text.h"

struct ChatContentChildCellManifest {
  WIDGET(UGUIRichText, text, "content/msg/text");
  WIDGET(Rect, voiceLayout, "content/msg/voicelayout");
  WIDGET(Text, voiceDuration, "content/msg/voicelayout/voice/Text");
  WIDGET(TriggerListener, player, "player");  // the sender's portrait
  WIDGET(SImage, roleImg, "player/Image/icon");
  WIDGET(Text, roleName, "content/rolemsg/name");
  WIDGET(SImage, VIPImg1, "content/rolemsg/1");  // the tens digit of the VIP level
  WIDGET(SImage, VIPImg2, "content/rolemsg/2");  // the units digit
  WIDGET(SImage, SysIcon, "icon");  // the channel's icon, for messages of the game
};

// The content of a message. Other players, the player and the game each have their own layout.
class ChatContentChildCell : public CellOf<ChatContentChildCellManifest> {
 public:
  void Show(const ChatData& line);

 private:
  void Init() override;
  void SetVIPLevel(int level);
};
class ChatOtherCell : public ChatContentChildCell {};
class ChatOwnCell : public ChatContentChildCell {};
class ChatSystemCell : public ChatContentChildCell {};

// A message in a conversation, in the layout of its sender. Messages of blocked players take no room.
class ChatContentCell : public LoopViewPoolCell {
 public:
  ChatData line;
  Ref<ChatContentChildCell> Show(const ChatData& shown);
};
