/*
 * Checks that tables which count levels have no gaps and that rows naming a next row don't run in
 * circles. CheckOrder first collects the levels and links of all tables, each with its file and
 * line, and then checks them, since rows may stand in any order.
 */
#include "packer/tables/order.h"

#include <algorithm>
#include <map>
#include <set>

#include "base/text.h"
#include "core/config/table_text.h"

namespace {
struct RowPlace {
  std::string file;
  int line;
};
struct NextRow {
  std::string next;
  RowPlace at;
};
using RowChain = std::map<std::string, NextRow>;  // by the row's own number

// The map is sorted, so neighbours must differ by one. Levels 1, 2 and 4 give "level 3 is missing"
// at the row of 4. A wider gap is reported once, with its first level.
void CheckLevels(const std::map<int, RowPlace>& levels, NewBundle& bundle) {
  for (auto level = levels.begin(); level != levels.end(); ++level)
    if (auto next = std::next(level); next != levels.end() && next->first != level->first + 1)
      bundle.Complain(next->second.file, next->second.line, Format("level {0} is missing", {level->first + 1}));
}

// Follows the links from each row until one has no row of its own. For 1, 2, 3 and back to 1, the
// second visit to 1 is reported, and the walks from 2 and 3 stop at once because those rows are in
// `seen`. `way` must stay separate until the walk ends: meeting a row of an earlier walk is no
// circle.
void CheckChain(const RowChain& chain, NewBundle& bundle) {
  std::set<std::string> seen;  // from all beginnings
  for (auto& [first, link] : chain) {
    std::set<std::string> way;
    for (auto at = chain.find(first); at != chain.end() && !seen.contains(at->first); at = chain.find(at->second.next))
      if (!way.insert(at->first).second) {
        bundle.Complain(at->second.at.file, at->second.at.line, at->first + " leads back to itself");
        break;
      }
    seen.merge(way);
  }
}
}  // namespace

void CheckOrder(NewBundle& bundle) {
  constexpr std::string_view levelTables[] = {"level_upgrade_exp_cfg", "guild_level_config", "shield_level_cfg",
      "vip_level_cfg", "marry_heartlock_cfg", "season_card_main_cfg", "moba_merit_cfg"};
  std::map<std::string, std::map<int, RowPlace>> levels;
  std::map<std::string, RowChain> chains;
  for (const std::string& file : bundle.Files("tables", ".tsv")) {
    const std::string text = bundle.Read(file), table = StemOf(file);
    const TableText rows(text);
    const bool countsLevels = std::ranges::count(levelTables, table) > 0;
    for (const TableText::Line& line : rows.Lines()) {
      if (countsLevels) levels[table].emplace(ParseInt(line.cells[0]), RowPlace{file, line.number});
      // Cell 0 is the row's own number, so the search begins at 1. Each column that starts with
      // "Next" forms a chain of its own.
      for (size_t i = 1; i < std::min(line.cells.size(), rows.Columns().size()); ++i)
        if (rows.Columns()[i].starts_with("Next") && !line.cells[i].empty())
          chains[table + " " + std::string(rows.Columns()[i])].emplace(
              line.cells[0], NextRow{std::string(line.cells[i]), {file, line.number}});
    }
  }
  for (auto& [table, its] : levels) CheckLevels(its, bundle);
  for (auto& [column, chain] : chains) CheckChain(chain, bundle);
}
