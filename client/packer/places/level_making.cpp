/*
 * Assembles a whole level from the layout of a place: land, pieces, colliders, navigation mesh,
 * spawns, sounds and cameras. LevelMaking checks the layout in its constructor, then Make collects
 * top nodes in roots_ and packs them at the end. AddCells comes before AddSolids, because it fills
 * the ground that the navigation mesh is built from. Meshes are added to the bundle before nodes
 * look up their references. The free functions at the top are shared with the code that makes
 * cells and goods.
 */
#include "packer/places/level_making.h"

#include <cstdio>

#include "packer/places/ground.h"

// The middle word keeps the meshes of a cell apart: the level uses "ground", "water" and
// "shadows", while the small level of the same cell uses "near" for its own shadows.
std::string CellMesh(const LevelPlan& plan, const Place::Cell& cell, const char* what) {
  return plan.name + "_" + what + "_" + std::to_string(cell.x) + "_" + std::to_string(cell.z);
}

Ref<Mesh> ReadMesh(NewBundle& bundle, const std::string& file, std::string_view node) {
  const Gltf gltf("places/" + file, bundle.Read("places/" + file));
  int index = gltf.FindNode(node);
  return index < 0 ? nullptr : gltf.ReadMesh(gltf.nodes[size_t(index)].mesh);
}

// The model counts z from the north edge, so it is rotated by 180 degrees.
Ref<Mesh> ReadLand(NewBundle& bundle, const std::string& file, const char* node, float depth) {
  // In a cell of depth 64, a point at (-5, 2, 10) moves to (5, 2, 54). Normals are turned but not
  // shifted. As both x and z change sign, this is a rotation and no mirroring, so the order of the
  // triangles' corners stays right.
  Ref<Mesh> mesh = ReadMesh(bundle, file, node);
  if (!mesh) return nullptr;
  for (Vec3& v : mesh->positions) v = {-v.x, v.y, depth - v.z};
  for (Vec3& v : mesh->normals) v = {-v.x, v.y, -v.z};
  mesh->FitBounds();
  return mesh;
}

// Joins the numbers with spaces: 1, 0.5 and 0 become "1 0.5 0". Seven digits are about what a
// float holds, and even with a sign and an exponent they fit into the buffer.
std::string Numbers(std::initializer_list<float> numbers) {
  std::string text;
  for (float number : numbers) {
    char digits[20];
    std::snprintf(digits, sizeof digits, "%.7g", number);
    text += (text.empty() ? "" : " ") + std::string(digits);
  }
  return text;
}

// High pieces are visible from far away, see the distances of the main camera's layers.
static const char* LayerOf(const Piece& piece) {
  // The limits don't overlap: a height of 4 is already large, 1.2 is already middle, and just what
  // is lower than 1.2 is small.
  return piece.height >= 4 ? "LargeBuild" : IsSmall(piece) ? "SmallBuild" : "MiddleBuild";
}
bool IsSmall(const Piece& piece) { return piece.height < 1.2f; }

NodeData DrawnPieces(NewBundle& bundle, const Kit& kit, const Place::Pieces& pieces) {
  // Five numbers per spot, with semicolons between the spots: "1 0 2 90 1;3 0 4 0 0.5" are two
  // spots, the first turned by 90 degrees, the second at half size.
  std::string spots;
  for (const RepeatedMesh::Spot& spot : pieces.at)
    spots +=
        (spots.empty() ? "" : ";") + Numbers({spot.position.x, spot.position.y, spot.position.z, spot.turn, spot.size});
  NodeData node = MakeNode(pieces.kind);
  node.Layer = LayerOf(kit.at(pieces.kind));
  node.Components = {MakeComponent("RepeatedMesh",
      {"mesh", bundle.Find("Mesh", "kit_" + pieces.kind), "materials", bundle.Find("Material", "kit|pieces"), "spots",
          spots})};
  return node;
}

namespace {
// Keeps references to the bundle, the plan and the place, so these have to outlive it.
class LevelMaking {
 public:
  LevelMaking(NewBundle& bundle, const LevelPlan& plan, const Place& place)
      : bundle_(bundle),
        plan_(plan),
        place_(place),
        kit_(Piece::ReadAll(kitFile, bundle.Read(kitFile))),
        ground_(place.size) {
    const std::string file = "places/" + plan.place + ".json";
    // Checked for all pieces before anything is built, so a wrong kind is reported with the file
    // and its name. Later lookups with at() would throw without either.
    for (auto& pieces : place.pieces)
      if (!kit_.contains(pieces.kind)) throw ContentError(file, 0, "there is no piece " + pieces.kind);
    // If the plan stores small things elsewhere, they are left out of pieces_, which is used for
    // drawing and shadows. Colliders still use the full list of the place.
    for (auto& pieces : place.pieces)
      if (plan.small.empty() || !IsSmall(kit_.at(pieces.kind))) pieces_.push_back(pieces);
    // Shifts the whole place so that the spawn lands on the wanted point: a spawn at (10, 0, 20)
    // that should be at (100, 5, 100) gives an origin of (90, 5, 80). A name that isn't found is
    // an error.
    const Place::Spot* spawn = place.FindSpawn(plan.spawn);
    if (spawn) origin_ = plan.at - spawn->at;
    else if (!plan.spawn.empty()) throw ContentError(file, 0, "there is no spawn " + plan.spawn);
  }

