#include "features/teams/portraits.h"
#include "tables/teams.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

struct ToTheTargetPanelManifest {
  WIDGET(Text, targetName);
  WIDGET(Rect, players);
};

// The team is complete: its leader may set out.
class ToTheTargetPanel : public UIBase {
  HANDLER(Enter);
  ToTheTargetPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const std::string name = ConfigManager::Get<GameTargetLoader>()->GetTargetName(MainPlayer()->Get(prop::TeamTarget));
    SetText(ui.targetName, name.empty() ? "" : GetLanguageText(name));
    const auto places = ui.players->node->Children();
    for (int row = 0; row < int(places.size()); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      SetActive(places[size_t(row)], row < Team::Count());
      if (row < Team::Count()) ShowTeamMate(places[size_t(row)], mate.roleKey, mate.name, mate.level);
    }
  }
  void Enter() {
    const int event = MainPlayer()->Get(prop::TeamTarget);
    if (!Team::Leads() || event <= 0) return;
    GameItemUtil::EnterCloneSingle(MainPlayer(), event);
    Close();
  }
};
REGISTER(ToTheTargetPanel);
