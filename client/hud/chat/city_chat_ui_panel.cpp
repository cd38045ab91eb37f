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
  Ref<ChatStrip> strip;
  Ref<TalkRecorder> talk;
  bool hasMicrophone_ = false;
  double bannerUntil_ = 0;
  float bannerHeight_ = 0;  // the banner's height above the small strip
  int m_channel = int(CHAT_CHANNEL::World);
  std::vector<int> m_chatTabList;

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    strip = node->GetOrAdd<ChatStrip>();
    strip->SetUp(ui.strip);
    bannerHeight_ = ui.richTrans->AnchoredPosition().y - (strip->IsExpanded() ? ChatStrip::Step : 0);
    strip->onResized = {this, &CityChatUIPanel::OnResized};
    SetBtnClick(ui.settingBtn, {this, [] { OpenPanel("ChatSettingPanel"); }});
    ui.tabscrollview->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->node->name = std::to_string(m_chatTabList[size_t(index)]);
      SetText(cell.As<CityChatTabCell>()->ui.btnlabel, NameOf(m_chatTabList[size_t(index)]));
    }});
    talk = node->GetOrAdd<TalkRecorder>();
    if (ui.voiceObj) talk->indicator = ui.voiceObj->node;
  }
  void OnStart() override {
    SetChannel(int(CHAT_CHANNEL::World));
    PaidChat paid;
    if (ChatModuleManager::TryGetPaidChat(-1, paid)) SetPaidChat(paid);
  }
  void Register() override {
    strip->Follow();
    Listen<ChatLine>({this, [this](const ChatLine& said) {
      KeepBanner();
      if (said.channel == int(CHAT_CHANNEL::Paid)) SetPaidChat({said.words.speaker, said.words.text});
    }});
    Listen<SystemLine>({this, &CityChatUIPanel::KeepBanner});
  }

  // ---- voice messages

  void OnPressVoiceBtn() {
    if (!VoiceManager::AudioToolsIsRecording() && !HasMicrophone()) return;
    talk->Press({this, [channel = m_channel](const std::string& said) {
      if (ChatModuleManager::MayTalkToWorld("text_worldtalk_fail")) Send(SpeakInChat{channel, 1, said});
    }});
  }
  bool HasMicrophone() {  // without the permission, asks for it; the current voice message is lost
    static const std::string microphone = "android.permission.RECORD_AUDIO";
    if (!hasMicrophone_) hasMicrophone_ = HostBridge::Call("CheckSelfPermission", {microphone});
    if (hasMicrophone_) return true;
    HostBridge::Call("RequestPermission", {microphone});
    LogInfo("----- RequestPermission " + microphone);
    return false;
  }
  void OnVoiceBtnUp() { talk->Release(); }
  void OnExitVoiceBtn() { talk->Slide(false); }
  void OnEnterVoiceBtn() { talk->Slide(true); }
  static std::string NameOf(int channel) {
    return GameItemUtil::GetLanguage("chat_channel_" + std::to_string(channel));
  }
  void SetChannel(int channel) {
    m_channel = channel;
    SetText(ui.channelText, NameOf(channel));
    OnChannelExitBtnClick();
  }
  void OnChannelExitBtnClick() { SetActive(ui.channelTrans, false); }
  void OnChannelOpenBtnClick() {
    using enum CHAT_CHANNEL;
    m_chatTabList = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
    std::erase_if(m_chatTabList, [](int channel) {  // channels that players can't write to, or that need a receiver
      return std::ranges::count(
                 std::initializer_list{int(Visualrange), int(Scene), int(TeamInfo), int(System), int(Paid)}, channel) >
          0;
    });
    SetActive(ui.channelTrans, true);
    ui.tabscrollview->Resume(int(m_chatTabList.size()));
  }
  void OnTabBtnClick(int, Ref<Node> tab) { SetChannel(m_chatTabList.at(size_t(ui.tabscrollview->GetIndex(tab)))); }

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
    if (bannerUntil_ == 0 || FrameClock::Now() < bannerUntil_) return;
    bannerUntil_ = 0;
    ChatModuleManager::PaidChatStatus = false;
    ShowBanner(false);
  }
  void ShowBanner(bool isShown) {
    SetActive(ui.richTrans, isShown);
    SetCityFunctionLimitPos();
  }

  // ---- the size of the chat

  void OnResized() {
    ui.richTrans->SetAnchoredPosition(
        {ui.richTrans->AnchoredPosition().x, bannerHeight_ + (strip->IsExpanded() ? ChatStrip::Step : 0)});
    SetCityFunctionLimitPos();
  }
  void SetCityFunctionLimitPos() {  // moves the events of the day out of the chat's way
    const bool hasBanner = ui.richTrans->node->IsActiveSelf();
    CallPanel("CityFunctionIconUIPanel", "StateSetLimitPos", {!strip->IsExpanded(), hasBanner});
  }
};
REGISTER(CityChatUIPanel);
