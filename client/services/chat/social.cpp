/*
 * Offers what fits another player's name and opens private chats. Whisper opens the chat at once
 * for a recent contact. Otherwise it keeps the name in wanted_, asks the server for the contact,
 * and OnRecentChanged opens the chat when that row appears.
 */
#include "services/chat/social.h"

#include "core/panels.h"
#include "core/texts/language.h"
#include "records/chat.h"
#include "records/team.h"
#include "ui/openings/friends.h"
#include "ui/widgets/shortcuts.h"

REGISTER(Social);

void Social::ShowWays(const Ref<Node>& menu, const std::string& name) {
  const bool isBlocked = IsBlocked(name);
  // A blocked player must be unblocked before "befriend" is offered.
  SetActive({menu, "befriend"}, !isBlocked && !Friends::Has(MainPlayer(), name));
  SetActive({menu, "invite"}, !TeamMembers::Has(MainPlayer(), &TeamMembers::name, name));
  SetActive({menu, "block"}, !isBlocked);
  SetActive({menu, "unblock"}, isBlocked);
}

void Social::Open(const std::string& name) {
  OpenPanel("FriendSelectPanel");
  CallPanel("FriendChatPanel", "DoChatFromTarget", {name});
}

// Opens a private chat. If the player hasn't talked to the other one lately, the server must first add the contact.
void Social::Whisper(const std::string& name, int roleKey) {
  if (name.empty() || roleKey < 0 || !MainPlayer()) return;
  if (IsBlocked(name)) return GameItemUtil::ShowSystemMessageByLanguage("system_92001052");
  if (RecentContacts::Has(MainPlayer(), name)) return Open(name);
  Ref<Social> social = Instance();
  social->wanted_ = name;
  // Ends the listening of an earlier Whisper, so that one new row doesn't open the chat twice.
  social->recent_.EndAll();
  social->recent_.Listen<RecentContacts>(MainPlayer(), {social.get(), &Social::OnRecentChanged});
  Send(AddRecentContact{name, roleKey});
}
void Social::OnRecentChanged(
    Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  // ForgetWhisper empties wanted_, so a contact that is added later opens nothing.
  if (change == NetObjectRecordChangeTypes::AddRow && !wanted_.empty() &&
      RecentContacts::Of(player)[row].name == wanted_)
    Open(std::string(wanted_));
}
