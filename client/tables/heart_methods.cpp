/*
 * Registers the tables of passive skills and lists the IDs of the methods.
 */
#include "tables/heart_methods.h"

REGISTER(HeartMethodCfgLoader);
REGISTER(HeartUpCfgLoader);

void HeartMethodCfg::Init() {
  TrickList = {Tricks_1, Tricks_2, Tricks_3, Tricks_4};
  // Negative styles become 0 but keep their place: -1 in Tricks_2 leaves 0 at index 1.
  for (int& style : TrickList) style = std::max(style, 0);
}

std::vector<int> HeartMethodCfgLoader::GetHeartList() const {
  std::vector<int> methods;
  for (auto& [id, row] : GetData()) methods.push_back(id);
  return methods;
}
