#include <nlohmann/json.hpp>

#include "packer/models/graph.h"
#include "packer/models/tree.h"
#include "platform/anim/combine.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/draw/material.h"

using Json = nlohmann::ordered_json;

// People, beasts and what they wear, from content/figures: the models as glTF files, what they can
// do as texts, and figures.json, which says what becomes of them under which names:
//
//   models/mdl_NAME.bundle        a whole figure, of one file or of a body and a head
//   models/skeleton_NAME.bundle   the bones alone, "NAME_skeleton", for people put together at run time
//   models/skin_FILE.bundle       a body or head for them, "skin_FILE"
//   effects/fx_NAME.bundle        a weapon or wings
//   controllers/NAME.bundle       what a figure can do
//   animations/anim_FILE.bundle   the clips of a file; each skill lies in a bundle of its own:
//                                 "boy/skill0_action0" is "boy@skill0_action0" in anim_boy_skill0_action0
class FigureMaker : public Maker {
  static constexpr const char* list = "figures/figures.json";
  static constexpr const char* materials = "models/materials.bundle";
  static constexpr const char* shadow = "System/fake_shadow";

  static std::string FileOf(const std::string& stem) { return "figures/" + stem + ".glb"; }
  static Gltf Open(NewBundle& bundle, const std::string& stem) { return Gltf(FileOf(stem), bundle.Read(FileOf(stem))); }
  static std::vector<std::string> Words(const std::string& text) {
    std::vector<std::string> words;
    for (std::string_view word : Split(text, ' ')) if (!word.empty()) words.emplace_back(word);
    return words;
  }

  void Plan(Packer& packer) override {
    std::vector<std::string> files = packer.Files("figures", ".glb");
    if (files.empty()) return;
    Json names;
    try {
      names = Json::parse(packer.Read(list));
      PlanModels(packer, names);
      for (auto& [name, does] : names.at("controllers").items()) PlanController(packer, name, Words(does));
      for (const std::string& file : files) PlanFile(packer, StemOf(file), names);
    } catch (const Json::exception& error) {
      throw ContentError(list, 0, error.what());
    }
    PlanPlaceholders(packer);
    packer.Add(materials, {{"figure", "Material"}}, [](NewBundle& bundle) {
      bundle.Add("figure", "Material", Packed(MaterialData{.Shader = "Rivi03/Player"}));
    });
    packer.Add("resources.bundle", {{shadow, "NodeTemplate"}}, [](NewBundle& bundle) {  // one metre wide
      NodeData root = MakeNode("fake_shadow");
      root.Children = {MakeNode("plane")};
      root.Children[0].Components = {MakeComponent("BlobShadow", {"size", "1 0.87"})};
      AddTemplate(bundle, shadow, root);
    });
  }

  // ---- models

  // "body_heron_m head_topknot does person": its files and, unless there is one of its own name, its controller.
  static std::pair<std::vector<std::string>, std::string> Parts(const Json& names, const std::string& name, const std::string& text) {
    std::vector<std::string> files = Words(text);
    auto does = std::ranges::find(files, "does");
    std::string controller = does + 1 < files.end() ? *(does + 1) : names.at("controllers").contains(name) ? name : "";
    files.erase(does, files.end());
    return {files, controller};
  }

  void PlanModels(Packer& packer, const Json& names) {
    auto plan = [&](const std::string& bundle, const std::string& name, const std::string& text) {
      auto [files, controller] = Parts(names, name, text);
      packer.Add(bundle + Lower(name) + ".bundle", {{name, "NodeTemplate"}, {name, "Mesh"}},
                 [=](NewBundle& made) { AddModel(made, name, files, controller); }, text + " " + controller);
    };
    for (auto& [name, files] : names.at("models").items()) plan("models/mdl_", name, files);
    for (const std::string name : names.at("worn")) plan("effects/fx_", name, name);
    for (auto& [name, file] : names.at("skeletons").items())
      packer.Add("models/skeleton_" + Lower(name) + ".bundle", {{name + "_skeleton", "NodeTemplate"}},
                 [name, file = file.get<std::string>(), controller = Parts(names, name, "").second](NewBundle& bundle) {
                   NodeData root = MakeNode(name + "_skeleton");
                   root.Components = {MakeAnimator(bundle, controller)};
                   root.Children = NodesOf(Open(bundle, file));
                   AddTemplate(bundle, root.Name, root);
                 }, file);
  }

