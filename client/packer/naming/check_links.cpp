#include <cctype>
#include <cmath>

#include "base/text.h"
#include "packer/naming/checker.h"

// Checks links that lead the player to a place. They need a scene, and something to find at their end. Not checked:
// links to NPCs with quests, because the game finds those itself, and the stops of performances.
namespace {
class Links {
 public:
  explicit Links(NameChecker& names) : names_(names) {
    ForEachRow(names.tables, "hyperlinkevent_cfg", [&](const Entry& link) { before_[link["NextID"]].push_back(link); });
    ForEachRow(names.tables, "scenes", [&](const Entry& scene) { places_[scene["id"]] = scene["place"]; });
    ForEachRow(names.tables, "task_main_cfg", [&](const Entry& task) { givers_.insert(task["AcceptNPC"]); });
    ForEachRow(names.tables, "perform_npc_line_cfg", [&](const Entry& line) { AddAll(line["Line"], stops_); });
    for (const ContentTables::File& table : names.tables.Files())
      for (size_t i = 0; i < table.rows.Columns().size(); ++i) {
        const std::string column = LowerCase(table.rows.Columns()[i]);
        if (column.find("href") == column.npos && column.find("hyperlink") == column.npos) continue;
        for (const TableText::Line& line : table.rows.Lines()) AddAll(CellOf(line, i), begun_);
      }
  }

  void Check() {
    ForEachRow(names_.tables, "hyperlinkevent_cfg", [&](const Entry& link) {
      constexpr std::string_view toPlace = "1", toSomebody = "2", toLand = "6";
      const auto args = Split(link["Args"], ',');
      const bool isGiver = link["Type"] == toSomebody && givers_.contains(args[0]);
      if ((link["Type"] != toPlace && link["Type"] != toSomebody) || stops_.contains(link["ID"]) || isGiver) return;
      const std::vector<Entry>& before = before_[link["ID"]];
      const bool knowsLand = !before.empty() && !begun_.contains(link["ID"]) &&
          std::ranges::all_of(before, [&](const Entry& each) { return each["Type"] == toLand; });
      if (!knowsLand)
        return Tell(link, "has a place but no scene. Put a link of type 6 before it, with this one as its NextID");
      if (args.size() < 3) return;
      const double x = ParseDouble(args[args.size() - 3]), z = ParseDouble(args.back());
      for (const Entry& first : before)
        if (!IsSomebodyThere(first, x, z))
          Tell(first, Format("leads to a place in scene {0} without NPCs or monsters", {Split(first["Args"], ',')[0]}));
    });
  }

 private:
  static void AddAll(std::string_view cell, std::set<std::string_view>& names) {
    for (std::string_view list : Split(cell, ';'))
      for (std::string_view name : Split(list, ',')) names.insert(name);
  }
  void Tell(const Entry& link, const std::string& sentence) {
    names_.bundle.Complain(link.table.file, link.line.number, Format("link {0} {1}", {link["ID"], sentence}));
  }

  // Returns the layout with the list `list`. A layout of the story contains only its changes; the rest is in the
  // place's own.
  const Layout* LayoutWith(const char* list, std::string_view place) const {
    for (std::string_view name : {place, place.substr(place.rfind('/') + 1)})
      if (auto layout = names_.layouts.find(name); layout != names_.layouts.end() && layout->second.json.contains(list))
        return &layout->second;
    return nullptr;
  }

  // Returns true if the NPC or monster that the link names is near its end. If it names none, any will do, or the start
  // of a quest's walk.
  bool IsSomebodyThere(const Entry& first, double x, double z) const {
    auto isNear = [&](double atX, double atZ) { return std::hypot(atX - x, atZ - z) < 12; };
    auto stem = [](std::string_view word) { return LowerCase(word.substr(0, 3)); };
    const KeyedText* words = names_.kinds.FindText(first["PhotoDescribe"]);
    std::set<std::string> promised;
    if (words)
      for (std::string_view word : Split(words->text, ' ')) promised.insert(stem(word));
    auto isMeant = [&](std::string_view name) {
      return !words ||
          std::ranges::any_of(Split(name, '_'), [&](std::string_view word) { return promised.contains(stem(word)); });
    };
    bool isThere = false;
    auto place = places_.find(Split(first["Args"], ',')[0]);
    if (place == places_.end()) return true;  // another check reports the scene
    for (const char* list : {"people", "monsters", "spawns"})
      if (const Layout* layout = LayoutWith(list, place->second))
        for (const nlohmann::json& each : layout->List(list)) {
          const double atX = each.at("at").at(0), atZ = each.at("at").at(2), size = layout->json.at("size");
          isThere |= isNear(atX, size - atZ) && isMeant(each.value("name", ""));
        }
    if (!words)
      ForEachRow(names_.tables, "task_define_cfg", [&](const Entry& task) {
        const auto walk = Split(task["Argments"], ',');
        isThere |= walk.size() > 2 && task["ProcessHrefevent"] == first["ID"] &&
            isNear(ParseDouble(walk[1]), ParseDouble(walk[2]));
      });
    return isThere;
  }

  NameChecker& names_;
  std::map<std::string_view, std::vector<Entry>> before_;  // by the link that follows
  std::map<std::string_view, std::string_view> places_;  // by scene
  std::set<std::string_view> givers_, stops_, begun_;
};
}  // namespace

void CheckLinks(NameChecker& names) {
  if (!names.layouts.empty()) Links(names).Check();
}
