#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "packer/documents/steps.h"
#include "packer/naming/checker.h"

using Json = nlohmann::json;

namespace {
// The layouts of places, by their names: "willow_ford", "story/still_water".
struct Layout {
  std::string file, text;
  Json json;

  // The line where the value stands first. Each list has its things on lines of their own.
  int LineOf(std::string_view key, const std::string& value) const {
    const size_t at = text.find(Format("\"{0}\": \"{1}\"", {key, value}));
    return at == text.npos ? 0 : LineAt(text, at);
  }
  const Json& List(const char* name) const {
    static const Json none = Json::array();
    auto list = json.find(name);
    return list == json.end() ? none : *list;
  }
};
using Layouts = std::map<std::string, Layout, std::less<>>;

Layouts ReadLayouts(NewBundle& bundle) {
  Layouts layouts;
  constexpr std::string_view folder = "places/", ending = ".json";
  for (const std::string& file : bundle.Files("places", std::string(ending))) {
    if (file.find("/make/") != file.npos) continue;
    std::string text = bundle.Read(file);
    Json json = Json::parse(text, nullptr, false);
    if (json.is_object() && json.contains("spawns"))
      layouts[file.substr(folder.size(), file.size() - folder.size() - ending.size())] = {
          file, std::move(text), std::move(json)};
  }
  return layouts;
}

bool HasSpawn(const Layout& layout, std::string_view spawn) {
  return std::ranges::any_of(layout.List("spawns"), [&](const Json& each) { return each.value("name", "") == spawn; });
}

void CheckLayout(const Layout& layout, const Layouts& all, NameChecker& names) {
  auto check = [&](const Json& from, const char* key, std::string_view words) {
    if (const std::string value = from.value(key, ""); !value.empty())
      names.Check({layout.file, layout.LineOf(key, value)}, words, value);
  };
  check(layout.json, "music", "recording");
  for (const char* list : {"people", "monsters"})
    for (const Json& who : layout.List(list)) {
      check(who, "name", "person");
      check(who, "figure", "figure");
    }
  for (const Json& sound : layout.List("sounds")) check(sound, "sound", "recording");
  for (const Json& way : layout.List("ways")) {
    check(way, "to", "place");
    const std::string to = way.value("to", ""), spawn = way.value("spawn", "");
    if (auto there = all.find(to); there != all.end() && !HasSpawn(there->second, spawn))
      names.bundle.Complain(layout.file, layout.LineOf("to", to), Format("{0} has no spawn \"{1}\"", {to, spawn}));
  }
}

// ---- who lives where

struct Entry {
  const ContentTables::File& table;
  const TableText::Line& line;
  std::string_view operator[](std::string_view column) const { return Trim(CellOf(line, table.Column(column))); }
};
void ForEachRow(const ContentTables& tables, std::string_view name, const std::function<void(const Entry&)>& step) {
  for (const ContentTables::File& table : tables.Files())
    if (table.name == name) for (const TableText::Line& line : table.rows.Lines()) step({table, line});
}

class Inhabitants {
 public:
  Inhabitants(const Layouts& layouts, NameChecker& names) : layouts_(layouts), names_(names) {
    ForEachRow(names.tables, "npcs", [&](const Entry& row) { numbers_[row["name"]] = row["config"]; });
  }

  // A scene's own: "ember_bat=8"; without them everybody of its place.
  void Enter(const Entry& scene) {
    std::map<std::string_view, int>& here = scenes_[scene["id"]];
    for (std::string_view entry : SplitList(scene["lives"], ','))
      if (const size_t equals = entry.find('='); equals != entry.npos)
        here[numbers_[Trim(entry.substr(0, equals))]] += ParseInt(Trim(entry.substr(equals + 1)));
    auto layout = layouts_.find(scene["place"]);
    if (!scene["lives"].empty() || layout == layouts_.end()) return;
    for (const Json& beasts : layout->second.List("monsters"))
      if (auto number = numbers_.find(beasts.value("name", "")); number != numbers_.end())
        here[number->second] += beasts.value("count", 1);
  }
  // Nobody waits until beasts come back, for a task alone. Those that come with an event are counted there.
  void CheckHunt(const Entry& hunt) {
    const std::vector<std::string_view> wanted = Split(hunt["MonsterID"], ',');
    auto scene = scenes_.find(hunt["SubmitScene"]);
    if (wanted.size() < 2 || scene == scenes_.end()) return;
    auto living = scene->second.find(Trim(wanted[0]));
    if (living == scene->second.end()) return;
    if (ParseInt(wanted[1]) > living->second)
      names_.bundle.Complain(hunt.table.file, hunt.line.number,
          Format("task {0} wants {1} of {2}, and {3} live in scene {4}",
              {hunt["ID"], wanted[1], wanted[0], living->second, hunt["SubmitScene"]}));
  }

 private:
  const Layouts& layouts_;
  NameChecker& names_;
  std::map<std::string_view, std::string_view> numbers_;                    // by names in layouts
  std::map<std::string_view, std::map<std::string_view, int>> scenes_;  // how many of each number
};
}  // namespace

void CheckPlaces(NameChecker& names) {
  const Layouts layouts = ReadLayouts(names.bundle);
  for (auto& [name, layout] : layouts) CheckLayout(layout, layouts, names);
  if (layouts.empty()) return;

  Inhabitants inhabitants(layouts, names);
  ForEachRow(names.tables, "scenes", [&](const Entry& scene) {
    inhabitants.Enter(scene);
    // a layout of the story has what it changes; the rest is the place's
    const std::string_view place = scene["place"], spawn = scene["spawn"], own = place.substr(place.rfind('/') + 1);
    auto hasSpawn = [&](std::string_view name) {
      auto layout = layouts.find(name);
      return layout == layouts.end() || HasSpawn(layout->second, spawn);
    };
    if (!spawn.empty() && !hasSpawn(place) && !hasSpawn(own))
      names.bundle.Complain(scene.table.file, scene.line.number, Format("{0} has no spawn \"{1}\"", {place, spawn}));
  });
  ForEachRow(names.tables, "task_hunt_cfg", [&](const Entry& hunt) { inhabitants.CheckHunt(hunt); });
}
