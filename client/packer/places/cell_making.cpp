/*
 * Builds the level of low pieces for one ground cell, under the same names that the main level
 * lists for streaming. MakeCell narrows the place's pieces down to this cell, draws them by kind
 * and lays their shadows on the cell's own land. All points stay in the place's space, so the land
 * is shifted to the cell's corner before any height is looked up.
 */
#include "packer/places/ground.h"
#include "packer/places/level_making.h"

std::string CellLevel(const LevelPlan& plan, const Place::Cell& cell) {
  return plan.name + "_" + std::to_string(cell.x) + "_" + std::to_string(cell.z);
}
std::string CellBundle(const LevelPlan& plan, const Place::Cell& cell) {
  return "scenes/" + LowerCase(plan.name) + "/cell_" + std::to_string(cell.x) + "_" + std::to_string(cell.z) +
      ".bundle";
}

void MakeCell(NewBundle& bundle, const LevelPlan& plan, const Place& place, const Place::Cell& cell) {
  const Kit kit = Piece::ReadAll(kitFile, bundle.Read(kitFile));
  const float side = place.cellSize;
  const Box2 area{float(cell.x) * side, float(cell.z) * side, side, side};
  std::vector<Place::Pieces> small;
  // The loop copies each group, because spots outside the cell are erased from it and the place
  // has to stay unchanged for other cells.
  for (Place::Pieces pieces : place.pieces) {
    std::erase_if(pieces.at, [&](auto& spot) { return !area.Contains({spot.position.x, spot.position.z}); });
    if (!pieces.at.empty() && IsSmall(kit.at(pieces.kind))) small.push_back(std::move(pieces));
  }

  NodeData root = MakeNode("Terrain_" + std::to_string(cell.x) + "_" + std::to_string(cell.z));
  for (const Place::Pieces& pieces : small) root.Children.push_back(DrawnPieces(bundle, kit, pieces));

  // Just this cell's land is added, so a shadow corner past its edge finds no ground and takes the
  // height below the shadow's middle.
  Ground ground(place.size);
  ground.Add(*ReadLand(bundle, cell.file, "ground", side), {area.x, 0, area.y});
  const Ref<Mesh> shadows = ground.Shadows(kit, small, area);
  const std::string name = CellMesh(plan, cell, "near");
  bundle.Add(name, "Mesh", Mesh::Save(*shadows));
  if (!shadows->positions.empty()) {
    NodeData& node = root.Children.emplace_back(MakeNode("shadows"));
    node.Layer = "SmallBuild";
    node.Components = {MakeComponent(
        "MeshRenderer", {"mesh", bundle.Find("Mesh", name), "materials", bundle.Find("Material", "kit|shadow")})};
  }
  bundle.Add(CellLevel(plan, cell), "Level", Packed(std::vector{root}));
}
