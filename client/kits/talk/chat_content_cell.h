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
  WIDGET(TriggerListener, player, "player");  // his portrait
  WIDGET(SImage, roleImg, "player/Image/icon");
  WIDGET(Text, roleName, "content/rolemsg/name");
  WIDGET(SImage, VIPImg1, "content/rolemsg/1");  // tens of his level,
  WIDGET(SImage, VIPImg2, "content/rolemsg/2");  // and units
  WIDGET(SImage, SysIcon, "icon");  // the channel, where the game itself speaks
};

// What somebody has written or said. Others, the player himself and the game have layouts of their own.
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

// A line of a talk, in the layout of whoever speaks. Lines of those whom the player has blocked take no room.
class ChatContentCell : public LoopViewPoolCell {
 public:
  ChatData line;
  Ref<ChatContentChildCell> Show(const ChatData& shown);
};
