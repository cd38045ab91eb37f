#pragma once  // To keep what everybody may read of the latest winners, sales, finds: KeepLatest(world.State<Draws>().won, {...}, 30)
#include <type_traits>
#include <utility>
#include <vector>

namespace sandbox {
class Player;

// The newest comes first; what is older than so many is forgotten.
template <class Row>
void KeepLatest(std::vector<Row>& rows, std::type_identity_t<Row> row, size_t most) {
  rows.insert(rows.begin(), std::move(row));
  if (rows.size() > most) rows.resize(most);
}

// The same for rows of players with a "time", of worlds in which the newest stood last:
//   When(SceneEntered, NewestFirst<TradeLog>);
template <class Row>
void NewestFirst(Player& p) {
  std::vector<Row> all;
  for (const Row& row : Row::Of(p)) all.push_back(row);
  if (all.size() < 2 || all.front().time >= all.back().time) return;
  Row::Of(p).Clear();
  for (const Row& row : all) Row::Of(p).AddFirst(row);
}

}  // namespace sandbox
