/*
 * Shows a chat message in the child layout for its kind of speaker. ChatContentCell keeps the
 * message, picks the child and lets it fill its widgets, then decides whether the whole node is
 * visible.
 */
#include "kits/talk/chat_content_cell.h"

#include "behaviour/links/hyperlink_manager.h"
#include "services/chat/social.h"
#include "tables/roles.h"
#include "ui/widgets/shortcuts.h"

REGISTER(ChatContentCell);
REGISTER(ChatContentChildCell);
REGISTER(ChatOtherCell);
REGISTER(ChatOwnCell);
REGISTER(ChatSystemCell);

Ref<ChatContentChildCell> ChatContentCell::Show(const ChatData& shown) {
  Reset();
  line = shown;
  const auto child = GetChild<ChatContentChildCell>(int(line.speaker));
  if (child) child->Show(line);
  // System messages don't go through the block list, so a blocked name can't hide them.
  node->SetActive(line.speaker == CHAT_SPEAKER::SYSTEM || !Social::IsBlocked(line.speakerName));
  return child;
}

void ChatContentChildCell::Init() {
  ui.text->onHrefClick = {this, [](const std::string& link) { HyperlinkManager::OnClickHref(link); }};
}

void ChatContentChildCell::Show(const ChatData& line) {
  ui.text->SetText(line.text);
  SetActive(ui.SysIcon, line.speaker == CHAT_SPEAKER::SYSTEM);
  // System messages end here, without name, portrait or voice. Channel 3 takes the picture chat_3.
  if (line.speaker == CHAT_SPEAKER::SYSTEM) return SetPhoto(ui.SysIcon, Format("chat_{0}", {line.channel}));
  if (ui.voiceLayout) VoiceBubble::On(ui.voiceLayout->node)->Show(line);
  SetText(ui.voiceDuration, line.voiceDuration + "s");
  SetText(ui.roleName, PlainText(line.speakerName));
  SetVIPLevel(line.vipLevel);
  if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(line.rolekey))
    SetPhoto(ui.roleImg, role->ProfPhoto);
}
void ChatContentChildCell::SetVIPLevel(int level) {
  if (!ui.VIPImg1 || !ui.VIPImg2) return;
  SetActive(ui.VIPImg1, level > 9);
  // Level 12 shows yellow_1 and yellow_2, level 105 yellow_0 and yellow_5. Below 10 the tens image
  // is hidden.
  SetPhoto(ui.VIPImg1, Format("yellow_{0}", {level / 10 % 10}));
  SetPhoto(ui.VIPImg2, Format("yellow_{0}", {level % 10}));
}