  static ComponentData MakeAnimator(NewBundle& bundle, const std::string& controller) {
    if (controller.empty()) return MakeComponent("Animator");
    return MakeComponent("Animator", {"controller", bundle.Find("AnimatorController", controller)});
  }

  // A figure or a thing with its bones and one mesh of all its files, which share their bones.
  static void AddModel(NewBundle& bundle, const std::string& name, const std::vector<std::string>& files,
                       const std::string& controller) {
    const Gltf first = Open(bundle, files[0]);
    NodeData root = MakeNode(name);
    root.Children = NodesOf(first);
    std::vector<MeshPiece> pieces;
    std::string bones;
    for (const std::string& file : files) {
      const Gltf gltf = Open(bundle, file);
      for (const Gltf::Node& node : gltf.nodes) {
        if (node.mesh < 0) continue;
        std::string itsBones = node.skin < 0 ? "" : BonesOf(gltf, node.skin, ";");
        if (!pieces.empty() && itsBones != bones) throw ContentError(FileOf(file), 0, "its bones are not those of " + files[0]);
        bones = itsBones;
        Ref<Mesh> mesh = gltf.ReadMesh(node.mesh, node.skin);
        for (int part = 0; part < int(mesh->parts.size()); ++part) pieces.push_back({mesh, part, {0, 0, 1, 1}, !pieces.empty()});
      }
    }
    bundle.Add(name, "Mesh", Mesh::Save(*CombineMeshes(pieces, true)));

    std::vector<std::string> fields{"mesh", bundle.Find("Mesh", name), "materials", bundle.Find("Material", "figure")};
    root.Children.push_back(MakeNode("mesh"));
    if (bones.empty()) {
      root.Children.back().Components = {MakeComponent("MeshRenderer", fields)};
    } else {
      fields.insert(fields.end(), {"bones", bones});
      root.Children.back().Components = {MakeComponent("SkinnedRenderer", fields)};
      root.Components = {MakeAnimator(bundle, controller)};
    }
    AddTemplate(bundle, name, root);
  }

  static std::string BonesOf(const Gltf& gltf, int skin, const std::string& between) {
    std::string paths;
    for (int joint : gltf.skins.at(size_t(skin)).joints) paths += (paths.empty() ? "" : between) + gltf.Path(joint);
    return paths;
  }

  // ---- what a file brings by itself: its skin and its clips

  void PlanFile(Packer& packer, const std::string& stem, const Json& names) {
    const Gltf gltf(FileOf(stem), packer.Read(FileOf(stem)));
    if (!gltf.skins.empty())
      packer.Add("models/skin_" + Lower(stem) + ".bundle", {{"skin_" + stem, "SkinnedMeshData"}, {"skin_" + stem, "Mesh"}},
                 [stem](NewBundle& bundle) { AddSkin(bundle, stem); });
    std::vector<AssetName> plain;
    for (const Gltf::Note& clip : gltf.clips) {
      if (clip.name.ends_with("_root")) continue;  // belongs to the clip without it
      if (!clip.name.starts_with("skill")) {
        plain.push_back({clip.name, "AnimationClip"});
        continue;
      }
      const Json& owners = names.at("skills");
      for (const std::string& owner : Words(owners.contains(stem) ? owners[stem].get<std::string>() : stem)) {
        const std::string name = owner + "@" + clip.name;
        packer.Add("animations/anim_" + Lower(owner + "_" + clip.name) + ".bundle", {{name, "AnimationClip"}},
                   [stem, name, clip = clip.name](NewBundle& bundle) { AddClip(bundle, name, Open(bundle, stem), stem, clip); });
      }
    }
    if (!plain.empty()) packer.Add("animations/anim_" + Lower(stem) + ".bundle", plain, [stem, plain](NewBundle& bundle) {
      const Gltf gltf = Open(bundle, stem);
      for (const AssetName& clip : plain) AddClip(bundle, clip.name, gltf, stem, clip.name);
    });
  }

