// Whom the player may invite, and who asks to join his team.
#include "features/teams/teams_panel.h"
#include "net/network_manager.h"
#include "records/friends.h"
#include "records/team.h"
#include "services/guild.h"

void TeamsPanel::ShowPeople(std::vector<PlayerInfo> people) {
  std::erase_if(people, [this](const PlayerInfo& who) {  // people of the village have another number in a team
    return TeamMembers::Has(player_, &TeamMembers::role, who.rguid) ||
        TeamMembers::Has(player_, &TeamMembers::name, who.name);
  });
  m_playerInfoList = std::move(people);
  ui.people->Resume(int(m_playerInfoList.size()));
}
void TeamsPanel::InviteTeam(int, Ref<Node> button) {
  Send(InviteMate{m_playerInfoList.at(size_t(ui.people->GetIndex(button))).rguid});
}

void TeamsPanel::IncreaseTeam() {
  SetActive(ui.InviteOpen, true);
  ui.around->DoSelect();  // which asks who is there
}
void TeamsPanel::ShowAround(const Ref<Node>&) {
  ShowPeople({});
  if (auto target = Target()) Send(SeePlayersAround{target->NeedLevel});
}
void TeamsPanel::ReadAround() {
  std::vector<PlayerInfo> people;
  for (const PlayersAround& who : PlayersAround::Of(player_))
    people.push_back({who.name, who.roleKey, who.profession, who.transferStage, who.level, who.role});
  ShowPeople(std::move(people));
}
void TeamsPanel::ShowFriends(const Ref<Node>&) {
  auto target = Target();
  std::vector<PlayerInfo> people;
  for (const Friends& who : Friends::Of(player_)) {
    const bool isFree = who.online != 0 && who.team < 1;
    if (target && isFree && who.level >= target->NeedLevel)
      people.push_back({who.name, who.roleKey, who.profession, who.transferStage, who.level, who.role});
  }
  ShowPeople(std::move(people));
}
void TeamsPanel::ShowGuild(const Ref<Node>&) {
  ShowPeople({});
  if (Guild::Exists()) Send(SeeGuild{Guild::Own()});
}
void TeamsPanel::OnGuild(const GuildInfo& guild) {
  auto target = Target();
  if (guild.card.m_guildGUID != Guild::Own() || !target) return;
  std::vector<PlayerInfo> people;
  for (const GuildMemItemInfo& who : guild.members)
    if (who.m_roleOnline != 0 && who.m_roleGUID != player_->Get(prop::RGuid) && who.m_roleLevel >= target->NeedLevel)
      people.push_back({who.m_roleName, who.m_roleKey, who.m_roleProf, 0, who.m_roleLevel, who.m_roleGUID});
  ShowPeople(std::move(people));
}

// ---- those who ask

void TeamsPanel::ShowRequests(const Ref<Node>&) {
  const int count = TeamRequests::Of(player_).Count();
  SetActive(ui.ApplyList, count > 0);
  if (count == 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000236");
  ui.requests->Resume(count);
}
void TeamsPanel::Agree(const Ref<Node>& button) {
  if (!Team::Leads()) return;
  if (Team::Players() >= Team::Most()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000236");
  Send(InviteMate{TeamRequests::Of(player_)[ui.requests->GetIndex(button)].name});
}
void TeamsPanel::Refuse(const Ref<Node>&) {
  if (Team::Leads()) Send(RefuseTeamRequests{});
  SetActive(ui.ApplyList, false);
}
