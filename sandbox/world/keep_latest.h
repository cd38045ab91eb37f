#pragma once  // To keep a list of the latest winners, sales or finds: KeepLatest(world.State<Draws>().won, {...}, 30)
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "sandbox/world/moments.h"
#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

// Puts `row` first and drops the oldest rows beyond `most`.
template <class Row>
void KeepLatest(std::vector<Row>& rows, std::type_identity_t<Row> row, size_t most) {
  rows.insert(rows.begin(), std::move(row));
  if (rows.size() > most) rows.resize(most);
}

// Sorts such rows, which need a "time", for worlds that were saved with the newest row last:
//   When(SceneEntered, NewestFirst<TradeLog>);
template <class Row>
void NewestFirst(Player& p) {
  std::vector<Row> all;
  for (const Row& row : Row::Of(p)) all.push_back(row);
  if (all.size() < 2 || all.front().time >= all.back().time) return;
  Row::Of(p).Clear();
  for (const Row& row : all) Row::Of(p).AddFirst(row);
}

// Keeps the names in these rows right when players rename themselves. Call it once in the feature's ANSWERS, for a
// state of the world:
//   LatestFollowNames<Draws, &Draws::won, &Won::player>();
template <class State, auto rows, auto name>
void LatestFollowNames() {
  When(Renamed, [](Player& p, const std::string& before) {
    for (auto& row : p.world.template State<State>().*rows)
      if (row.*name == before) row.*name = p.name;
  });
}

}  // namespace sandbox
