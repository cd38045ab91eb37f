/*
 * Plans the bundles of the world's levels in two phases. While planning, it reads the kit, the
 * list of levels and the layouts just to learn which assets a bundle will have; the functions
 * given to packer.Add run later and read the files again through the NewBundle, which notes them
 * as the bundle's sources. The names planned and the names added must therefore agree, because a
 * planned asset that nobody adds counts as a mistake. A level has its own bundle, and some also
 * get one for each cell.
 */
#include <nlohmann/json.hpp>

#include "packer/places/goods_making.h"
#include "platform/draw/material.h"

using Json = nlohmann::ordered_json;

// Makes the levels of the world from the layouts in content/places. levels.json says which place becomes which level.
// The level "willow_ford" is in "scenes/scene_willow_ford.bundle".
class PlaceMaker : public Maker {
  // Part of the key of all plans made here, so a higher number changes their keys even if the
  // content stays the same.
  int Version() const override { return 11; }
  static constexpr const char* levels = "places/levels.json";
  static constexpr const char* kitBundle = "scenes/kit.bundle";

  void Plan(Packer& packer) override {
    if (packer.Files("places", ".json").empty()) return;
    PlanKit(packer);
    const std::string text = packer.Read(levels);
    try {
      const Json list = Json::parse(text);
      for (auto& [name, from] : list.items()) {
        LevelPlan plan{.name = name,
            .place = from.at("place"),
            .spawn = from.value("spawn", ""),
            .small = from.value("small", ""),
            .debut = from.value("debut", ""),
            .debutTask = from.value("task", 0)};
        if (from.contains("at")) plan.at = {from["at"].at(0), from["at"].at(1), from["at"].at(2)};
        const Json hour = from.value("hour", Json::object());
        for (auto& [field, value] : hour.items()) plan.hour.insert(plan.hour.end(), {field, value.get<std::string>()});
        try {
          // The whole entry goes into the key, so that a change of "hour" or "spawn" counts
          // although the layout is the same. A mistake in a layout is reported and the next level
          // is planned, while one in the list itself ends the planning.
          PlanLevel(packer, plan, from.dump());
        } catch (const ContentError& error) { packer.Complain(error.file, error.line, error.sentence); }
      }
    } catch (const Json::parse_error& error) {
      // A parse_error is also a Json::exception, so it must be caught first to keep the position
      // of the mistake.
      throw MistakeInJson(levels, text, error.byte, error.what());
    } catch (const Json::exception& error) { throw ContentError(levels, 0, error.what()); }
  }

  // ---- the pieces that all levels share, and their materials

  void PlanKit(Packer& packer) {
    std::vector<AssetName> assets{
        {"paper", "Material"}, {"pieces", "Material"}, {"ridges", "Material"}, {"shadow", "Material"}};
    for (auto& [name, piece] : Piece::ReadAll(kitFile, packer.Read(kitFile))) assets.push_back({"kit_" + name, "Mesh"});
    packer.Add(kitBundle, assets, [](NewBundle& bundle) {
      auto material = [&](const char* name, MaterialData data) { bundle.Add(name, "Material", Packed(data)); };
      material("paper", {.Shader = "World/Solid"});
      material("pieces", {.Shader = "World/Solid"});
      material("ridges", {.Shader = "World/Ridges"});
      material("shadow",
          {.Shader = "World/Shadow", .Values = {{.Name = "_Color", .Numbers = {0.149f, 0.173f, 0.227f, 0.42f}}}});
      for (auto& [name, piece] : Piece::ReadAll(kitFile, bundle.Read(kitFile))) {
        Ref<Mesh> mesh = ReadMesh(bundle, piece.file, name);
        bundle.Add("kit_" + name, "Mesh", Mesh::Save(*mesh));
      }
    });
  }

  // ---- a level

  void PlanLevel(Packer& packer, const LevelPlan& plan, const std::string& key) {
    const std::string file = "places/" + plan.place + ".json";
    const Place place = Place::Read(file, packer.Read(file));
    // the story's version of the place may have other exits
    std::string story = "places/story/" + plan.place + ".json";
    if (!std::ranges::count(packer.Files("places/story", ".json"), story)) story.clear();
    std::vector<AssetName> assets{{plan.name, "Level"}, {plan.name + "_ways", "NavMesh"}};
    for (const char* mesh : {"rim", "rim_water", "ridges", "walls", "floors", "furniture"})
      assets.push_back({plan.name + "_" + mesh, "Mesh"});
    // A place with 4 cells gets 2 + 6 + 4 * 3 = 20 assets.
    for (const Place::Cell& cell : place.cells)
      for (const char* mesh : {"ground", "water", "shadows"}) assets.push_back({CellMesh(plan, cell, mesh), "Mesh"});
    // Captures copies, because it runs after PlanLevel has returned. The key has the story's path,
    // so adding or removing that file changes it.
    packer.Add("scenes/scene_" + LowerCase(plan.name) + ".bundle", assets, [plan, file, story](NewBundle& bundle) {
      Place whole = Place::Read(file, bundle.Read(file));
      if (!story.empty()) std::ranges::copy(Place::ReadWays(story, bundle.Read(story)), std::back_inserter(whole.ways));
      MakeLevel(bundle, plan, whole);
    }, key + story);
    if (plan.small == "goods") PlanGoods(packer, plan, place);
    if (plan.small == "cells")
      for (const Place::Cell& cell : place.cells)
        packer.Add(CellBundle(plan, cell), {{CellLevel(plan, cell), "Level"}, {CellMesh(plan, cell, "near"), "Mesh"}},
            [plan, file, cell](NewBundle& bundle) {
          MakeCell(bundle, plan, Place::Read(file, bundle.Read(file)), cell);
        }, key);
  }
};
REGISTER(PlaceMaker);
