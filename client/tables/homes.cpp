/*
 * Tells which bag shows a thing, and whether an ID is a thing at all, by asking the soul, rune,
 * item and equipment tables. In HomeOf the first table that knows the ID decides, so the order of
 * the questions matters.
 */
#include "tables/homes.h"

#include "tables/companion_gear.h"
#include "tables/items.h"
#include "tables/runes.h"
#include "tables/souls.h"

E_VIEW_ID_DEF HomeOf(int thing) {
  if (ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing)) return VIEW_ID_SOUL_BAG;
  if (ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing)) return VIEW_ID_STAMP_BAG;
  if (auto item = GameItemUtil::GetItemMainCfg(thing))
    return item->Script == "Qmsht" ? VIEW_ID_QMSHT_BOX : VIEW_ID_EQUIP_BAG;
  auto piece = FindPiece(thing);
  // An ID that no table knows also ends in the equipment bag; IsThing tells the two cases apart.
  return piece && (piece->EquipType == "BeastMaterial" || GetEquipPos<BeastEquipType>(thing) > 0)
      ? VIEW_ID_GODBEAST_EQUIP_BAG
      : VIEW_ID_EQUIP_BAG;
}

bool IsThing(int id) {
  return GameItemUtil::GetItemMainCfg(id) || FindPiece(id) || ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(id) ||
      ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(id);
}
