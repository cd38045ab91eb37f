#pragma once  // To show a player's portrait in a list of people: ShowPortrait, the parts person_row and people_page
#include "services/team.h"
#include "tables/roles.h"

// Shows the portrait for a role key. Unknown keys leave the picture unchanged.
inline void ShowPortrait(WidgetOf<SImage> photo, int roleKey) {
  if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(roleKey)) SetPhoto(photo, role->ProfPhoto);
}

// The slot of a team member in the part "team_portrait", with portrait, name and level. None if there is no such slot.
inline Ref<Node> TeamPlace(const Ref<Node>& panel, int index) {
  return panel->Find(Format("View2/player{0}", {index + 1}));
}
inline void ShowTeamMate(const Ref<Node>& place, int roleKey, const std::string& name, int level) {
  ShowPortrait({place, "photo_bg/photo"}, roleKey);
  SetText({place, "photo_bg/name"}, PlainText(name));
  SetText({place, "photo_bg/level"}, level);
  SetActive({place, "photo_bg"}, true);
}
