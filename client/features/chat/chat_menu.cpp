// The menu for a player who writes in the chat.
#include "features/chat/chat_ui_panel.h"
#include "net/cross_manager.h"
#include "platform/device/device.h"
#include "services/chat/social.h"
#include "tables/roles.h"

// The menu opens only for a line with a known role and a speaker's name, so lines without a
// speaker do nothing. The name and role ID are stored here because the menu's actions use them
// later.
void ChatUIPanel::OnClickPlayer(int, Ref<Node> portrait) {
  if (CrossManager::isCross()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000276");
  const ChatData& said = portrait->GetAbove<ChatContentCell>()->line;
  const auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(said.rolekey);
  if (!role || said.speakerName.empty()) return;
  target_ = said.speakerName;
  playerKey_ = role->ID;
  SetText(ui.targetName, PlainText(target_));
  SetActive(ui.Menu, true);
}
// Clearing the name prevents a later action from using the former player. The role ID stays until
// the next tap on a portrait.
void ChatUIPanel::CloseMenu() {
  SetActive(ui.Menu, false);
  target_.clear();
  Social::ForgetWhisper();
}

void ChatUIPanel::CopyName() { Device::SetClipboard(target_); }
void ChatUIPanel::CheckEquip() { Social::LookAt(target_); }
void ChatUIPanel::InviteToTeam() { Social::Invite(target_); }
void ChatUIPanel::AddFriend() { Social::Befriend(target_); }
void ChatUIPanel::MoveToBlacklist() { Social::Block(target_); }
void ChatUIPanel::GiveGift() { OpenPanel("GiveHuaPanel"); }
// A whisper needs the role ID as well as the name.
void ChatUIPanel::ChatSecret() { Social::Whisper(target_, playerKey_); }
