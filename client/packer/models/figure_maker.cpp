/*
 * Plans the bundles of all figures, and builds them later in the functions that it gives to
 * Packer::Add. Planning opens a model only to decide which assets its bundle will have; the
 * building function reads the file again through its NewBundle, so that a changed file makes the
 * bundle again. These functions hold copies of the figure, because the list ends with Plan. Names
 * tie the assets together: MeshOf gives the same name where a mesh is planned, added and looked
 * up, so all three must go through it.
 */
#include "packer/models/coarse.h"
#include "packer/models/figure_list.h"
#include "packer/models/tree.h"
#include "platform/anim/combine.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/draw/material.h"

// Makes characters, animals and gear from the models in content/figures:
//
//   models/mdl_NAME.bundle        a whole model, from one file (it then shares the mesh of its skin) or body and head
//   models/skeleton_NAME.bundle   only the bones, "NAME_skeleton", for characters that the game puts together
//   models/skin_FILE.bundle       a body or head for these, "skin_FILE"
//   effects/fx_NAME.bundle        a weapon or wings
class FigureMaker : public Maker {
  // WithCoarse shapes the meshes made here, so a change to its steps or costs also calls for a
  // higher number.
  int Version() const override { return 7; }
  static constexpr const char* shadow = "System/fake_shadow";

  void Plan(Packer& packer) override {
    const std::vector<std::string> files = packer.Files("figures", ".glb");
    // Without models, figures.json isn't read, so it may be missing then.
    if (files.empty()) return;
    const FigureList list = FigureList::Read(packer.Read(FigureList::file));
    for (auto& figure : list.models) PlanFigure(packer, "models/mdl_", figure);
    for (auto& figure : list.worn) PlanFigure(packer, "effects/fx_", figure);
    for (auto& figure : list.skeletons)
      packer.Add("models/skeleton_" + LowerCase(figure.name) + ".bundle", {{figure.name + "_skeleton", "NodeTemplate"}},
          [figure](NewBundle& bundle) { AddSkeleton(bundle, figure); }, figure.Text());
    // Goes through all files, also those that no list names. SkinOf relies on this: it names the
    // mesh of a skin without planning it.
    for (const std::string& file : files) PlanSkin(packer, StemOf(file));

    // MakeDrawn and PlanSkin look this material up as "figure", so a new name must be changed
    // there too.
    packer.Add("models/materials.bundle", {{"figure", "Material"}},
        [](NewBundle& bundle) { bundle.Add("figure", "Material", Packed(MaterialData{.Shader = "Rivi03/Player"})); });
    packer.Add("resources.bundle", {{shadow, "NodeTemplate"}}, [](NewBundle& bundle) {
      NodeData root = MakeNode("fake_shadow");
      root.Children = {MakeNode("plane")};
      root.Children[0].Components = {MakeComponent("BlobShadow", {"size", "1 0.87"})};  // each model sets its size
      AddTemplate(bundle, shadow, root);
    });
  }

  static std::string MeshOf(const std::string& name) { return name + "_mesh"; }
  static ComponentData MakeAnimator(NewBundle& bundle, const std::string& controller) {
    if (controller.empty()) return MakeComponent("Animator");
    return MakeComponent("Animator", {"controller", bundle.Find("AnimatorController", controller)});
  }
  // Returns a node that draws the mesh `name`. If `bones` are given, they move it.
  static NodeData MakeDrawn(
      NewBundle& bundle, const std::string& node, const std::string& name, const std::string& bones) {
    std::vector<std::string> fields{
        "mesh", bundle.Find("Mesh", MeshOf(name)), "materials", bundle.Find("Material", "figure")};
    if (!bones.empty()) fields.insert(fields.end(), {"bones", bones});
    NodeData made = MakeNode(node);
    made.Components = {MakeComponent(bones.empty() ? "MeshRenderer" : "SkinnedRenderer", fields)};
    return made;
  }

  // ---- whole models

  // Returns the skin whose mesh a model of a single file can share.
  static std::string SkinOf(Packer& packer, const FigureList::Figure& figure) {
    if (figure.files.size() != 1) return "";
    const std::string& stem = figure.files[0];
    const Gltf gltf(FigureFile(stem), packer.Read(FigureFile(stem)));
    const auto drawn = std::ranges::count_if(gltf.nodes, [](auto& node) { return node.mesh >= 0; });
    const auto bent = std::ranges::count_if(gltf.nodes, [](auto& node) { return node.mesh >= 0 && node.skin >= 0; });
    // The skin's bundle has the mesh of just one node. A second drawn node would be lost in it,
    // and a mesh without bones has no skin to share; such models get a mesh of their own.
    return drawn == 1 && bent == 1 ? "skin_" + stem : "";
  }

  static void PlanFigure(Packer& packer, const std::string& folder, const FigureList::Figure& figure) {
    std::vector<AssetName> assets{{figure.name, "NodeTemplate"}};
    const std::string skin = SkinOf(packer, figure);
    // Must match what is added later: AddFigure makes a mesh of its own only if `skin` is empty,
    // and AddParts makes one for each part.
    if (figure.parts.empty() && skin.empty()) assets.push_back({MeshOf(figure.name), "Mesh"});
    for (auto& [part, file] : figure.parts) assets.push_back({MeshOf(part), "Mesh"});
    packer.Add(folder + LowerCase(figure.name) + ".bundle", assets, [figure, skin](NewBundle& bundle) {
      if (figure.parts.empty()) AddFigure(bundle, figure, skin);
      else AddParts(bundle, figure);
    }, figure.Text());
  }

