/*
 * Joins a chat strip, a banner for paid messages and a button for voice messages. The strip and
 * the banner take up room together, so a change of either is passed on through
 * SetCityFunctionLimitPos. A paid message shows the banner, chat and system lines put off its end,
 * and OnUpdate hides it. SetChannel sets where the next voice message goes.
 */
#include "core/texts/language.h"
#include "hud/chat/chat_strip.h"
#include "net/cross_controller.h"
#include "platform/device/host_bridge.h"
#include "services/chat/hold_to_talk.h"
#include "services/chat/voice_manager.h"
#include "tables/chat.h"
#include "ui/panel.h"

struct CityChatTabCellManifest {
  WIDGET(Text, btnlabel);
};
class CityChatTabCell : public CellOf<CityChatTabCellManifest> {};  // named after its channel
REGISTER(CityChatTabCell);

struct CityChatUIPanelManifest {
  ChatStrip::Manifest strip;
  WIDGET(TriggerListener, settingBtn);
  WIDGET(UGUIRichText, richText);  // paid messages
  WIDGET(Rect, richTrans);

  WIDGET(Rect, voiceObj);  // shown while the player records a voice message
  WIDGET(Text, channelText);  // the channel that gets the voice message
  WIDGET(Rect, channelTrans);
  WIDGET(LoopVerticalScrollView, tabscrollview, CityChatTabCell);
};

// The chat at the bottom of the main screen: its last lines, paid messages, and a button to hold for voice messages.
class CityChatUIPanel : public UIBase {
  HANDLER(OnPressVoiceBtn);
  HANDLER(OnVoiceBtnUp);
  HANDLER(OnExitVoiceBtn);
  HANDLER(OnEnterVoiceBtn);
  HANDLER(OnChannelOpenBtnClick);
  HANDLER(OnChannelExitBtnClick);
  HANDLER(OnTabBtnClick);

  static constexpr float kBannerTime = 5;  // seconds that the banner stays after the last paid message

