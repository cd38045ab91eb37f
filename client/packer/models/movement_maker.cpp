/*
 * Plans bundles for clips, for character controllers and for cutscene controllers, and supplies
 * the functions that fill them. Plan opens the models early, because the names of the assets are
 * passed along with each bundle; the functions read their sources again through the bundle. They
 * capture copies, so they don't depend on variables of Plan. Controllers refer to clips by bundle
 * and asset name, so the names built in AddController and PlanStage must match those in PlanClips
 * and PlanPlaceholders.
 */
#include <set>

#include "packer/models/figure_list.h"
#include "packer/models/graph.h"
#include "packer/models/tree.h"

// Makes animations: the clips of the models in content/figures, and the controllers that combine them.
//
//   controllers/NAME.bundle       what a character can do
//   animations/anim_FILE.bundle   the clips of a file. Each skill is in a bundle of its own:
//                                 "boy/skill0_action0" is "boy@skill0_action0" in anim_boy_skill0_action0
class MovementMaker : public Maker {
  void Plan(Packer& packer) override {
    const std::vector<std::string> files = packer.Files("figures", ".glb");
    // Returns before the figure list is read, so without models that list isn't needed.
    if (files.empty()) return;
    const FigureList list = FigureList::Read(packer.Read(FigureList::file));
    for (auto& controller : list.controllers)
      packer.Add("controllers/" + LowerCase(controller.name) + ".bundle", {{controller.name, "AnimatorController"}},
          [controller](NewBundle& bundle) { AddController(bundle, controller); },
          controller.graph + " " + controller.clips);
    for (const std::string& file : files) {
      PlanClips(packer, StemOf(file), list);
      PlanStage(packer, StemOf(file), list);
    }
    PlanPlaceholders(packer);
  }

  static void AddController(NewBundle& bundle, const FigureList::Controller& controller) {
    const std::string file = "figures/graphs/" + controller.graph + ".txt";
    ControllerData graph = ReadGraph(file, bundle.Read(file));
    // A clip that several states use is listed once. The set also sorts the names, so the order
    // doesn't depend on that of the states.
    std::set<std::string> clips;
    for (auto& layer : graph.layers)
      for (auto& state : layer.states)
        if (!state.clip.empty()) clips.insert(state.clip);
    for (const std::string& clip : clips) {
      // The part before "|" is the bundle and the part after it the clip. With clips from "Boy",
      // "run" becomes "anim_boy|run", while "dummy_skill0_action0" is sought in
      // "anim_placeholders".
      const std::string from = clip.starts_with("dummy_") ? "anim_placeholders" : "anim_" + LowerCase(controller.clips);
      graph.clips.push_back(bundle.Find("AnimationClip", from + "|" + clip));
      if (graph.clips.back().empty()) throw ContentError(file, 0, controller.clips + ".glb has no clip " + clip);
    }
    bundle.Add(controller.name, "AnimatorController", Packed(graph));
  }

  // Adds a controller "stage_FILE" for cutscenes. Every clip is a state. States that don't loop lead back to "Stand".
  static void PlanStage(Packer& packer, const std::string& stem, const FigureList& list) {
    const std::vector<Gltf::Note> clips = Gltf(FigureFile(stem), packer.Read(FigureFile(stem))).clips;
    // Clips that don't loop lead back to "Stand", so a file without it gets no such controller.
    if (std::ranges::find(clips, "Stand", &Gltf::Note::name) == clips.end()) return;
    // If the skills of this file belong to several owners, each has its own copy of the clips. The
    // cutscene uses that of the first.
    const auto found = list.skillOwners.find(stem);
    const std::string owner = found == list.skillOwners.end() ? stem : found->second[0], name = "stage_" + stem;
    packer.Add("cutscenes/" + LowerCase(name) + ".bundle", {{name, "AnimatorController"}}, [=](NewBundle& bundle) {
      ControllerData graph{
          .parameters = {{.name = "stride", .kind = ParameterKind::Number, .value = 1}}, .layers = {{.name = "base"}}};
      auto& states = graph.layers[0].states;
      for (const Gltf::Note& clip : clips) {
        if (clip.name.ends_with("_root")) continue;
        // "Dead" has no way back even if it doesn't loop, so the figure stays down.
        const bool isSkill = clip.name.starts_with("skill"), stays = clip.loops || clip.name == "Dead";
        const std::string asset = isSkill ? owner + "@" + clip.name : clip.name;
        const bool walks = clip.name == "run" || clip.name == "escort" || clip.name == "rush";
        // The speed of these states follows the number "stride", which starts at 1.
        states.push_back({.name = clip.name, .clip = asset, .speed = walks ? "stride" : ""});
        if (!stays) states.back().ways = {{.to = "Stand", .atEnd = true, .seconds = 0.3f}};
        // For the stem "boy" without other owners, a skill is sought as "boy@skill0_action0",
        // since it has a bundle of its own, and any other clip as "anim_boy|run".
        graph.clips.push_back(bundle.Find("AnimationClip", isSkill ? asset : "anim_" + LowerCase(stem) + "|" + asset));
      }
      // It starts in this state.
      std::ranges::stable_partition(states, [](auto& state) { return state.name == "Stand"; });
      bundle.Add(name, "AnimatorController", Packed(graph));
    });
  }

