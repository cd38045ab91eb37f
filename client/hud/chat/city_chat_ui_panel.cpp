#include "behaviour/links/hyperlink_manager.h"
#include "hud/chat/chat_control.h"
#include "services/chat/chat_markup.h"
#include "services/chat/hold_to_talk.h"
#include "services/chat/social.h"
#include "services/chat/voice_bubble.h"
#include "tables/chat.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

struct ChatInCityCellManifest {
  WIDGET(UGUIRichText, text);
  WIDGET(SImage, channelIcon);
  WIDGET(VoiceBubble, voice);
};

// A line of the strip: who, and what.
class ChatInCityCell : public LoopViewPoolCell {
 public:
  ChatInCityCellManifest cellmanifest;
  int chanel = 0;

  void Init() override {
    ReadManifest(cellmanifest);
    cellmanifest.text->onHrefClick = {this, [](const std::string& link) { HyperlinkManager::OnClickHref(link); }};
    cellmanifest.text->onClick = {this, [this] { OpenPanel("ChatUIPanel", UILAYER::NORMAL, {chanel}); }};
  }
  void SetChannel(int channel) {
    chanel = channel;
    SetPhoto(cellmanifest.channelIcon, Format("chat_{0}", {channel}));
  }
};
REGISTER(ChatInCityCell);

struct CityChatTabCellManifest {
  WIDGET(Text, btnlabel);
};
class CityChatTabCell : public CellOf<CityChatTabCellManifest> {};  // named by its channel
REGISTER(CityChatTabCell);

struct CityChatUIPanelManifest {
  WIDGET(ChatControl, chatView);
  WIDGET(Rect, chatbg);  // grows with the list in it
  WIDGET(TriggerListener, chatbgBtn);
  WIDGET(Text, quiet);  // before anybody has spoken
  WIDGET(TriggerListener, expandChatBtn);
  WIDGET(TriggerListener, shrinkChatBtn);
  WIDGET(TriggerListener, settingBtn);
  WIDGET(UGUIRichText, richText);  // what somebody has paid for
  WIDGET(Rect, richTrans);

  WIDGET(HoldToTalk, voiceBtn);
  WIDGET(TriggerListener, channelBtn);
  WIDGET(Text, channelText);  // who hears what is said
  WIDGET(Rect, channelTrans);
  WIDGET(LoopVerticalScrollView, tabscrollview, CityChatTabCell);
};

// The last lines of all channels, below the world. A tap opens the chat itself; a button is held to talk to a channel.
class CityChatUIPanel : public UIBase {
  HANDLER(ChooseChannel);
  HANDLER(HideChannels);

  static constexpr float kStep = 110, kBannerTime = 5;  // canvas units; seconds after the last line of anybody

