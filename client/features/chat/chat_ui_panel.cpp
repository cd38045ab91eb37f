#include "features/chat/chat_ui_panel.h"

#include "net/cross_controller.h"
#include "platform/anim/animator.h"
#include "ui/openings/chat.h"

struct ChatTabCellManifest {
  WIDGET(Text, btnlabel);
  WIDGET(TriggerListener, selectbtn);
  WIDGET(SImage, icon);
};
class ChatTabCell : public CellOf<ChatTabCellManifest> {};
REGISTER(ChatTabCell);
REGISTER(ChatUIPanel);

void ChatUIPanel::Init() {
  CrossControllerManager::CheckCrossController(node);
  TalkingPanel::Init();
  ReadManifest(ui);
  line.chatInput->text = *ChatModuleManager::Instance()->unsent;
  ui.chatControl->SetHandler({this, &ChatUIPanel::ShowLine});
  ui.tabscrollview->SetHandler({this, &ChatUIPanel::ShowTab});
  SetBtnSelect(ui.chatscrollctr, {this, [this] { ui.chatControl->ToEnd(); }});
  SetBtnClick(ui.m_paidTri, {this, [] { OpenPanel("TrumpetInpurtPanel"); }});
  SetBtnClick(ui.closeBtn, {this, [this] { Leave(); }});
  if (ui.chatTween)
    ui.chatTween->finished.Add({this, [this] {
      if (std::exchange(leaves_, false)) Close();
    }});
}
void ChatUIPanel::Destroy() {
  if (auto chat = ChatModuleManager::Existing()) chat->unsent = line.chatInput->text.Get();
}
void ChatUIPanel::Leave() {
  if (!ui.chatTween) return Close();
  leaves_ = true;
  ui.chatTween->ReversePlay();
}

void ChatUIPanel::OnIncreaseClick() {
  TalkingPanel::OnIncreaseClick();
  const Ref<Animator> moves = ui.chatTween ? ui.chatTween->node->Get<Animator>() : nullptr;
  if (moves) moves->Play(line.FunctionTrans->node->IsActiveSelf() ? "ChatUi_1" : "ChatUi_2", Animator::anyLayer, 0);
}

void ChatUIPanel::OnStart() {
  leaves_ = false;
  if (ui.chatTween) ui.chatTween->Play();
  m_chatTabList = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
  m_channelType = -1;
  SetActive(line.FunctionTrans, false);
  SetActive(ui.Menu, false);
  SetActive(line.QuickLanguageEdits, false);
  ChangeChatChannel(Given<SeeChat>().channel.value_or(int(CHAT_CHANNEL::System)));
  PaidChat latest;
  wait_time = 0;
  if (ChatModuleManager::TryGetPaidChat(-1, latest)) ShowPaid(latest);
}

void ChatUIPanel::Register() {
  TalkingPanel::Register();
  Listen(GameEventTypes::ChatData, {this, [this](GameEventTypes, QuickVarList&) { Follow(); }});
  Listen<ChatLine>({this, [this](const ChatLine& said) {
    if (said.channel == int(CHAT_CHANNEL::Paid)) ShowPaid({said.words.speaker, said.words.text});
  }});
  Listen(GameEventTypes::SystemMessage, {this, [this](GameEventTypes, QuickVarList&) { Follow(); }});
  Listen(GameEventTypes::ChatDatasReady, {this, [this](GameEventTypes, QuickVarList&) { Refill(); }});
}

void ChatUIPanel::OnUpdate() {
  const bool isAtNewest = ui.chatControl->verticalNormalizedPosition() <= 0.01f;
  if (isAtNewest && !ui.chatscrollctr->Selected()) ui.chatscrollctr->DoSelectDontExcute();
  if (!isAtNewest && ui.chatscrollctr->Selected()) ui.chatscrollctr->DoDeselect();
  wait_time -= FrameClock::FrameTime();
  SetActive(ui.richText, wait_time > 0 && ChatModuleManager::PaidChatStatus);
}

void ChatUIPanel::ShowPaid(const PaidChat& paid) {
  constexpr float seconds = 5;
  wait_time = seconds;
  ui.richText->SetText(ChatModuleManager::PaidText(paid));
}

// ---- channels and messages

void ChatUIPanel::ChangeChatChannel(int channel) {
  if (m_channelType == channel) return;
  m_channelType = channel;
  const bool isReadOnly = IsOnlyRead(channel);
  SetActive(ui.InputObj, !isReadOnly);
  SetActive(ui.Promit, isReadOnly);
  SetText(ui.Promit, GetLanguageText("system_ui_00"));
  ui.tabscrollview->ResumeInPlace(int(m_chatTabList.size()));
  Refill();
}
void ChatUIPanel::SelectTab(int, Ref<Node> tab) {
  ChangeChatChannel(m_chatTabList.at(size_t(ui.tabscrollview->GetIndex(tab))));
}
void ChatUIPanel::ShowTab(Ref<LoopViewPoolCell> cell, int index) {
  auto& tab = cell.As<ChatTabCell>()->ui;
  const int channel = m_chatTabList[size_t(index)];
  SetText(tab.btnlabel, GetLanguageText(NameOf(CHAT_CHANNEL(channel))));
  SetPhoto(tab.icon, Format("chat_{0}", {channel}));
  if (!tab.selectbtn) return;
  tab.selectbtn->AddEventListener(PointerKind::Click, {this, &ChatUIPanel::SelectTab});
  channel == m_channelType ? tab.selectbtn->DoSelectDontExcute() : tab.selectbtn->DoDeselect();
}

void ChatUIPanel::Refill() {
  seen_ = ChatModuleManager::Added(m_channelType);
  ui.chatControl->Resume(int(ChatModuleManager::GetChatData(m_channelType).size()));
}
void ChatUIPanel::Follow() {
  const int more = ChatModuleManager::Added(m_channelType) - seen_;
  if (more == 0) return;
  if (more != 1) return Refill();
  ++seen_;
  ui.chatControl->Add();
}
void ChatUIPanel::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  auto& lines = ChatModuleManager::GetChatData(m_channelType);
  if (index < 0 || index >= int(lines.size())) return cell->node->SetActive(false);
  const auto shown = cell.As<ChatContentCell>()->Show(lines[size_t(index)]);
  if (shown && shown->ui.player)
    shown->ui.player->AddEventListener(PointerKind::Click, {this, &ChatUIPanel::OnClickPlayer});
}
