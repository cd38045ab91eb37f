/*
 * Splits the positions in both map tables into numbers and picks a hunting place that suits a
 * player's strength. That choice goes through the scenes, leaves out those that are excluded or
 * closed to the player, and compares the remaining places by defence and level.
 */
#include "tables/maps.h"

#include "net/fight_property.h"
#include "records/player_records.h"
#include "tables/scenes.h"

REGISTER(MapUICfgLoader);
REGISTER(MapPositionICfgLoader);

template <class T>
static void ReadPosition(T& row, std::string_view text) {
  auto parts = Split(text, ',');
  // A text with fewer than four parts leaves the row's separate fields as they are.
  if (parts.size() < 4) return;
  row.npcID = ParseInt(parts[0]);
  row.posX = float(ParseDouble(parts[1]));
  row.posY = float(ParseDouble(parts[2]));
  row.posZ = float(ParseDouble(parts[3]));
}
void MapUICfg::Init() { ReadPosition(*this, porisition); }
void MapPositionICfg::Init() { ReadPosition(*this, Position); }

int TotalDefence(NetObject& player) {
  return GameTools::GetFightPropertyInt(&player, "Def", "DefAdd", "DefMul", "TotalDefAdd", "TotalDefMul");
}

// Either the completed task or the level opens a scene. A LevelTask of 0 means that the level
// alone doesn't open it.
static bool IsOpenFor(NetObject& player, const SceneListCfg& scene) {
  return GameItemUtil::TaskIsComplete(scene.LockTask) ||
      (scene.LevelTask != 0 && scene.LevelTask <= player.Get(prop::Level));
}

Row<MapUICfg> MapUICfgLoader::FindOfflinePosition(NetObject& player) const {
  constexpr int withBosses[] = {501, 502, 510, 527};
  const int defence = TotalDefence(player);
  Row<MapUICfg> best;
  for (auto& [scene, rows] : scenes_.Entries()) {
    auto place = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
    if (std::ranges::find(withBosses, scene) != std::end(withBosses) || !place || !IsOpenFor(player, *place)) continue;
    // The player's defence must exceed Def, and then the highest MinLevel wins. With a defence of
    // 500, places with Def 400, 450 and 500 and levels 30, 40 and 50 give the one for level 40. Of
    // equal levels the first stays.
    for (auto& [id, row] : rows.Entries())
      if (ParseInt(row.Def) < defence && (!best || ParseInt(row.MinLevel) > ParseInt(best->MinLevel))) best = &row;
  }
  return best;
}