  CityChatUIPanelManifest ui;
  double bannerUntil_ = 0;
  bool expanded_ = false;
  int m_channel = int(CHAT_CHANNEL::World);
  std::vector<int> m_chatTabList;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.chatbgBtn, {this, [](int, Ref<Node>) { OpenPanel("ChatUIPanel"); }});
    SetBtnClick(ui.settingBtn, {this, [](int, Ref<Node>) { OpenPanel("ChatSettingPanel"); }});
    SetBtnClick(ui.expandChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(true); }});
    SetBtnClick(ui.shrinkChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(false); }});
    ui.chatView->SetHandler({this, &CityChatUIPanel::OnChatItem});
    SetBtnClick(ui.channelBtn, {this, [this](int, Ref<Node>) { ShowTabScrollView(); }});
    ui.tabscrollview->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->node->name = std::to_string(m_chatTabList[size_t(index)]);
      SetText(cell.As<CityChatTabCell>()->ui.btnlabel, NameOf(m_chatTabList[size_t(index)]));
    }});
    ui.voiceBtn->onSaid = {this, [this](const std::string& said) {
      if (ChatModuleManager::MayTalkToWorld()) ChatModuleManager::SendToServerChat({m_channel, 1, said});
    }};
  }
  void OnStart() override {
    SetChannel(int(CHAT_CHANNEL::World));
    InitChat();
    PaidChat paid;
    SetActive(ui.richTrans, false);
    if (ChatModuleManager::PaidChatStatus && ChatModuleManager::TryGetPaidChat(-1, paid)) SetPaidChat(paid);
    SetCityFunctionLimitPos();
  }
  void Register() override {
    Listen(GameEventTypes::ChatDatasReady, {this, [this](GameEventTypes, QuickVarList&) { InitChat(); }});
    Listen(GameEventTypes::ChatData, {this, &CityChatUIPanel::OnChatData});
    Listen(SERVER_CUSTOMMSG_CHAT, {this, &CityChatUIPanel::OnServerChat});
    Listen(MainPlayer(), "blacklist_rec", {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { Refill(); }});
  }

  // ---- lines

  static const ChatModuleManager::Lines& Lines() { return ChatModuleManager::GetChatData(int(CHAT_CHANNEL::Integrated)); }
  void InitChat() { ChatModuleManager::ChatOnReady() ? Refill() : ChatModuleManager::InitCheckChatDatas(); }
  void Refill() {
    ui.chatView->Resume(int(Lines().size()));
    SetActive(ui.quiet, Lines().empty());
  }
  void OnChatData(GameEventTypes, QuickVarList& args) {
    const int channel = args.GetInt(0);
    if (channel != int(CHAT_CHANNEL::Secret) && ChatModuleManager::CheckChatData(channel, args.GetString(1))) Refill();
  }
  void OnChatItem(Ref<LoopViewPoolCell> cell, int index) {
    const bool isThere = index >= 0 && index < int(Lines().size());
    const ChatData line = isThere ? Lines()[size_t(index)] : ChatData();
    const bool isSystem = line.speaker == CHAT_SPEAKER::SYSTEM;
    cell->node->SetActive(isThere && (isSystem || !Social::IsBlocked(line.speakerName)));
    auto& row = *cell.As<ChatInCityCell>();
    row.SetChannel(line.channel);
    row.cellmanifest.voice->Show(line);
    row.cellmanifest.text->SetText((isSystem ? "" : ChatMarkup::Speaker(line.speakerName) + " ") + line.text);
  }

  // ---- the player's voice

  static std::string NameOf(int channel) { return GameItemUtil::GetLanguage("chat_channel_" + std::to_string(channel)); }
  void SetChannel(int channel) {
    m_channel = channel;
    SetText(ui.channelText, NameOf(channel));
    HideChannels();
  }
  void HideChannels() { SetActive(ui.channelTrans, false); }
  void ShowTabScrollView() {
    using enum CHAT_CHANNEL;
    m_chatTabList = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
    std::erase_if(m_chatTabList, [](int channel) {  // where nobody can speak, or not to those
      return std::ranges::count(std::initializer_list{int(Visualrange), int(Scene), int(TeamInfo), int(System), int(Paid)}, channel) > 0;
    });
    SetActive(ui.channelTrans, true);
    ui.tabscrollview->Resume(int(m_chatTabList.size()));
  }
  void ChooseChannel(int, Ref<Node> tab) { SetChannel(m_chatTabList.at(size_t(ui.tabscrollview->GetIndex(tab)))); }

  // ---- what somebody has paid for

  void SetPaidChat(const PaidChat& paid) {
    ui.richText->SetText(ChatModuleManager::PaidText(paid));
    SetActive(ui.richTrans, true);
    SetCityFunctionLimitPos();
  }
  void OnServerChat(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    ChatModuleManager::PaidChatStatus = true;
    bannerUntil_ = FrameClock::Now() + kBannerTime;
    if (args.GetInt(0) == int(CHAT_CHANNEL::Paid)) SetPaidChat({args.GetString(1), args.GetString(3)});
  }
  void OnUpdate() override {
    if (bannerUntil_ == 0 || FrameClock::Now() < bannerUntil_) return;
    bannerUntil_ = 0;
    ChatModuleManager::PaidChatStatus = false;
    SetActive(ui.richTrans, false);
    SetCityFunctionLimitPos();
  }

  // ---- its size

  void ChangeChatArea(bool expand) {
    if (std::exchange(expanded_, expand) == expand) return;
    const Vec2 step(0, expand ? kStep : -kStep);
    ui.chatbg->SetSizeDelta(ui.chatbg->SizeDelta() + step);
    ui.richTrans->SetAnchoredPosition(ui.richTrans->AnchoredPosition() + step);
    SetActive(ui.expandChatBtn, !expand), SetActive(ui.shrinkChatBtn, expand), SetActive(ui.settingBtn, expand), SetActive(ui.channelBtn, expand);
    Refill();
    SetCityFunctionLimitPos();
  }
  void SetCityFunctionLimitPos() { CallPanel("CityFunctionIconUIPanel", "StateSetLimitPos", {!expanded_, ui.richTrans->node->IsActiveSelf()}); }
};
REGISTER(CityChatUIPanel);