  void Make() {
    AddCells();
    AddAround();
    AddPieces();
    AddSolids();
    AddSpots();
    AddCameras();
    if (plan_.small == "cells") AddStreaming();
    if (!plan_.debut.empty())
      AddRoot("Debut").Components = {
          MakeComponent("FirstVisit", {"show", plan_.debut, "task", std::to_string(plan_.debutTask)})};
    bundle_.Add(plan_.name, "Level", Packed(roots_));
  }

 private:
  // The returned reference points into roots_, so it is valid until the next call of AddRoot,
  // which may move the nodes. Finish one top node before adding another. `at` is in the place's
  // space; the origin is added here, and children must not add it again.
  NodeData& AddRoot(std::string name, std::string layer = {}, Vec3 at = Vec3(0)) {
    roots_.push_back(MakeNode(std::move(name), {.position = origin_ + at}));
    roots_.back().Layer = std::move(layer);
    return roots_.back();
  }

  std::string MeshReference(const std::string& name) { return bundle_.Find("Mesh", name); }
  std::vector<std::string> Drawn(const std::string& mesh, const char* material) {  // returns the fields of a renderer
    return {"mesh", MeshReference(mesh), "materials", bundle_.Find("Material", "kit|" + std::string(material))};
  }
  // Adds the mesh to the bundle, and a node that draws it. Without a mesh, or with an empty one, there is no node.
  void Draw(NodeData& parent, const char* child, const std::string& name, const Ref<Mesh>& mesh, const char* material) {
    // The mesh is stored even if it is empty, so its name exists in the bundle in every case.
    bundle_.Add(name, "Mesh", Mesh::Save(mesh ? *mesh : *New<Mesh>()));
    if (!mesh || mesh->positions.empty()) return;
    parent.Children.push_back(MakeNode(child));
    parent.Children.back().Components = {MakeComponent("MeshRenderer", Drawn(name, material))};
  }

  // ---- ground and surrounding land

  void AddCells() {
    const float side = place_.cellSize;
    std::map<std::string, Ref<Mesh>> meshes;
    // Read the whole ground first, because shadows cross the edges of cells.
    for (const Place::Cell& cell : place_.cells) {
      // Kept by file name for the second loop, so the land isn't read and turned again. Cells with
      // the same file share one mesh.
      Ref<Mesh>& mesh = meshes[cell.file] = ReadLand(bundle_, cell.file, "ground", side);
      if (!mesh) throw ContentError("places/" + cell.file, 0, "the cell has no node \"ground\"");
      ground_.Add(*mesh, {float(cell.x) * side, 0, float(cell.z) * side});
    }
    for (const Place::Cell& cell : place_.cells) {
      const Vec3 corner{float(cell.x) * side, 0, float(cell.z) * side};
      NodeData& root = AddRoot("Ground_" + std::to_string(cell.x) + "_" + std::to_string(cell.z), "Terrain", corner);
      const std::string ground = CellMesh(plan_, cell, "ground");
      Draw(root, "ground", ground, meshes[cell.file], "paper");
      // Relies on the ground being the first child, so it has to be drawn before the water and the
      // shadows, and its mesh must have points.
      root.Children[0].Components.push_back(MakeComponent("MeshCollider", {"mesh", MeshReference(ground)}));
      const Ref<Mesh> water = ReadLand(bundle_, cell.file, "water", side);
      Draw(root, "water", CellMesh(plan_, cell, "water"), water, "paper");
      if (water && !water->positions.empty()) {  // it can't be walked on, but things on the ground are shown on it
        root.Children.push_back(MakeNode("surface"));
        root.Children.back().Layer = "Water";
        root.Children.back().Components = {
            MakeComponent("MeshCollider", {"mesh", MeshReference(CellMesh(plan_, cell, "water"))})};
      }
      // The shadows come out in the place's space, but their node stands at the corner of the
      // cell. They are moved back by that corner, and the bounds are fitted again because they
      // were made for the old position.
      Ref<Mesh> shadows = ground_.Shadows(kit_, pieces_, {corner.x, corner.z, side, side});
      for (Vec3& v : shadows->positions) v -= corner;
      shadows->FitBounds();
      Draw(root, "shadows", CellMesh(plan_, cell, "shadows"), shadows, "shadow");
    }
  }

