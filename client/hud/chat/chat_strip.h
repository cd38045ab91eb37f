#pragma once  // To show the last lines of the chat in a small window: ChatStrip, the part chat_strip
#include "hud/chat/chat_control.h"
#include "net/subscriptions.h"
#include "services/chat/voice_bubble.h"
#include "ui/manifest.h"
#include "ui/text/ugui_rich_text.h"
#include "ui/widgets/shortcuts.h"

struct ChatInCityCellManifest {
  WIDGET(Rect, chatTrans);  // what was typed,
  WIDGET(UGUIRichText, text);
  WIDGET(SImage, channelIcon);
  WIDGET(Rect, voiceLayout);  // or said
  WIDGET(UGUIRichText, voiceSpeakerName);
  WIDGET(Text, voiceDuration);
};

// A line of the strip: who, and what. A tap on a link follows it, one beside it opens the line's channel.
class ChatInCityCell : public LoopViewPoolCell {
 public:
  ChatInCityCellManifest cellmanifest;

  void Init() override;
  void SetChannel(int channel);
  void SetText(const std::string& text);
  void SetVoiceMsg(const std::string& speaker, const ChatData& line);

 private:
  void IsVoice(bool isVoice);
  int chanel = 0;
};

// The last lines of all channels, or of one, in a small window that grows by a step; a tap opens the chat itself.
// Stands on the panel that it belongs to.
//
//   strip = node->GetOrAdd<ChatStrip>(), strip->SetUp(ui.strip);     in Init
//   strip->Follow();                                                 in Register
class ChatStrip : public Component {
 public:
  struct Manifest {
    WIDGET(ChatControl, chatView);
    WIDGET(Rect, chatbg);  // both grow
    WIDGET(Rect, chatRectTransform);
    WIDGET(TriggerListener, chatbgBtn);
    WIDGET(TriggerListener, expandChatBtn);
    WIDGET(TriggerListener, shrinkChatBtn);
  };
  static constexpr float Step = 110;  // canvas units

  void SetUp(const Manifest& widgets, CHAT_CHANNEL channel = CHAT_CHANNEL::Integrated);
  void Follow();
  void Fill();  // with what has been said; it is asked for first, where that hasn't come yet
  void ChangeChatArea(bool expand);
  bool IsExpanded() const { return isExpanded_; }
  Callback<void()> onResized;
  float value1 = Step;   // how much it grows; known before it is set up
  bool isPlain = false;  // that of the old main screen: each line as it came, without voices

 private:
  void Refill() { ui.chatView->Resume(int(Lines().size())); }
  void OnChatData(GameEventTypes, QuickVarList& args);
  void OnChatItem(Ref<LoopViewPoolCell> cell, int index);
  void OnLateUpdate() override {
    if (KeepHeight()) onResized();
  }
  bool KeepHeight();  // also when the screen takes another size; whether it had another one

  const ChatModuleManager::Lines& Lines() const { return ChatModuleManager::GetChatData(int(channel_)); }

  Manifest ui;
  CHAT_CHANNEL channel_ = CHAT_CHANNEL::Integrated;
  bool isExpanded_ = false;  // at first as its sheet has it
  float height_ = 0, listHeight_ = 0;  // of the small one
  Subscriptions changes_;
};
