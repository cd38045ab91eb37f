#pragma once  // To keep what everybody may read of the latest winners, sales, finds: KeepLatest(world.State<Draws>().won, {...}, 30)
#include <type_traits>
#include <utility>
#include <vector>

namespace sandbox {

// The newest comes first; what is older than so many is forgotten.
template <class Row>
void KeepLatest(std::vector<Row>& rows, std::type_identity_t<Row> row, size_t most) {
  rows.insert(rows.begin(), std::move(row));
  if (rows.size() > most) rows.resize(most);
}

}  // namespace sandbox