  // With what figures.json lets happen in it: [[seconds, operation, value], ...]
  static void AddClip(NewBundle& bundle, const std::string& name, const Gltf& gltf, const std::string& stem, const std::string& clip) {
    Ref<AnimationClip> read = gltf.ReadClip(clip);
    const Json names = Json::parse(bundle.Read(list)), none = Json::object();
    for (const Json& event : names.value("events", none).value(stem, none).value(clip, Json::array()))
      read->events.push_back({.name = event.at(1), .time = event.at(0), .value = event.at(2)});
    bundle.Add(name, "AnimationClip", read->Save());
  }

  static void AddSkin(NewBundle& bundle, const std::string& stem) {
    const Gltf gltf = Open(bundle, stem);
    const std::string name = "skin_" + stem;
    auto node = std::ranges::find_if(gltf.nodes, [](auto& each) { return each.skin >= 0; });
    SkinData skin{.materials = {bundle.Find("Material", "figure")}, .mesh = bundle.Find("Mesh", name)};
    const std::vector<int>& joints = gltf.skins[size_t(node->skin)].joints;
    for (int joint : joints) skin.bones.push_back(gltf.Path(joint));
    for (size_t i = 0; i < gltf.nodes.size(); ++i)  // places to hang things on
      if (gltf.nodes[i].mesh < 0 && std::ranges::find(joints, int(i)) == joints.end()) skin.extraTransformNames.push_back(gltf.nodes[i].name);
    bundle.Add(name, "Mesh", Mesh::Save(*gltf.ReadMesh(node->mesh, node->skin)));
    bundle.Add(name, "SkinnedMeshData", Packed(skin));
  }

  // ---- controllers

  // `does`: the text in graphs/ and the file with the clips.
  void PlanController(Packer& packer, const std::string& name, const std::vector<std::string>& does) {
    if (does.size() != 2) throw ContentError(list, 0, "controller " + name + " needs a graph and a file with clips");
    packer.Add("controllers/" + Lower(name) + ".bundle", {{name, "AnimatorController"}}, [=](NewBundle& bundle) {
      const std::string file = "figures/graphs/" + does[0] + ".txt";
      ControllerData graph = ReadGraph(file, bundle.Read(file));
      std::set<std::string> clips;
      for (auto& layer : graph.layers) for (auto& state : layer.states) if (!state.clip.empty()) clips.insert(state.clip);
      for (const std::string& clip : clips) {
        const std::string from = clip.starts_with("dummy_") ? "anim_placeholders" : "anim_" + Lower(does[1]);
        graph.clips.push_back(bundle.Find("AnimationClip", from + "|" + clip));
        if (graph.clips.back().empty()) throw ContentError(file, 0, does[1] + ".glb has no clip " + clip);
      }
      bundle.Add(name, "AnimatorController", Packed(graph));
    }, does[0] + " " + does[1]);
  }

  // Every figure exchanges these for the skills it has learned. They move nothing.
  void PlanPlaceholders(Packer& packer) {
    std::vector<AssetName> clips;
    for (int skill = 0; skill < 8; ++skill)
      for (int action = 0; action < 5; ++action)
        clips.push_back({"dummy_skill" + std::to_string(skill) + "_action" + std::to_string(action), "AnimationClip"});
    packer.Add("animations/anim_placeholders.bundle", clips, [clips](NewBundle& bundle) {
      for (const AssetName& clip : clips) bundle.Add(clip.name, clip.kind, New<AnimationClip>()->Save());
    });
  }
};
REGISTER(FigureMaker);
