#include "base/text.h"
#include "packer/naming/checker.h"

using Json = nlohmann::json;

namespace {
// Returns 'willow_ford has no spawn "from_wilow_ford"; the nearest is "from_willow_ford"', or "" if the spawn exists.
std::string MissingSpawn(const Layouts& layouts, std::string_view place, std::string_view spawn) {
  std::vector<std::string> spawns;
  // a layout of the story contains only its changes; the rest is in the place's own
  for (std::string_view each : {place, place.substr(place.rfind('/') + 1)})
    if (auto layout = layouts.find(each); layout != layouts.end())
      for (std::string& known : layout->second.Spawns()) spawns.push_back(std::move(known));
  if (spawn.empty() || spawns.empty() || std::ranges::count(spawns, spawn)) return "";
  return Format("{0} has no spawn \"{1}\"{2}", {place, spawn, OrNearest(spawn, spawns)});
}

void CheckLayout(const Layout& layout, const Layouts& all, NameChecker& names) {
  auto tell = [&](const char* key, const std::string& value, const std::string& sentence) {
    if (!sentence.empty()) names.bundle.Complain(layout.file, layout.LineOf(key, value), sentence);
  };
  auto check = [&](const Json& from, const char* key, std::string_view words) {
    if (const std::string value = from.value(key, ""); !value.empty())
      names.Check({layout.file, layout.LineOf(key, value)}, words, value);
  };
  check(layout.json, "music", "recording");
  const Json water = layout.json.value("water", Json::object());
  const double deep = water.value("level", 0.0) + water.value("wade", -1e9);
  for (const char* list : {"people", "monsters"})
    for (const Json& who : layout.List(list)) {
      check(who, "name", "person");
      check(who, "figure", "figure");
      const std::string name = who.value("name", "");
      if (who.contains("at") && who["at"].at(1).get<double>() < deep)
        tell("name", name, name + " stands in deep water");
    }
  for (const Json& sound : layout.List("sounds")) check(sound, "sound", "recording");
  for (const Json& way : layout.List("ways")) {
    check(way, "to", "place");
    const std::string to = way.value("to", "");
    tell("to", to, MissingSpawn(all, to, way.value("spawn", "")));
  }
}

// Reports files in scenes/ that have changed since their layout was built. "made.json" has the hash of each.
void CheckMade(NewBundle& bundle) {
  constexpr std::string_view folder = "places/make/", marks = "places/make/made.json";
  if (bundle.Files("places/make", "/made.json").empty()) return;
  const Json made = Json::parse(bundle.Read(std::string(marks)), nullptr, false);
  if (!made.is_object()) return;
  for (const std::string& file : bundle.Files("places/make/scenes", ".js")) {
    auto mark = made.find(file.substr(folder.size()));
    if (mark == made.end()) continue;
    uint32_t hash = 2166136261u;  // FNV-1a, like in by_hand.js
    for (const char letter : bundle.Read(file)) hash = (hash ^ uint8_t(letter)) * 16777619u;
    if (*mark != std::to_string(hash))
      bundle.Complain(file, 0,
          Format("this has changed since its place was built. Run \"node all.js {0}\" in content/places/make",
              {StemOf(file)}));
  }
}
}  // namespace

void CheckPlaces(NameChecker& names) {
  for (auto& [name, layout] : names.layouts) CheckLayout(layout, names.layouts, names);
  CheckMade(names.bundle);
  ForEachRow(names.tables, "scenes", [&](const Entry& scene) {
    const std::string mistake = MissingSpawn(names.layouts, scene["place"], scene["spawn"]);
    if (!mistake.empty()) names.bundle.Complain(scene.table.file, scene.line.number, mistake);
  });
}