  void AddAround() {
    NodeData& around = AddRoot("Around");
    // This land is turned about the whole place, so the depth is the place's size and not that of
    // a cell.
    Draw(around, "ridges", plan_.name + "_ridges", ReadLand(bundle_, place_.ridges, "ridges", place_.size), "ridges");
    Draw(around, "rim", plan_.name + "_rim", ReadLand(bundle_, place_.rim, "ground", place_.size), "paper");
    Draw(around, "water", plan_.name + "_rim_water", ReadLand(bundle_, place_.rim, "water", place_.size), "paper");
  }

  // ---- pieces

  void AddPieces() {
    NodeData& pieces = AddRoot("Pieces");
    for (const Place::Pieces& many : pieces_) pieces.Children.push_back(DrawnPieces(bundle_, kit_, many));
  }

  void AddStreaming() {
    // The grid is square: a size of 512 with cells of 64 gives 8 in both directions.
    const int cells = int(place_.size / place_.cellSize);
    // An entry holds x, z, the bundle and the level, separated by spaces. For a plan "Vale", cell
    // 2, 3 becomes "2 3 scenes/vale/cell_2_3.bundle Vale_2_3". Names with spaces or semicolons
    // would break this up.
    std::string entries;
    for (const Place::Cell& cell : place_.cells)
      entries += (entries.empty() ? "" : ";") + std::to_string(cell.x) + " " + std::to_string(cell.z) + " " +
          CellBundle(plan_, cell) + " " + CellLevel(plan_, cell);
    AddRoot("Cells").Components = {MakeComponent("SceneTrunkMgr",
        {"width", std::to_string(cells), "depth", std::to_string(cells), "trunkSize", Numbers({place_.cellSize}),
            "entries", entries, "updateInterval", "0.2"})};
  }

  // Adds colliders for the pieces. Floors count as ground, walls as part of their pieces.
  void AddSolids() {
    // Takes all pieces of the place, not pieces_, so that small things which are stored elsewhere
    // still get their floors and obstacles.
    const Solids solids(kit_, place_.pieces);
    NodeData& root = AddRoot("Solids");
    auto add = [&](const char* name, const char* layer, const Ref<Mesh>& mesh) {
      const std::string asset = plan_.name + "_" + name;
      bundle_.Add(asset, "Mesh", Mesh::Save(*mesh));
      if (mesh->positions.empty()) return;
      root.Children.push_back(MakeNode(name));
      root.Children.back().Layer = layer;
      root.Children.back().Components = {MakeComponent("MeshCollider", {"mesh", MeshReference(asset)})};
    };
    add("floors", "Terrain", solids.FloorMesh());
    add("walls", "LargeBuild", solids.WallMesh(true));
    add("furniture", "Furniture", solids.WallMesh(false));

    WalkGround walk = ground_.ForWalking(solids, place_.wade);
    // The colliders above are moved by their parent node, but the navigation mesh is built from
    // plain points and needs the origin added. The heights of a block are separate from its
    // corners and have to be moved as well.
    for (Vec3& point : walk.points) point += origin_;
    for (WalkGround::Block& block : walk.blocks) {
      for (Vec3& corner : block.corners) corner += origin_;
      block.low += origin_.y;
      block.high += origin_.y;
    }
    constexpr float room = 0.8f;  // space to walk past
    // A way with a radius of 2 becomes a gate with a radius of 2.8.
    for (const Place::Way& way : place_.ways) walk.gates.push_back({way.at + origin_, way.radius + room});
    // The step is high enough to get from the shore onto a pier.
    bundle_.Add(plan_.name + "_ways", "NavMesh", NavMesh::Build(walk, {.step = 0.6f}));
    // A plan's own hour replaces the surroundings of the place completely; the two lists are not
    // merged.
    AddRoot("Surroundings").Components = {
        MakeComponent("Surroundings", plan_.hour.empty() ? place_.surroundings : plan_.hour),
        MakeComponent("NavMeshSource", {"mesh", bundle_.Find("NavMesh", plan_.name + "_ways")})};
  }

  // ---- spawns and sounds