  // ---- clips

  static void PlanClips(Packer& packer, const std::string& stem, const FigureList& list) {
    // A file that isn't in the list owns its skills itself. With the owners "boy" and "girl", each
    // skill clip gives two bundles with the same movement under different names.
    const auto found = list.skillOwners.find(stem);
    const std::vector<std::string> owners = found == list.skillOwners.end() ? std::vector{stem} : found->second;
    // Gathers the clips that share one bundle, which can only be added once the list is complete.
    std::vector<AssetName> plain;
    for (const Gltf::Note& clip : Gltf(FigureFile(stem), packer.Read(FigureFile(stem))).clips) {
      if (clip.name.ends_with("_root")) continue;  // part of the clip without "_root"
      if (!clip.name.starts_with("skill")) plain.push_back({clip.name, "AnimationClip"});
      else
        for (const std::string& owner : owners) {
          const std::string name = owner + "@" + clip.name;
          // Only the name of the bundle is in lower case; the asset keeps its spelling.
          packer.Add("animations/anim_" + LowerCase(owner + "_" + clip.name) + ".bundle", {{name, "AnimationClip"}},
              [=, clip = clip.name](
                  NewBundle& bundle) { AddClip(bundle, name, OpenFigure(bundle, stem), stem, clip); });
        }
    }
    // A file with nothing but skills needs no shared bundle.
    if (plain.empty()) return;
    packer.Add("animations/anim_" + LowerCase(stem) + ".bundle", plain, [stem, plain](NewBundle& bundle) {
      // Opened once for all clips of the bundle, while each skill opens the file for itself.
      const Gltf gltf = OpenFigure(bundle, stem);
      for (const AssetName& clip : plain) AddClip(bundle, clip.name, gltf, stem, clip.name);
    });
  }

  static void AddClip(
      NewBundle& bundle, const std::string& name, const Gltf& gltf, const std::string& stem, const std::string& clip) {
    Ref<AnimationClip> read = gltf.ReadClip(clip);
    FigureList list = FigureList::Read(bundle.Read(FigureList::file));
    // Events and speeds are looked up by the file and the clip's name in it, not by the name of
    // the asset, so all owners of a skill get the same.
    read->events = list.events[stem][clip];
    // A speed in the list replaces the movement from a "_root" clip with a straight line along z:
    // 2 per second over 1.5 s ends at z = 3. With 0, the movement that was read stays.
    if (const float speed = list.travels[stem][clip]; speed != 0)
      read->travel = {Vec3(0), Vec3(0, 0, speed * read->length)};
    bundle.Add(name, "AnimationClip", read->Save());
  }

  // Adds empty clips. The game replaces them by the skills that a character has learned.
  static void PlanPlaceholders(Packer& packer) {
    std::vector<AssetName> clips;
    // Runs from "dummy_skill0_action0" to "dummy_skill7_action4", the 40 names that a "skills"
    // line in a graph refers to. Both places must keep the same ranges, or AddController won't
    // find the clips.
    for (int skill = 0; skill < 8; ++skill)
      for (int action = 0; action < 5; ++action)
        clips.push_back({"dummy_skill" + std::to_string(skill) + "_action" + std::to_string(action), "AnimationClip"});
    packer.Add("animations/anim_placeholders.bundle", clips, [clips](NewBundle& bundle) {
      for (const AssetName& clip : clips) bundle.Add(clip.name, clip.kind, New<AnimationClip>()->Save());
    });
  }
};
REGISTER(MovementMaker);
