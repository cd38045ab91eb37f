#include "figures/other_player.h"

#include "net/net_object_manager.h"

// Returns the kind of character that begins with that style. Otherwise returns the first one of that sex, or none.
static Row<RoleKeyCfg> RoleWith(int style, int sex) {
  auto roles = ConfigManager::Get<RoleKeyCfgLoader>();
  // Players of other kinds have learned the style later.
  if (auto own = roles->GetConfigByFaction(style, sex)) return own;
  for (auto& [id, role] : roles->GetData())
    if (role.Sex == sex) return &role;
  return nullptr;
}

Ref<NetObject> FigureOf(const PlayerLook& look) {
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  auto role = RoleWith(look.style, look.sex);
  for (auto [property, value] : {std::pair("RoleKey", role ? role->ID : look.sex + 1), {"Prof", role ? role->Prof : 0},
           {"Sex", look.sex}, {"Faction", look.style}, {"Body", look.body}, {"Head", look.head},
           {"Weapon", look.weapon}, {"Wing", look.wing}})
    figure->SetProp(property, value);
  figure->SetPropBool(prop::ShowWeaponMaxEffect, true);
  return figure;
}
