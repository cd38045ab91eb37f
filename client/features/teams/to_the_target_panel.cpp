/*
 * Shows the target's name and the team mates when the panel starts, then either closes or lets the
 * leader enter the event.
 */
#include "features/teams/portraits.h"
#include "tables/teams.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

// Tells the leader that the team is complete, and offers to enter the event.
class ToTheTargetPanel : public UIBase {
  void Init() override {
    SetBtnClick({node, "Exit"}, {this, [this] { Close(); }});
    SetBtnClick({node, "View1/FuncBtn/enter"}, {this, [this] { Enter(); }});
  }
  void OnStart() override {
    const std::string name = ConfigManager::Get<GameTargetLoader>()->GetTargetName(MainPlayer()->Get(prop::TeamTarget));
    SetText({node, "View1/targetName"}, name.empty() ? "" : GetLanguageText(name));
    // Runs until TeamPlace finds no further node, so the layout sets the number of places. Places
    // beyond the team's size are hidden.
    for (int row = 0; const Ref<Node> place = TeamPlace(node, row); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      SetActive(place, row < Team::Count());
      if (row < Team::Count()) ShowTeamMate(place, mate.roleKey, mate.name, mate.level);
    }
  }
  void Enter() {
    const int event = MainPlayer()->Get(prop::TeamTarget);
    // Other members and teams without a target stay on the panel, since Close comes after this
    // check.
    if (!Team::Leads() || event <= 0) return;
    GameItemUtil::EnterCloneSingle(MainPlayer(), event);
    Close();
  }
};
REGISTER(ToTheTargetPanel);
