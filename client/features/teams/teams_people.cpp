// Players to invite, and players who want to join the team.
#include "features/teams/teams_panel.h"
#include "net/network_manager.h"
#include "records/friends.h"
#include "records/team.h"
#include "services/guild.h"

// Draws a cell for both lists; the request cell derives from the invite cell, so the same cast
// fits. In format, {0} is the profession and {1} the level.
void TeamsPanel::ShowPerson(const Ref<LoopViewPoolCell>& cell, const PlayerInfo& who, const char* format) {
  auto& row = cell.As<TeamsInviteCell>()->ui;
  SetText(row.name, PlainText(who.name));
  SetText(row.level, Format(format, {Team::Profession(who.prof, who.transfer), who.level}));
  ShowPortrait(row.photo, who.roleKey);
}
void TeamsPanel::InviteTeam(int, Ref<Node> button) {
  // Invites by rguid, whereas Operation_button and Agree invite by name.
  if (const PlayerInfo* who = playerInfoList_.At(button)) Send(InviteMate{who->rguid});
}

void TeamsPanel::IncreaseTeam() {
  SetActive(ui.InviteOpen, true);
  ShowAround();
}
void TeamsPanel::ShowAround() {
  whom_ = Whom::Around;
  ui.around->DoSelect();
  // Clears the people of the previous tab at once, since the new ones arrive later in OnAround, or
  // not at all without a target.
  playerInfoList_.Open({});
  auto target = curEventID_ >= 0 ? Target() : nullptr;
  if (!target) return;
  // The record name goes into the same set as the team records, so opening this tab repeatedly
  // keeps one listener until the panel closes.
  if (recordNameSet_.insert(PlayersAround::Record).second)
    changes_.Listen<PlayersAround>(player_, NetObject::RecordCallback{this, &TeamsPanel::OnAround});
  Send(SeePlayersAround{target->NeedLevel});
}
void TeamsPanel::OnAround(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
  using enum NetObjectRecordChangeTypes;
  // ClientRefresh counts as an answer here, while OnSceneTeams skips it.
  if (change != SetValue && change != ClientRefresh) return;
  if (whom_ != Whom::Around) return;  // the player has selected another tab before the answer came
  std::vector<PlayerInfo> people;
  for (const PlayersAround& who : PlayersAround::Of(player_))
    people.push_back({who.name, who.roleKey, who.profession, who.transferStage, who.level, who.role});
  playerInfoList_.Open(std::move(people));
}
void TeamsPanel::ShowFriends() {
  whom_ = Whom::Friends;
  if (Friends::Of(player_).Count() == 0) return playerInfoList_.Open({});
  auto target = Target();
  if (!target) return;
  std::vector<PlayerInfo> people;
  // Keeps friends who are online, have no team and reach the target's level: for NeedLevel 30, a
  // friend at 29 is left out.
  for (const Friends& who : Friends::Of(player_))
    if (who.online != 0 && who.team < 1 && who.level >= target->NeedLevel)
      people.push_back({who.name, who.roleKey, who.profession, who.transferStage, who.level, who.role});
  playerInfoList_.Open(std::move(people));
}
void TeamsPanel::ShowGuild() {
  whom_ = Whom::Guild;
  // The members come in a GuildInfo message, and OnGuild fills the list. Without a guild nothing
  // will come, so the list is emptied here.
  if (Guild::Exists()) Send(SeeGuild{Guild::Own()});
  else playerInfoList_.Open({});
}
void TeamsPanel::OnGuild(const GuildInfo& guild) {
  // Drops an answer that comes after the player has left the guild tab, as it would overwrite the
  // other tab's people.
  auto target = whom_ == Whom::Guild ? Target() : nullptr;
  if (!target) return;
  std::vector<PlayerInfo> people;
  // Unlike the friends' filter, this one must leave out the player, who is a member too, and it
  // doesn't check for a team. The transfer stage is passed as 0.
  for (const GuildMemItemInfo& who : guild.members)
    if (who.m_roleOnline != 0 && who.m_roleGUID != player_->Get(prop::RGuid) && who.m_roleLevel >= target->NeedLevel)
      people.push_back({who.m_roleName, who.m_roleKey, who.m_roleProf, 0, who.m_roleLevel, who.m_roleGUID});
  playerInfoList_.Open(std::move(people));
}

// ---- requests to join

void TeamsPanel::ShowRequests() {
  std::vector<PlayerInfo> people;
  // Leaves rguid at 0, because Agree needs only the name.
  for (const TeamRequests& who : TeamRequests::Of(player_))
    people.push_back({who.name, who.roleKey, who.profession, who.transferStage, who.level});
  requests_.Open(std::move(people));
  // The rows must be opened first, as their count decides whether the list is shown or a message
  // appears instead.
  SetActive(ui.ApplyList, requests_.Count() > 0);
  if (requests_.Count() == 0) GameItemUtil::ShowSystemMessageByLanguage("system_91000236");
}
void TeamsPanel::Agree(const Ref<Node>& button) {
  if (!Leads()) return;
  // A team holds 3, so with 3 members there is no room and the request stays unanswered.
  if (Team::Count() > 2) return GameItemUtil::ShowSystemMessageByLanguage("system_91000236");
  if (const PlayerInfo* who = requests_.At(button)) Send(InviteMate{who->name});
}
