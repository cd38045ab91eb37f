#pragma once  // To show a row with somebody's face, or a page over another one to choose somebody on: ShowPortrait, the parts person_row and people_page
#include "services/team.h"
#include "tables/roles.h"

// The face of a kind of player character; the one before stays for a kind that isn't there.
inline void ShowPortrait(WidgetOf<SImage> photo, int roleKey) {
  if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(roleKey)) SetPhoto(photo, role->ProfPhoto);
}

// The part "team_portrait": somebody of the team, with his face, name and level. None: there are no more places.
inline Ref<Node> TeamPlace(const Ref<Node>& panel, int index) {
  return panel->Find(Format("View2/player{0}", {index + 1}));
}
inline void ShowTeamMate(const Ref<Node>& place, int roleKey, const std::string& name, int level) {
  ShowPortrait({place, "photo_bg/photo"}, roleKey);
  SetText({place, "photo_bg/name"}, PlainText(name));
  SetText({place, "photo_bg/level"}, level);
  SetActive({place, "photo_bg"}, true);
}
