#include "kits/talk/chat_content_cell.h"

#include "behaviour/links/hyperlink_manager.h"
#include "services/chat/social.h"
#include "tables/roles.h"
#include "ui/widgets/shortcuts.h"

REGISTER(ChatContentCell);

void ChatContentCell::Init() {
  ReadManifest(ui);
  ui.text->onHrefClick = {this, [](const std::string& link) { HyperlinkManager::OnClickHref(link); }};
}

void ChatContentCell::Show(const ChatData& shown) {
  line = shown;
  const bool isSystem = line.speaker == CHAT_SPEAKER::SYSTEM;
  node->SetActive(isSystem || !Social::IsBlocked(line.speakerName));
  SetActive(ui.player, !isSystem);
  SetActive(ui.roleName, !isSystem);
  SetActive(ui.SysIcon, isSystem);
  SetActive(ui.vip, !isSystem && line.vipLevel > 0);
  ui.text->SetText(line.text);
  ui.voice->Show(line);
  if (isSystem) return SetPhoto(ui.SysIcon, Format("chat_{0}", {line.channel}));
  SetText(ui.roleName, PlainText(line.speakerName));
  SetText(ui.vip, Format("VIP {0}", {line.vipLevel}));
  if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(line.rolekey))
    SetPhoto(ui.roleImg, role->ProfPhoto);
}
