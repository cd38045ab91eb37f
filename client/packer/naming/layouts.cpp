/*
 * Loads the JSON layouts of places into a map by name, and counts who lives in each scene.
 * ReadLayouts must run first, because the constructor of Inhabitants joins its result with the
 * rows of "npcs" and "scenes"; the queries then just look up these counts. The counts are kept
 * under string_views rather than copies, so the text behind the table rows must outlive an
 * Inhabitants.
 */
#include "packer/naming/layouts.h"

#include "base/text.h"

using Json = nlohmann::json;

// Searches the raw text, because parsed JSON no longer knows its lines. The pattern has exactly
// one space after the colon, so a file with other spacing gives 0.
int Layout::LineOf(std::string_view key, const std::string& value) const {  // each entry has its own line in the file
  const size_t at = text.find(Format("\"{0}\": \"{1}\"", {key, value}));
  return at == text.npos ? 0 : LineAt(text, at);
}

// Returns a reference, either into this layout or to a shared empty array, so callers can loop
// over a missing list without asking first.
const Json& Layout::List(const char* name) const {
  static const Json none = Json::array();
  auto list = json.find(name);
  return list == json.end() ? none : *list;
}

std::vector<std::string> Layout::Spawns() const {
  std::vector<std::string> names;
  for (const Json& spawn : List("spawns")) names.push_back(spawn.value("name", ""));
  return names;
}

Layouts ReadLayouts(NewBundle& bundle) {
  Layouts layouts;
  constexpr std::string_view folder = "places/", ending = ".json";
  for (const std::string& file : bundle.Files("places", std::string(ending))) {
    if (file.find("/make/") != file.npos) continue;
    std::string text = bundle.Read(file);
    // With exceptions turned off, broken JSON becomes a discarded value. That isn't an object, so
    // the file is skipped below.
    Json json = Json::parse(text, nullptr, false);
    // The key is the path without folder and ending: "places/story/still_water.json" becomes
    // "story/still_water".
    if (json.is_object() && json.contains("spawns"))
      layouts[file.substr(folder.size(), file.size() - folder.size() - ending.size())] = {
          file, std::move(text), std::move(json)};
  }
  return layouts;
}

Inhabitants::Inhabitants(const Layouts& layouts, const ContentTables& tables) {
  std::map<std::string_view, std::string_view> numbers;  // by their names in layouts
  // A name that is missing here later yields "" from operator[], so its beings are counted under
  // the ID "". AreAllKnown looks for exactly that.
  ForEachRow(tables, "npcs", [&](const Entry& row) { numbers[row["name"]] = row["config"]; });
  ForEachRow(tables, "scenes", [&](const Entry& scene) {
    auto layout = layouts.find(scene["place"]);
    // Such a scene gets no entry at all, even if it has its own "lives", so Knows returns false
    // for it.
    if (layout == layouts.end()) return;
    std::map<std::string_view, int>& here = scenes_[scene["id"]];
    // "ember_bat=8"; empty: all monsters and NPCs of its place.
    for (std::string_view entry : SplitList(scene["lives"], ','))
      if (const size_t equals = entry.find('='); equals != entry.npos)
        here[numbers[Trim(entry.substr(0, equals))]] += ParseInt(Trim(entry.substr(equals + 1)));
    // A scene's own list replaces the lists of its place; they are never added together.
    if (!scene["lives"].empty()) return;
    for (const Json& person : layout->second.List("people")) ++here[numbers[person.value("name", "")]];
    for (const Json& beasts : layout->second.List("monsters"))
      here[numbers[beasts.value("name", "")]] += beasts.value("count", 1);
  });
}

int Inhabitants::CountIn(std::string_view scene, std::string_view being) const {
  auto here = scenes_.find(scene);
  if (here == scenes_.end()) return 0;
  auto living = here->second.find(being);
  return living == here->second.end() ? 0 : living->second;
}

std::string_view Inhabitants::SceneOf(std::string_view being) const {
  for (auto& [scene, living] : scenes_)
    if (living.contains(being)) return scene;
  return "";
}