  // Adds its bones, and a single mesh of all its files.
  static void AddFigure(NewBundle& bundle, const FigureList::Figure& figure, const std::string& sharedSkin) {
    std::vector<MeshPiece> pieces;
    std::string bones;
    for (const std::string& file : figure.files) {
      const Gltf gltf = OpenFigure(bundle, file);
      for (const Gltf::Node& node : gltf.nodes) {
        if (node.mesh < 0) continue;
        const std::string itsBones = Bones(gltf, node.skin);
        // The combined mesh has a single list of bones, so each piece must name the same bones in
        // the same order. A piece without bones has an empty list, and so can't be mixed with one
        // that has them.
        if (!pieces.empty() && itsBones != bones)
          throw ContentError(FigureFile(file), 0, "its bones differ from those of " + figure.files[0]);
        bones = itsBones;
        Ref<Mesh> mesh = gltf.ReadMesh(node.mesh, node.skin);
        for (int part = 0; part < int(mesh->parts.size()); ++part)
          pieces.push_back({.mesh = mesh, .part = part, .sharesBones = !pieces.empty()});
      }
    }
    // With a shared skin the loop above still has to run, because it finds the bones that the
    // drawn node needs.
    if (sharedSkin.empty())
      bundle.Add(MeshOf(figure.name), "Mesh", Mesh::Save(*WithCoarse(CombineMeshes(pieces, true))));

    NodeData root = MakeNode(figure.name);
    if (!bones.empty()) root.Components = {MakeAnimator(bundle, figure.controller)};
    // The first file is enough, since the check above has made sure that all drawn pieces name the
    // same bones.
    root.Children = NodesOf(OpenFigure(bundle, figure.files[0]));
    root.Children.push_back(MakeDrawn(bundle, "mesh", sharedSkin.empty() ? figure.name : sharedSkin, bones));
    AddTemplate(bundle, figure.name, root);
  }

  // Joins the paths of the joints with ";", in the skin's order. A negative number means no skin
  // and gives "", which MakeDrawn takes as a mesh that no bones move.
  static std::string Bones(const Gltf& gltf, int skin) {
    std::string paths;
    if (skin >= 0)
      for (int joint : gltf.skins.at(size_t(skin)).joints) paths += (paths.empty() ? "" : ";") + gltf.Path(joint);
    return paths;
  }

  static void AddParts(NewBundle& bundle, const FigureList::Figure& figure) {
    NodeData root = MakeNode(figure.name);
    for (auto& [part, file] : figure.parts) {
      // Takes only mesh 0 of the file and no skin, so a part can't bend. Mesh and node are both
      // named after the part, not the file.
      bundle.Add(MeshOf(part), "Mesh", Mesh::Save(*WithCoarse(OpenFigure(bundle, file).ReadMesh(0))));
      root.Children.push_back(MakeDrawn(bundle, part, part, ""));
    }
    AddTemplate(bundle, figure.name, root);
  }

  // ---- parts for characters that the game puts together

  static void AddSkeleton(NewBundle& bundle, const FigureList::Figure& figure) {
    // Uses only the first file of the figure, and draws nothing: the meshes come from the skins.
    NodeData root = MakeNode(figure.name + "_skeleton");
    root.Components = {MakeAnimator(bundle, figure.controller)};
    root.Children = NodesOf(OpenFigure(bundle, figure.files[0]));
    AddTemplate(bundle, root.Name, root);
  }

  static void PlanSkin(Packer& packer, const std::string& stem) {
    if (Gltf(FigureFile(stem), packer.Read(FigureFile(stem))).skins.empty()) return;
    const std::string name = "skin_" + stem;
    packer.Add("models/" + LowerCase(name) + ".bundle", {{name, "SkinnedMeshData"}, {MeshOf(name), "Mesh"}},
        [=](NewBundle& bundle) {
      const Gltf gltf = OpenFigure(bundle, stem);
      auto node = std::ranges::find_if(gltf.nodes, [](auto& each) { return each.skin >= 0; });
      // The mesh is looked up before it is added below. That works because it has been planned
      // under this name.
      SkinData skin{.materials = {bundle.Find("Material", "figure")}, .mesh = bundle.Find("Mesh", MeshOf(name))};
      const std::vector<int>& joints = gltf.skins[size_t(node->skin)].joints;
      // Keeps the order of the joints, because in glTF the corners of a mesh refer to bones by
      // their number in this list.
      for (int joint : joints) skin.bones.push_back(gltf.Path(joint));
      // These are neither drawn nor joints, so the list of bones lacks them. Unlike bones, they
      // are listed by name and not by path.
      for (size_t i = 0; i < gltf.nodes.size(); ++i)  // nodes for attaching things
        if (gltf.nodes[i].mesh < 0 && std::ranges::find(joints, int(i)) == joints.end())
          skin.extraTransformNames.push_back(gltf.nodes[i].name);
      bundle.Add(MeshOf(name), "Mesh", Mesh::Save(*WithCoarse(gltf.ReadMesh(node->mesh, node->skin))));
      bundle.Add(name, "SkinnedMeshData", Packed(skin));
    });
  }
};
REGISTER(FigureMaker);
