/*
 * Turns the low pieces of a map into a table with a row per spot, and a template bundle per kind.
 * PlanGoods registers both with the packer. Its callbacks capture copies and read the place and
 * the kit again through the bundle they are given, so they don't depend on objects of the caller.
 * The table names a kind in its first column, and the template of that kind has the same name.
 */
#include "packer/places/goods_making.h"

#include "core/config/table_text.h"

// Writes a single square for all goods. The game only loads the squares next to the player and to the south, so with
// more squares, players walking north would see a bare field ahead.
static std::string GoodsTable(const Place& place, const Kit& kit) {
  auto row = [](const std::string& what, Vec3 at, float turn, Vec3 size) {
    auto numbers = [](Vec3 v) { return NumberText(v.x) + "," + NumberText(v.y) + "," + NumberText(v.z); };
    return what + "\t" + numbers(at) + "\t" + numbers({0, turn, 0}) + "\t" + numbers(size) + "\n";
  };
  // The first row is no piece: it puts the area at (0, size, 0) with the size as its scale on all
  // three axes. The rows of the pieces follow, with the turn as the middle number of the rotation.
  std::string text = "template\tposition\trotation\tscale\n" + row("area", {0, place.size, 0}, 0, Vec3(place.size));
  for (const Place::Pieces& pieces : place.pieces)
    if (IsSmall(kit.at(pieces.kind)))
      for (auto& spot : pieces.at) text += row(pieces.kind, spot.position, spot.turn, Vec3(spot.size));
  return text;
}

static NodeData Thing(NewBundle& bundle, const std::string& kind, const Piece& piece) {
  NodeData node = MakeNode(kind);
  node.Layer = "SmallBuild";
  node.Components = {MakeComponent(
      "MeshRenderer", {"mesh", bundle.Find("Mesh", "kit_" + kind), "materials", bundle.Find("Material", "kit|paper")})};
  for (const Piece::Area& shadow : piece.shadows) {
    // The shadow lies 0.04 above the origin of the thing, the same gap as for shadows on the
    // ground, so that the two surfaces don't coincide.
    node.Children.push_back(MakeNode("shadow", {{shadow.x, 0.04f, shadow.z}}));
    node.Children.back().Components = {MakeComponent("BlobShadow", {"size", Numbers({shadow.width, shadow.depth})})};
  }
  return node;
}

void PlanGoods(Packer& packer, const LevelPlan& plan, const Place& place) {
  const std::string table = plan.name + ".goods", file = "places/" + plan.place + ".json";
  packer.Add("configbin.bundle", {{table, "TextAsset"}}, [=](NewBundle& bundle) {
    const std::string text =
        GoodsTable(Place::Read(file, bundle.Read(file)), Piece::ReadAll(kitFile, bundle.Read(kitFile)));
    bundle.Add(table, "TextAsset", PackTable(*FindTable(table), text, [&](int line, const std::string& sentence) {
      bundle.Complain(table, line, sentence);
    }));
  });
  const Kit kit = Piece::ReadAll(kitFile, packer.Read(kitFile));
  for (const Place::Pieces& pieces : place.pieces)
    if (IsSmall(kit.at(pieces.kind)))
      packer.Add("scenebuild/" + plan.name + "/" + pieces.kind + ".bundle", {{pieces.kind, "NodeTemplate"}},
          [kind = pieces.kind](NewBundle& bundle) {
        AddTemplate(bundle, kind, Thing(bundle, kind, Piece::ReadAll(kitFile, bundle.Read(kitFile)).at(kind)));
      });
}
