/*
 * Reads the table of scenes and keeps its rows by the number in their ID. Init turns the packed
 * texts of a row into lists first, because the number it extracts is the key under which ReadRow
 * stores the row.
 */
#include "tables/scenes.h"

#include "core/texts/language.h"

REGISTER(SceneListCfgLoader);

static std::vector<Vec3> ReadPoints(std::string_view text) {
  std::vector<Vec3> points;
  if (text.empty()) return points;
  for (std::string_view entry : Split(text, ';')) {
    auto parts = Split(entry, ',');
    points.push_back({ParseDouble(parts[0]), parts.size() > 1 ? ParseDouble(parts[1]) : 0, 0});
  }
  return points;
}

void SceneListCfg::Init() {
  // Without a "_", find returns npos, and npos + 1 wraps around to 0.
  sceneID = ParseInt(std::string_view(ID).substr(ID.find('_') + 1));  // the whole text if there is no "_"
  worldPostionlist = ReadPoints(WorldPostion);
  mapPostionlist = ReadPoints(MapPostion);
  // Cleared because the loop appends: a second Init would otherwise double the keys.
  showLanguage.clear();
  if (!ShowLanguage.empty())
    for (std::string_view key : Split(ShowLanguage, ',')) showLanguage.emplace_back(key);
}

void SceneListCfgLoader::ReadRow(SceneListCfg& row) {  // a duplicate ID ends the reading of the table
  row.Init();
  rows_.Add(row.sceneID, std::move(row));
}

std::vector<int> SceneListCfgLoader::GetKeys() const {
  std::vector<int> keys;
  for (auto& [scene, row] : rows_.Entries()) keys.push_back(scene);
  return keys;
}

std::vector<std::string> SceneListCfgLoader::GetPortalScene() const {
  std::vector<std::string> ids;
  for (auto& [scene, row] : rows_.Entries())
    if (row.Portal == 1) ids.push_back(row.ID);
  return ids;
}
