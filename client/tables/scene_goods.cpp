/*
 * Sorts the decorations of a scene into a grid, so that those near a position are found by index
 * without a search. The first row of a table sets the size of the grid, and IndexOf needs it for
 * storing and for lookups alike.
 */
#include "tables/scene_goods.h"

REGISTER(SceneGoodsCfgLoader);

static Vec3 ReadNumbers(std::string_view text) {  // missing and unreadable numbers are 0
  Vec3 numbers(0);
  auto parts = Split(text, ',');
  for (int i = 0; i < 3 && i < int(parts.size()); ++i) numbers[i] = float(ParseDouble(parts[size_t(i)]));
  return numbers;
}

void SceneGoodsCfg::Init() {
  Position = ReadNumbers(position);
  Rotation = ReadNumbers(rotation);
  Scale = ReadNumbers(scale);
}

void SceneGoodsCfgLoader::AddLoader(const std::string& scene) {
  ReadBinary<SceneGoodsCfg>(
      scene + ".goods", {this, [this, scene](SceneGoodsCfg& row) { scenes_[scene].ReadRow(row); }});
}

void SceneGoodsCfgLoader::SceneGoodsInner::ReadRow(SceneGoodsCfg& row) {
  row.Init();
  if (!hasHeader) {
    hasHeader = true;
    cell = std::max(1.0f, row.Position.y);
    xCount = int(std::ceil(row.Scale.x / cell));
    zCount = int(std::ceil(row.Scale.z / cell));
    // Caps the memory that a header row can ask for; decorations whose index lies beyond the cap
    // are dropped.
    return squares.resize(size_t(std::clamp(xCount * zCount, 0, 1'000'000)));
  }
  const int index = IndexOf(row.Position);
  // The cast in IndexOf turns -0.5 into 0, and a large x would land in the next row of squares. A
  // z that is too large shows as an index past the end.
  const bool isInside = row.Position.x >= 0 && row.Position.z >= 0 && row.Position.x < float(xCount) * cell;
  if (isInside && index < int(squares.size())) squares[size_t(index)].push_back(std::move(row));
}

const SceneGoodsCfgLoader::Goods* SceneGoodsCfgLoader::GetAroundData(
    std::string_view scene, Vec3 position, int columns, int rows) const {
  auto found = scenes_.Find(scene);
  if (!found) return nullptr;
  // With 10 squares a row, square 32 and an offset of 1 column and -1 row give 32 + 1 - 10 = 23.
  const int index = found->IndexOf(position) + columns + found->xCount * rows;
  return index >= 0 && index < int(found->squares.size()) && !found->squares[size_t(index)].empty()
      ? &found->squares[size_t(index)]
      : nullptr;
}
