// How a team finds members, and enters its event.
#include "core/config/system_cfg.h"
#include "features/teams/teams_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "world/instance_entry.h"

void TeamsPanel::Match() {
  if (IsInTeam() || m_selectEventID <= 0) return;
  if (player_->Get(prop::TeamAutoMatch) != 0) Send(StopLookingForTeam{m_selectEventID});
  else Send(LookForTeam{m_selectEventID});
}
void TeamsPanel::TurnSearch() {
  if (!LeadsToTarget()) return;
  if (player_->Get(prop::TeamAutoMatch) != 0) Send(StopLookingForMates{m_curEventID});
  else Send(LookForMates{m_curEventID});
}
void TeamsPanel::StartEcruit() {
  constexpr double founded = 0.5;  // seconds until the server has made the team
  if (player_->Get(prop::TeamAutoMatch) == 0) CallLater(founded, {this, &TeamsPanel::TurnSearch});
}

// Shows the time until the server fills up the team.
void TeamsPanel::ShowTimeDown() {
  const int64_t began = player_->Get(prop::TeamAutoMatchTime);
  const int passed = int32_t(ServerTimeManager::GetServerTime() - began) / 1000,
            left = ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")) - passed;
  SetActive(ui.timeDown, began >= 1 && left > 0);
  if (began >= 1 && left > 0) SetLanguageTextFormat(ui.timeDown, "public_48", {left});
}

// Calls for members in the world chat. The message has a link to join the team.
void TeamsPanel::CallWorld() {
  if (!LeadsToTarget() || m_curEventID <= 0) return;
  auto rule = FindRule(m_curEventID);
  const auto randoms = SystemValue("HuanYeRandom", "RandomEvent");
  const bool IsHuanYe = std::ranges::any_of(Split(randoms, ','), [&](auto id) { return ParseInt(id) == m_curEventID; });
  if (!rule && !IsHuanYe) return;
  const int kind = rule ? ParseInt(rule->GetProp("EventDefine")) : int(EventDefine::HuanYe);
  const std::string levels = SystemValue("TeamWorldCall", "Play_" + std::to_string(kind));
  const auto parts = Split(levels, ',');
  if (parts.size() != 3) return;
  const int low = std::max(m_playerLevel - ParseInt(parts[0]), ParseInt(parts[2])),
            high = m_playerLevel + ParseInt(parts[1]);
  const std::string team = Format("{0},{1}", {int{HrefOfTeam}, player_->Get(prop::TeamID)});
  Send(CallForMates{
      m_curEventID, GameItemUtil::GetLanguageThenFormat("TeamWorldCall_" + std::to_string(kind), {low, high, team})});
}

void TeamsPanel::Enter() {
  if (!LeadsToTarget()) return;
  if (m_curEventID != Named::ThreeFords) GameItemUtil::EnterCloneSingle(player_, m_curEventID);
  else if (ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(m_curEventID))
    GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
  else GameItemUtil::EnterMobaClone(player_, m_curEventID);
  if (player_->Get(prop::TeamAutoMatch) > 0) Send(StopLookingForMates{m_curEventID});
}
