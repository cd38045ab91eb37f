/*
 * Finds rows that lead back to themselves, and gaps between levels. Rings::Add collects the links
 * of each table and column as a graph, and Tell searches each of these graphs depth first, so all
 * rows must be added before Tell is called. The graph refers to cells by string_view, so their
 * text must live until then. CheckLevels is independent of this and reads its tables itself.
 */
#include "packer/naming/order.h"

#include <algorithm>

#include "base/text.h"

void Rings::Add(const Entry& row, std::string_view column, const std::vector<Naming::Name>& names) {
  const std::string_view made = row["GetItem"];  // a recipe leads from its product to its materials
  const bool isRecipe = !made.empty() && column.starts_with("Need");
  const std::string_view key = Trim(CellOf(row.line, row.table.KeyColumn()));
  // A column such as "NextID" continues the row, so it may also refer to rows by another column.
  const bool isNext = column.starts_with("Next");
  // Naming::In returns the condition "or itself" as one more entry among the names, so it is found
  // by its kind.
  const bool mayBeItself = std::ranges::count(names, Naming::OrItself, &Naming::Name::kind) > 0;
  for (const Naming::Name& name : names) {
    if (mayBeItself && name.value == key) continue;
    // A recipe follows just its materials, not their counts. Other columns follow names of their
    // own table, because a link to another table can't close a circle here.
    if (isRecipe ? name.kind != "thing" : !isNext && !IsOfTable(name.kind, row.table.name)) continue;
    const std::string_view from = isRecipe ? made : key;
    ways_[{row.table.name, std::string(column)}][from].push_back({name.value, row});
  }
}

// Remembers each answer, because Add asks for the same few pairs of kind and table again and
// again.
bool Rings::IsOfTable(std::string_view kind, const std::string& table) {
  auto [known, isNew] = isOfTable_.try_emplace({std::string(kind), table});
  if (isNew) {
    const auto tables = names_.kinds.TablesOf(kind);
    known->second = std::ranges::count(tables, table) > 0;
  }
  return known->second;
}

void Rings::Tell() {
  for (auto& [column, ways] : ways_) {
    std::set<std::string_view> reached, seen;
    // Links to itself don't count, so a row that is reached by nothing else is still a beginning.
    for (auto& [from, all] : ways)
      for (const Way& way : all)
        if (way.to != from) reached.insert(way.to);
    std::vector<std::string_view> path;
    // starts at the beginnings, so that the link that closes the circle is reported
    for (auto& [from, all] : ways)
      if (!reached.contains(from)) Follow(ways, from, path, seen);
    // In a plain circle such as 2 -> 3 -> 2 each row is reached by another, so it has no beginning
    // and is found only now. `seen` skips what was followed before.
    for (auto& [from, all] : ways) Follow(ways, from, path, seen);
  }
}

void Rings::Follow(
    const Ways& ways, std::string_view from, std::vector<std::string_view>& path, std::set<std::string_view>& seen) {
  auto all = ways.find(from);
  if (all == ways.end() || !seen.insert(from).second) return;
  path.push_back(from);
  // `path` holds the rows that led here, so a target in it closes a circle. With 1 -> 2 -> 3 -> 2,
  // the row of 3 is reported. A target that is in `seen` but not in `path` is just reached by two
  // ways, which is allowed.
  for (const Way& way : all->second)
    if (std::ranges::count(path, way.to))
      names_.bundle.Complain(way.row.table.file, way.row.line.number,
          way.to == from ? Format("{0} leads back to itself", {from})
                         : Format("{0} leads back to {1}", {from, way.to}));
    else Follow(ways, way.to, path, seen);
  path.pop_back();
}

void CheckLevels(NameChecker& names) {
  constexpr std::string_view tables[] = {"level_upgrade_exp_cfg", "guild_level_config", "shield_level_cfg",
      "vip_level_cfg", "marry_heartlock_cfg", "season_card_main_cfg", "moba_merit_cfg"};
  for (std::string_view table : tables) {
    // The map sorts the levels, so the order of rows doesn't matter. If a level occurs twice,
    // emplace keeps its first row.
    std::map<int, std::pair<std::string, int>> levels;  // where each level is defined
    ForEachRow(names.tables, table, [&](const Entry& row) {
      levels.emplace(ParseInt(row.line.cells[0]), std::pair(row.table.file, row.line.number));
    });
    // Reports one mistake per gap, at the row after it: levels 1, 2, 5 give "level 3 is missing"
    // at the row of 5. The lowest level may be any number.
    for (auto level = levels.begin(); level != levels.end(); ++level)
      if (auto next = std::next(level); next != levels.end() && next->first != level->first + 1)
        names.bundle.Complain(
            next->second.first, next->second.second, Format("level {0} is missing", {level->first + 1}));
  }
}
