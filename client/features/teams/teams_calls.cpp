// How a team finds people, and sets out.
#include "core/config/system_cfg.h"
#include "features/teams/teams_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

void TeamsPanel::Match(const Ref<Node>&) {
  if (Team::Exists() || m_selectEventID <= 0) return;
  if (IsSearchingHere()) Send(StopLookingForTeam{m_selectEventID});
  else Send(LookForTeam{m_selectEventID});
}
void TeamsPanel::StartOrStopecruit(const Ref<Node>&) {
  const bool isSearching = player_->Get(prop::TeamAutoMatch) != 0;
  if (!Team::Leads() || Team::Target() <= 0) return;
  if (isSearching) Send(StopLookingForMates{Team::Target()});
  else Send(LookForMates{Team::Target()});
}
void TeamsPanel::StartEcruit() { StartRoutine(Recruit(), "Recruit"); }
Routine TeamsPanel::Recruit() {
  co_await Seconds(0.5);  // the team is founded meanwhile
  if (player_->Get(prop::TeamAutoMatch) == 0) StartOrStopecruit(nullptr);
}

// Until the server fills the team up.
void TeamsPanel::ShowTimeDown() {
  const int64_t began = player_->Get(prop::TeamAutoMatchTime);
  const int64_t left =
      ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")) - (ServerTimeManager::GetServerTime() - began) / 1000;
  SetActive(ui.timeDown, began >= 1 && left > 0);
  if (began >= 1 && left > 0) SetLanguageTextFormat(ui.timeDown, "public_48", {left});
}

// The text has a link that asks to join.
void TeamsPanel::CallWorld(const Ref<Node>&) {
  const int event = Team::Target();
  if (!Team::Leads() || event <= 0) return;
  auto rule = FindRule(event);
  const auto randoms = SystemValue("HuanYeRandom", "RandomEvent");
  const bool isRandom = std::ranges::any_of(Split(randoms, ','), [&](auto id) { return ParseInt(id) == event; });
  if (!rule && !isRandom) return;
  const int kind = rule ? ParseInt(rule->GetProp("EventDefine")) : int(EventDefine::HuanYe);
  const std::string levels = SystemValue("TeamWorldCall", "Play_" + std::to_string(kind));
  const auto parts = Split(levels, ',');
  if (parts.size() != 3) return;
  const int own = player_->Get(prop::Level), low = std::max(own - ParseInt(parts[0]), ParseInt(parts[2])),
            high = own + ParseInt(parts[1]);
  const std::string team = Format("{0},{1}", {int{HrefOfTeam}, player_->Get(prop::TeamID)});
  const std::string ofEvent = "TeamWorldCall_" + std::to_string(event),
                    ofKind = "TeamWorldCall_" + std::to_string(kind);
  const std::string& text = GameItemUtil::GetLanguage(ofEvent).empty() ? ofKind : ofEvent;
  Send(CallForMates{event, GameItemUtil::GetLanguageThenFormat(text, {low, high, team})});
}

void TeamsPanel::SetOut(int event) {
  if (event != Named::ThreeFords)
    TeamEntry::SetOutThen(event, [event] { GameItemUtil::EnterCloneSingle(MainPlayer(), event); });
  else if (ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(event))
    GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
  else GameItemUtil::EnterMobaClone(MainPlayer(), event);
}
void TeamsPanel::Enter(const Ref<Node>&) {
  const int event = Team::Target();
  if (Team::Leads() && event > 0) SetOut(event);  // their search goes on until they are really there
}
void TeamsPanel::Urge(const Ref<Node>&) {
  if (Team::Exists() && Team::Target() > 0 && !Team::Leads()) Send(UrgeLeader{});
}