  CityChatUIPanelManifest ui;
  Ref<ChatStrip> strip_;
  Ref<TalkRecorder> talk_;
  bool hasMicrophone_ = false;
  double bannerUntil_ = 0;
  float bannerHeight_ = 0;  // the banner's height above the small strip
  int channel_ = int(CHAT_CHANNEL::World);
  std::vector<int> chatTabList_;

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    strip_ = node->GetOrAdd<ChatStrip>();
    strip_->SetUp(ui.strip);
    // SetUp must have run, as it finds out whether the strip is expanded. OnResized adds the step
    // again: a banner at 260 above an expanded strip is stored as 150.
    bannerHeight_ = ui.richTrans->AnchoredPosition().y - (strip_->IsExpanded() ? ChatStrip::Step : 0);
    strip_->onResized = {this, &CityChatUIPanel::OnResized};
    SetBtnClick(ui.settingBtn, {this, [] { OpenPanel("ChatSettingPanel"); }});
    ui.tabscrollview->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->node->name = std::to_string(chatTabList_[size_t(index)]);
      SetText(cell.As<CityChatTabCell>()->ui.btnlabel, NameOf(chatTabList_[size_t(index)]));
    }});
    talk_ = node->GetOrAdd<TalkRecorder>();
    if (ui.voiceObj) talk_->indicator = ui.voiceObj->node;
  }
  void OnStart() override {
    SetChannel(int(CHAT_CHANNEL::World));
    PaidChat paid;
    if (ChatModuleManager::TryGetPaidChat(-1, paid)) SetPaidChat(paid);
  }
  void Register() override {
    strip_->Follow();
    Listen<ChatLine>({this, [this](const ChatLine& said) {
      // Runs for lines of every channel, so ordinary talk also keeps a visible banner up.
      KeepBanner();
      if (said.channel == int(CHAT_CHANNEL::Paid)) SetPaidChat({said.words.speaker, said.words.text});
    }});
    Listen<SystemLine>({this, &CityChatUIPanel::KeepBanner});
  }

  // ---- voice messages

  void OnPressVoiceBtn() {
    // While a recording is running, a press goes through without the permission check.
    if (!VoiceManager::AudioToolsIsRecording() && !HasMicrophone()) return;
    // Copies channel_ at the press, so choosing another tab during the recording doesn't redirect
    // the message.
    talk_->Press({this, [channel = channel_](const std::string& said) {
      if (ChatModuleManager::MayTalkToWorld("text_worldtalk_fail")) Send(SpeakInChat{channel, 1, said});
    }});
  }
  bool HasMicrophone() {  // without the permission, asks for it; the current voice message is lost
    static const std::string microphone = "android.permission.RECORD_AUDIO";
    // Only a granted permission is remembered. After a refusal, the next press checks and asks
    // again.
    if (!hasMicrophone_) hasMicrophone_ = HostBridge::Call("CheckSelfPermission", {microphone});
    if (hasMicrophone_) return true;
    HostBridge::Call("RequestPermission", {microphone});
    LogInfo("----- RequestPermission " + microphone);
    return false;
  }
  void OnVoiceBtnUp() { talk_->Release(); }
  void OnExitVoiceBtn() { talk_->Slide(false); }
  void OnEnterVoiceBtn() { talk_->Slide(true); }
  static std::string NameOf(int channel) {
    return GameItemUtil::GetLanguage("chat_channel_" + std::to_string(channel));
  }
  void SetChannel(int channel) {
    channel_ = channel;
    SetText(ui.channelText, NameOf(channel));
    OnChannelExitBtnClick();
  }
  void OnChannelExitBtnClick() { SetActive(ui.channelTrans, false); }
  void OnChannelOpenBtnClick() {
    using enum CHAT_CHANNEL;
    // The tabs' labels and OnTabBtnClick both index this list, so it changes only here, just
    // before the tabs are filled again.
    chatTabList_ = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
    std::erase_if(chatTabList_, [](int channel) {  // channels that players can't write to, or that need a receiver
      return std::ranges::count(
                 std::initializer_list{int(Visualrange), int(Scene), int(TeamInfo), int(System), int(Paid)}, channel) >
          0;
    });
    SetActive(ui.channelTrans, true);
    ui.tabscrollview->Resume(int(chatTabList_.size()));
  }
  // A negative index would become a huge size_t, for which at() throws instead of reading outside
  // the list.
  void OnTabBtnClick(int, Ref<Node> tab) { SetChannel(chatTabList_.at(size_t(ui.tabscrollview->GetIndex(tab)))); }

  // ---- paid messages

  void SetPaidChat(const PaidChat& paid) {
    ui.richText->SetText(ChatModuleManager::PaidText(paid));
    ShowBanner(true);
  }
  void KeepBanner() {
    ChatModuleManager::PaidChatStatus = true;
    bannerUntil_ = FrameClock::Now() + kBannerTime;
  }
  void OnUpdate() override {
    // 0 means that no time is running. A banner shown by OnStart therefore stays until a chat or
    // system line starts the time.
    if (bannerUntil_ == 0 || FrameClock::Now() < bannerUntil_) return;
    // Back to 0, so that the banner is hidden once and not again in every frame.
    bannerUntil_ = 0;
    ChatModuleManager::PaidChatStatus = false;
    ShowBanner(false);
  }
  void ShowBanner(bool isShown) {
    SetActive(ui.richTrans, isShown);
    // Has to follow SetActive, because it reads from the node whether the banner is shown.
    SetCityFunctionLimitPos();
  }

  // ---- the size of the chat

  void OnResized() {
    // Starts from the stored height and not from the current position, so repeated calls don't add
    // up: 150 becomes 260 when expanded and 150 again when small.
    ui.richTrans->SetAnchoredPosition(
        {ui.richTrans->AnchoredPosition().x, bannerHeight_ + (strip_->IsExpanded() ? ChatStrip::Step : 0)});
    SetCityFunctionLimitPos();
  }
  void SetCityFunctionLimitPos() {  // moves the events of the day out of the chat's way
    const bool hasBanner = ui.richTrans->node->IsActiveSelf();
    // The first value is true while the strip is small, the second while the banner is shown.
    CallPanel("CityFunctionIconUIPanel", "StateSetLimitPos", {!strip_->IsExpanded(), hasBanner});
  }
};
REGISTER(CityChatUIPanel);