  void AddSpots() {
    NodeData& spawns = AddRoot("Spawns");
    for (const Place::Spot& spot : place_.spawns)
      spawns.Children.push_back(MakeNode(spot.name, {spot.at, FromEuler({0, spot.turn, 0})}));

    NodeData& sounds = AddRoot("Sounds");
    for (const Place::Sound& sound : place_.sounds) {
      const std::string clip = bundle_.Find("AudioClip", sound.sound);
      // A sound without a clip in the bundle is skipped with all its spots, and the level is still
      // made.
      if (clip.empty()) continue;
      for (Vec3 at : sound.spots) {
        NodeData& node = sounds.Children.emplace_back(MakeNode(sound.sound, {at}));
        node.Components = {MakeComponent("AudioSource",
            {"clip", clip, "volume", Numbers({sound.volume}), "loop", "1", "group", "Environment", "hasPlace", "1",
                "farDistance", Numbers({sound.radius})})};
      }
    }
  }

  // ---- cameras

  static NodeData MakeCamera(std::string name, const Place::Shot& shot) {
    // The direction comes from the difference of the two points, so they must not be the same.
    NodeData node = MakeNode(std::move(name), {shot.from, LookRotation(shot.to - shot.from)});
    node.Components = {MakeComponent("Camera",
        {"fieldOfView", Numbers({shot.fieldOfView}), "cullingMask", "all;-UI;-UIModel;-HideLayer;-FacadeLayer"})};
    return node;
  }
  static NodeData MakeMainCamera(const Place::Shot& shot) {
    NodeData node = MakeCamera("Main Camera", shot);
    node.Tag = "MainCamera";
    return node;
  }

  void AddCameras() {
    // Gives a pointer into the place's shots, or null. Each view is optional and is left out if
    // the layout has no shot of that name.
    auto shot = [&](const char* name) {
      auto found = place_.shots.find(name);
      return found == place_.shots.end() ? nullptr : &found->second;
    };
    if (auto* start = shot("start")) AddRoot("Cameras").Children = {MakeMainCamera(*start)};
    if (auto* login = shot("login")) AddLoginView(*login);
    if (auto* roles = shot("roles")) AddRoleView(*roles);
  }

  // Adds the view before the login: characters look out over the valley.
  void AddLoginView(const Place::Shot& shot) {
    NodeData& view = AddRoot("denglu");
    const char* figures[] = {"heron_boy", "moon_girl", "moon_boy", "heron_girl"};
    // Figures are matched to spawns by position in the list, so the order of the spawns in the
    // layout decides who stands where. Additional spawns or figures are ignored.
    for (size_t i = 0; i < place_.spawns.size() && i < std::size(figures); ++i) {
      const Place::Spot& spot = place_.spawns[i];
      view.Children.push_back(MakeNode(figures[i], {spot.at, FromEuler({0, spot.turn + 180, 0})}));
      view.Children.back().Components = {
          MakeComponent("TemplateCopy", {"pattern", bundle_.Find("NodeTemplate", figures[i])}),
          MakeComponent("BlobShadow")};
    }
    // Fields are a flat list of names and values in turn, so both have to be appended together.
    // The camera is the first component that MakeCamera sets.
    NodeData camera = MakeCamera("Login Camera", shot);
    // In front of the main camera.
    camera.Components[0].Fields.insert(camera.Components[0].Fields.end(), {"depth", "1"});
    AddRoot("LoginCameras").Children = {camera};
  }

  // Adds the view for choosing and creating a character. Its panels move the main camera, and look for the nodes that
  // control each character's show.
  void AddRoleView(const Place::Shot& shot) {
    NodeData& view = AddRoot("xz");
    view.Children = {MakeMainCamera(shot)};
    // Components are added just if the bundle knows their class. The nodes for the characters are
    // made either way, because they are looked for by name.
    if (bundle_.Class("StageView")) view.Children[0].Components.push_back(MakeComponent("StageView", {"lift", "7"}));
    for (const char* role : {"heron_boy", "heron_girl", "moon_boy", "moon_girl"}) {
      view.Children.push_back(MakeNode("debut_" + std::string(role)));
      if (bundle_.Class("LoginDebutController"))
        view.Children.back().Components = {MakeComponent("LoginDebutController",
            {"effectIds", "JumpFoward,0.85,3100014;DebutBegin,0.5,3100014", "audioIds",
                "JumpFoward,0.85,10103;DebutBegin,0.05,10001;DebutBegin,0.5,10103;DebutBegin,0.95,10001"})};
    }
  }

  NewBundle& bundle_;
  const LevelPlan& plan_;
  const Place& place_;
  const Kit kit_;
  std::vector<Place::Pieces> pieces_;  // those that are part of the level itself
  Ground ground_;
  Vec3 origin_{0};
  std::vector<NodeData> roots_;
};
}  // namespace

void MakeLevel(NewBundle& bundle, const LevelPlan& plan, const Place& place) {
  LevelMaking(bundle, plan, place).Make();
}
