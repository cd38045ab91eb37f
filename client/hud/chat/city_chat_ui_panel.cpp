#include "behaviour/links/hyperlink_manager.h"
#include "hud/chat/chat_control.h"
#include "services/chat/chat_markup.h"
#include "services/chat/chat_module_manager.h"
#include "services/chat/social.h"
#include "tables/chat.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

struct ChatInCityCellManifest {
  WIDGET(UGUIRichText, text);
  WIDGET(SImage, channelIcon);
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
};

// The last lines of all channels, below the world. A tap opens the chat itself.
class CityChatUIPanel : public UIBase {
  static constexpr float kStep = 110, kBannerTime = 5;  // canvas units; seconds after the last line of anybody

  CityChatUIPanelManifest ui;
  double bannerUntil_ = 0;
  bool expanded_ = false;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.chatbgBtn, {this, [](int, Ref<Node>) { OpenPanel("ChatUIPanel"); }});
    SetBtnClick(ui.settingBtn, {this, [](int, Ref<Node>) { OpenPanel("ChatSettingPanel"); }});
    SetBtnClick(ui.expandChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(true); }});
    SetBtnClick(ui.shrinkChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(false); }});
    ui.chatView->SetHandler({this, &CityChatUIPanel::OnChatItem});
  }
  void OnStart() override {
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
    row.cellmanifest.text->SetText((isSystem ? "" : ChatMarkup::Speaker(line.speakerName) + " ") + line.text);
  }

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
    SetActive(ui.expandChatBtn, !expand), SetActive(ui.shrinkChatBtn, expand), SetActive(ui.settingBtn, expand);
    Refill();
    SetCityFunctionLimitPos();
  }
  void SetCityFunctionLimitPos() { CallPanel("CityFunctionIconUIPanel", "StateSetLimitPos", {!expanded_, ui.richTrans->node->IsActiveSelf()}); }
};
REGISTER(CityChatUIPanel);
