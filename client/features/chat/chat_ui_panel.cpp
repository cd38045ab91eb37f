/*
 * Shows the messages of one channel at a time and keeps the list in step with the chat manager,
 * which owns the messages. Changing the channel refills the list, while a single new message is
 * appended to it. For this, the panel compares the manager's count of added messages with the
 * count it has already shown. A paid message appears on its own for a few seconds, whichever
 * channel is open. The text in the input line goes to the manager when the panel is destroyed and
 * comes back in Init.
 */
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
  line_.chatInput->text = *ChatModuleManager::Instance()->unsent;
  ui.chatControl->SetHandler({this, &ChatUIPanel::ShowLine});
  ui.tabscrollview->SetHandler({this, &ChatUIPanel::ShowTab});
  SetBtnSelect(ui.chatscrollctr, {this, [this] { ui.chatControl->ToEnd(); }});
  SetBtnClick(ui.m_paidTri, {this, [] { OpenPanel("TrumpetInpurtPanel"); }});
  SetBtnClick(ui.closeBtn, {this, [this] { Leave(); }});
  if (ui.chatTween)
    ui.chatTween->finished.Add({this, [this] {
      // The tween can also finish after it opened the panel. Only Leave sets the flag, so only the
      // backward run closes, and the exchange resets the flag for next time.
      if (std::exchange(leaves_, false)) Close();
    }});
}
void ChatUIPanel::Destroy() {
  // The manager may be gone by now, and then the draft is dropped.
  if (auto chat = ChatModuleManager::Existing()) chat->unsent = line_.chatInput->text.Get();
}
// Without a tween there is no end to wait for, so the panel closes at once.
void ChatUIPanel::Leave() {
  if (!ui.chatTween) return Close();
  leaves_ = true;
  ui.chatTween->ReversePlay();
}

void ChatUIPanel::OnIncreaseClick() {
  // The base class handles the tap first. The animation below then depends on whether the area is
  // shown after that.
  TalkingPanel::OnIncreaseClick();
  const Ref<Animator> moves = ui.chatTween ? ui.chatTween->node->Get<Animator>() : nullptr;
  if (moves) moves->Play(line_.FunctionTrans->node->IsActiveSelf() ? "ChatUi_1" : "ChatUi_2", Animator::anyLayer, 0);
}

void ChatUIPanel::OnStart() {
  leaves_ = false;
  if (ui.chatTween) ui.chatTween->Play();
  chatTabList_ = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
  // No channel has this number. Without the reset, opening the panel again on the same channel
  // would return early from ChangeChatChannel and leave the old messages in the list.
  channelType_ = -1;
  SetActive(line_.FunctionTrans, false);
  SetActive(ui.Menu, false);
  SetActive(line_.QuickLanguageEdits, false);
  ChangeChatChannel(Given<SeeChat>().channel.value_or(int(CHAT_CHANNEL::System)));
  PaidChat latest;
  // This must come before ShowPaid, which starts the time again. In the other order the latest
  // paid message would be hidden at once.
  wait_time_ = 0;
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
  // Position 0 is the bottom of the list, where the newest message is. The small margin allows for
  // a scroll that stops just short of it.
  const bool isAtNewest = ui.chatControl->verticalNormalizedPosition() <= 0.01f;
  // The button is selected without running its action, since that would scroll the list by itself.
  // The checks of Selected limit this to the frames in which the state changes.
  if (isAtNewest && !ui.chatscrollctr->Selected()) ui.chatscrollctr->DoSelectDontExcute();
  if (!isAtNewest && ui.chatscrollctr->Selected()) ui.chatscrollctr->DoDeselect();
  wait_time_ -= FrameClock::FrameTime();
  SetActive(ui.richText, wait_time_ > 0 && ChatModuleManager::PaidChatStatus);
}

void ChatUIPanel::ShowPaid(const PaidChat& paid) {
  constexpr float seconds = 5;
  wait_time_ = seconds;
  ui.richText->SetText(ChatModuleManager::PaidText(paid));
}

// ---- channels and messages

void ChatUIPanel::ChangeChatChannel(int channel) {
  if (channelType_ == channel) return;
  channelType_ = channel;
  const bool isReadOnly = IsOnlyRead(channel);
  SetActive(ui.InputObj, !isReadOnly);
  SetActive(ui.Promit, isReadOnly);
  SetText(ui.Promit, GetLanguageText("system_ui_00"));
  // The tabs are redrawn to move the highlight. ShowTab compares with channelType_, so the new
  // channel must be stored before this.
  ui.tabscrollview->ResumeInPlace(int(chatTabList_.size()));
  Refill();
}
void ChatUIPanel::SelectTab(int, Ref<Node> tab) {
  ChangeChatChannel(chatTabList_.at(size_t(ui.tabscrollview->GetIndex(tab))));
}
void ChatUIPanel::ShowTab(Ref<LoopViewPoolCell> cell, int index) {
  auto& tab = cell.As<ChatTabCell>()->ui;
  const int channel = chatTabList_[size_t(index)];
  SetText(tab.btnlabel, GetLanguageText(NameOf(CHAT_CHANNEL(channel))));
  SetPhoto(tab.icon, Format("chat_{0}", {channel}));
  // The button is optional; a tab without one still gets its label and icon.
  if (!tab.selectbtn) return;
  tab.selectbtn->AddEventListener(PointerKind::Click, {this, &ChatUIPanel::SelectTab});
  channel == channelType_ ? tab.selectbtn->DoSelectDontExcute() : tab.selectbtn->DoDeselect();
}

void ChatUIPanel::Refill() {
  // The count is taken together with the messages, so that Follow measures from exactly what the
  // list shows.
  seen_ = ChatModuleManager::Added(channelType_);
  ui.chatControl->Resume(int(ChatModuleManager::GetChatData(channelType_).size()));
}
// An event may concern another channel, and then the difference is 0 and nothing happens. If seen_
// is 40 and the manager has counted 41, one line is appended. At 43, or if the count went down,
// the list is filled again.
void ChatUIPanel::Follow() {
  const int more = ChatModuleManager::Added(channelType_) - seen_;
  if (more == 0) return;
  if (more != 1) return Refill();
  ++seen_;
  ui.chatControl->Add();
}
void ChatUIPanel::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  auto& lines = ChatModuleManager::GetChatData(channelType_);
  // The messages may have become fewer since the list was filled, so a cell without a message is
  // hidden.
  if (index < 0 || index >= int(lines.size())) return cell->node->SetActive(false);
  const auto shown = cell.As<ChatContentCell>()->Show(lines[size_t(index)]);
  if (shown && shown->ui.player)
    shown->ui.player->AddEventListener(PointerKind::Click, {this, &ChatUIPanel::OnClickPlayer});
}
