#pragma once
#include <map>
#include <nlohmann/json.hpp>

#include "packer/naming/content_tables.h"

// A layout of content/places. ReadLayouts returns all by name: "willow_ford", "story/still_water".
struct Layout {
  std::string file, text;
  nlohmann::json json;

  int LineOf(std::string_view key, const std::string& value) const;  // the first such line, or 0
  const nlohmann::json& List(const char* name) const;                // empty if there is none
  std::vector<std::string> Spawns() const;
};
using Layouts = std::map<std::string, Layout, std::less<>>;
Layouts ReadLayouts(NewBundle& bundle);

// The NPCs and monsters of each scene: its own, or those of its place. Doesn't include those that appear during quests.
class Inhabitants {
 public:
  Inhabitants(const Layouts& layouts, const ContentTables& tables);
  bool Knows(std::string_view scene) const { return scenes_.contains(scene); }
  int CountIn(std::string_view scene, std::string_view being) const;  // `being` is a config ID
  std::string_view SceneOf(std::string_view being) const;  // the first scene with it, or ""
  bool AreAllKnown() const { return SceneOf("").empty(); }  // false if a layout has a name without a config ID

 private:
  std::map<std::string_view, std::map<std::string_view, int>> scenes_;  // how many there are of each
};
