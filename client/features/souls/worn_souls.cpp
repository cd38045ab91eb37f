/*
 * Joins souls with their table rows, so that callers get slot, object and row together.
 */
#include "features/souls/worn_souls.h"

#include "tables/named.h"

Row<SoulMainCfg> SoulRow(const Ref<NetObject>& soul) {
  return soul ? ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID()) : nullptr;
}
std::vector<SoulAt> SoulsIn(E_VIEW_ID_DEF id) {
  std::vector<SoulAt> souls;
  Ref<NetView> view = NetObjectManager::GetView(id);
  if (view)
    view->EnumerateOcuppied([&](int slot, const Ref<NetObject>& soul) {
      // A soul without a row is left out, so IsKindWorn can read config unchecked.
      if (auto config = SoulRow(soul)) souls.push_back({slot, soul, config});
      return true;
    });
  return souls;
}

Ref<NetObject> WornSoul(int place) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_SOUL_BOX);
  return box ? box->GetViewObject(place) : nullptr;
}

bool IsKindWorn(int kind) {
  // One shared bit is enough: kind 6 matches a worn soul whose MSType is 2.
  return std::ranges::any_of(
      SoulsIn(VIEW_ID_SOUL_BOX), [&](const SoulAt& worn) { return (worn.config->MSType & kind) > 0; });
}

int SoulPlaceOpensAt(int place) {
  auto row = ConfigManager::Get<SoulBoxCfgLoader>()->GetConfig(place);
  return row ? row->OpenLevel : 0;
}
