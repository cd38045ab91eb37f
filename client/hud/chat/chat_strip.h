#pragma once  // To show the last lines of the chat in a small window: ChatStrip, the part chat_strip
#include "hud/chat/chat_control.h"
#include "net/subscriptions.h"
#include "services/chat/voice_bubble.h"
#include "ui/manifest.h"
#include "ui/text/ugui_rich_text.h"
#include "ui/widgets/shortcuts.h"

struct ChatInCityCellManifest {
  WIDGET(Rect, chatTrans);  // holds a written message
  WIDGET(UGUIRichText, text);
  WIDGET(SImage, channelIcon);
  WIDGET(Rect, voiceLayout);  // holds a voice message
  WIDGET(UGUIRichText, voiceSpeakerName);
  WIDGET(Text, voiceDuration);
};

// A line of the strip: the sender and the message. A tap on a link follows it. A tap beside it opens the line's
// channel.
class ChatInCityCell : public LoopViewPoolCell {
 public:
  ChatInCityCellManifest cellmanifest;

  void Init() override;
  void SetChannel(int channel);
  void SetText(const std::string& text);
  void SetVoiceMsg(const std::string& speaker, const ChatData& line);

 private:
  void IsVoice(bool isVoice);
  int chanel_ = 0;
};

// The last lines of all channels, or of one, in a small window. The player can enlarge it by a step; a tap opens the
// full chat. Add it to the panel's node:
//
//   strip = node->GetOrAdd<ChatStrip>(), strip->SetUp(ui.strip);     in Init
//   strip->Follow();                                                 in Register
class ChatStrip : public Component {
 public:
  struct Manifest {
    WIDGET(ChatControl, chatView);
    WIDGET(Rect, chatbg);  // `chatbg` and `chatRectTransform` grow with the strip
    WIDGET(Rect, chatRectTransform);
    WIDGET(TriggerListener, chatbgBtn);
    WIDGET(TriggerListener, expandChatBtn);
    WIDGET(TriggerListener, shrinkChatBtn);
  };
  static constexpr float Step = 110;  // canvas units

  void SetUp(const Manifest& widgets, CHAT_CHANNEL channel = CHAT_CHANNEL::Integrated);
  void Follow();
  void Fill();  // shows the messages so far; asks the server for them first if they haven't arrived
  void ChangeChatArea(bool expand);
  bool IsExpanded() const { return isExpanded_; }
  Callback<void()> onResized;
  float value1 = Step;   // how much it grows; to be set before SetUp
  bool isPlain = false;  // for the old main screen: shows lines unchanged, and no voice messages

 private:
  void Refill() { ui.chatView->Resume(int(Lines().size())); }
  void OnChatData(GameEventTypes, QuickVarList& args);
  void OnChatItem(Ref<LoopViewPoolCell> cell, int index);
  void OnLateUpdate() override {
    if (UpdateHeight()) onResized();
  }
  bool UpdateHeight();  // returns whether the height changed, as with another screen size

  const ChatModuleManager::Lines& Lines() const { return ChatModuleManager::GetChatData(int(channel_)); }

  Manifest ui;
  CHAT_CHANNEL channel_ = CHAT_CHANNEL::Integrated;
  bool isExpanded_ = false;  // at first as in the sheet
  float height_ = 0, listHeight_ = 0;  // while it is small
  Subscriptions changes_;
};
