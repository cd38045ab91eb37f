// What a player can do with somebody who speaks in the chat.
#include "features/chat/chat_ui_panel.h"
#include "net/cross_manager.h"
#include "platform/device/device.h"
#include "services/chat/social.h"

void ChatUIPanel::OnClickPlayer(int, Ref<Node> portrait) {
  if (CrossManager::isCross()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000276");
  Ref<ChatContentCell> cell = portrait->GetAbove<ChatContentCell>();
  if (!cell || cell->line.speakerName.empty() || cell->line.speaker == CHAT_SPEAKER::ROLE) return;
  target_ = cell->line.speakerName;
  playerKey = cell->line.rolekey;
  SetText(ui.targetName, PlainText(target_));
  Social::ShowWays(ui.Menu->node, target_);
  SetActive(ui.Menu, true);
}

void ChatUIPanel::CopyName() {
  Device::SetClipboard(target_);
  CloseMenu();
}
void ChatUIPanel::CheckEquip() {
  Social::LookAt(target_);
  CloseMenu();
}
void ChatUIPanel::InviteToTeam() {
  Social::Invite(target_);
  CloseMenu();
}
void ChatUIPanel::AddFriend() {
  Social::Befriend(target_);
  CloseMenu();
}
void ChatUIPanel::MoveToBlacklist() {
  Social::Block(target_);
  CloseMenu();
}
void ChatUIPanel::Unblock() {
  Social::Unblock(target_);
  CloseMenu();
}
void ChatUIPanel::GiveGift() {
  Social::GiveFlowers(target_);
  CloseMenu();
}
void ChatUIPanel::ChatSecret() {
  Social::Whisper(target_, playerKey);
  CloseMenu();
}
