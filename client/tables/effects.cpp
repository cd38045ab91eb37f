/*
 * Parses the texts of an effect into vectors and ID lists once, while the table is loaded, so that
 * users of a row needn't parse them again. It also finds an effect by the number of its model.
 */
#include "tables/effects.h"

REGISTER(EffectCfgLoader);

static Vec3 ReadPoint(std::string_view text) {  // missing numbers are 0
  Vec3 point{0};
  auto parts = Split(text, ',');
  // The limit of 3 keeps extra numbers from being written past the vector; "1,2" gives (1, 2, 0).
  for (size_t i = 0; i < parts.size() && i < 3; ++i) point[int(i)] = float(ParseDouble(parts[i]));
  return point;
}

static std::vector<int> ReadIds(std::string_view text) {
  std::vector<int> ids;
  for (std::string_view part : Split(text, ','))
    if (int id = ParseInt(part)) ids.push_back(id);
  return ids;
}

void EffectCfg::Init() {
  OnBeginPlayArray = ReadIds(OnBeginPlay);
  OnEndPlayArray = ReadIds(OnEndPlay);
  LocalPositionVec3 = ReadPoint(LocalPosition);
  LocalRotationVec3 = ReadPoint(LocalRotation);
  ShowPositionVec3 = ReadPoint(ShowPosition);
  ShowRotationVec3 = ReadPoint(ShowRotation);
  LocalScaleVec3 = ReadPoint(LocalScale);
  // A scale of zero would make the effect vanish, so it becomes 1. This applies only if all three
  // numbers are 0; "1,0,0" stays as it is.
  if (LocalScaleVec3 == Vec3(0)) LocalScaleVec3 = Vec3(1);
}

void EffectCfgLoader::ReadRow(EffectCfg& row) {
  // Parsing comes first so that the base class receives a complete row.
  row.Init();
  LoaderOf::ReadRow(row);
}

Row<EffectCfg> EffectCfgLoader::GetConfigByModelName(int model) const {
  const std::string name = std::to_string(model);
  for (auto& [id, row] : GetData())
    if (row.AssetName == name) return &row;
  return nullptr;
}
