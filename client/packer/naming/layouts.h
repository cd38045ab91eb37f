#pragma once
#include <map>
#include <nlohmann/json.hpp>

#include "packer/naming/content_tables.h"

// The layouts of content/places, by their names: "willow_ford", "story/still_water".
struct Layout {
  std::string file, text;
  nlohmann::json json;

  int LineOf(std::string_view key, const std::string& value) const;  // where it stands first; 0: nowhere
  const nlohmann::json& List(const char* name) const;                // empty when there is none
  std::vector<std::string> Spawns() const;
};
using Layouts = std::map<std::string, Layout, std::less<>>;
Layouts ReadLayouts(NewBundle& bundle);

// Who lives in which scene: its own people and beasts, or those of its place. Who comes with a task isn't among them.
class Inhabitants {
 public:
  Inhabitants(const Layouts& layouts, const ContentTables& tables);
  bool Knows(std::string_view scene) const { return scenes_.contains(scene); }
  int CountIn(std::string_view scene, std::string_view being) const;  // by their numbers
  std::string_view SceneOf(std::string_view being) const;             // the first one where he lives; "": nowhere
  bool AreAllKnown() const { return SceneOf("").empty(); }  // else somebody in a layout has no number

 private:
  std::map<std::string_view, std::map<std::string_view, int>> scenes_;  // how many of each
};
