// How a team finds members, and enters its event.
#include "core/config/system_cfg.h"
#include "features/teams/teams_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "world/instance_entry.h"

// For players without a team. The property decides whether to start or stop, and isn't changed
// here.
void TeamsPanel::ToggleTeamSearch() {
  if (IsInTeam() || selectEventID_ <= 0) return;
  if (player_->Get(prop::TeamAutoMatch) != 0) Send(StopLookingForTeam{selectEventID_});
  else Send(LookForTeam{selectEventID_});
}
// The same switch for the leader of a team. It reads the same property, but sends the messages for
// a team and uses the team's event instead of the selected one.
void TeamsPanel::TurnSearch() {
  if (!LeadsTeamWithTarget()) return;
  if (player_->Get(prop::TeamAutoMatch) != 0) Send(StopLookingForMates{curEventID_});
  else Send(LookForMates{curEventID_});
}
void TeamsPanel::StartEcruit() {
  constexpr double founded = 0.5;  // seconds until the server has made the team
  // TurnSearch is a toggle and would stop a search that is already running, so it is only called
  // if there is none.
  if (player_->Get(prop::TeamAutoMatch) == 0) CallLater(founded, {this, &TeamsPanel::TurnSearch});
}

// Shows the time until the server fills up the team.
void TeamsPanel::ShowTimeDown() {
  const int64_t began = player_->Get(prop::TeamAutoMatchTime);
  // Milliseconds become whole seconds, rounded down: with an AddTime of 30 and 12500 ms gone, 12
  // have passed and 18 are left. Without a start time the result means nothing, so began is tested
  // again below.
  const int passed = int32_t(ServerTimeManager::GetServerTime() - began) / 1000,
            left = ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")) - passed;
  SetActive(ui.timeDown, began >= 1 && left > 0);
  if (began >= 1 && left > 0) SetLanguageTextFormat(ui.timeDown, "public_48", {left});
}

// Calls for members in the world chat. The message has a link to join the team.
void TeamsPanel::CallWorld() {
  if (!LeadsTeamWithTarget() || curEventID_ <= 0) return;
  auto rule = FindRule(curEventID_);
  const auto randoms = SystemValue("HuanYeRandom", "RandomEvent");
  // Events in this list may have no rule and then take their kind from EventDefine. Events with
  // neither can't be called for.
  const bool IsHuanYe = std::ranges::any_of(Split(randoms, ','), [&](auto id) { return ParseInt(id) == curEventID_; });
  if (!rule && !IsHuanYe) return;
  const int kind = rule ? rule->Int("EventDefine") : int(EventDefine::HuanYe);
  const std::string levels = SystemValue("TeamWorldCall", "Play_" + std::to_string(kind));
  const auto parts = Split(levels, ',');
  // Without exactly three numbers for this kind, no call is sent.
  if (parts.size() != 3) return;
  // The numbers are the levels below, the levels above, and the lowest level allowed. For
  // "5,10,30", a player of level 50 calls for 45 to 60, and one of level 32 for 30 to 42, not 27.
  const int low = std::max(playerLevel_ - ParseInt(parts[0]), ParseInt(parts[2])),
            high = playerLevel_ + ParseInt(parts[1]);
  const std::string team = Format("{0},{1}", {int{HrefOfTeam}, player_->Get(prop::TeamID)});
  Send(CallForMates{
      curEventID_, GameItemUtil::GetLanguageThenFormat("TeamWorldCall_" + std::to_string(kind), {low, high, team})});
}

void TeamsPanel::Enter() {
  if (!LeadsTeamWithTarget()) return;
  // Only ThreeFords has its opening time checked here and its own way in.
  if (curEventID_ != Named::ThreeFords) GameItemUtil::EnterCloneSingle(player_, curEventID_);
  else if (ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(curEventID_))
    GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
  else GameItemUtil::EnterMobaClone(player_, curEventID_);
  if (player_->Get(prop::TeamAutoMatch) > 0) Send(StopLookingForMates{curEventID_});
}
