#include <algorithm>
#include <numeric>

#include "sandbox/answers/answers.h"

namespace sandbox {

// How far the others are: whoever has come a long way and still stands behind them learns faster.
static void TellWorldLevel(Player& p) {
  constexpr size_t first = 20;  // the highest ones count
  constexpr int helpedFrom = 110;
  constexpr double eachLevel = 0.02, most = 0.5;
  std::vector<int> levels;
  for (auto& [name, role] : p.world.accounts.AllRoles()) levels.push_back(role->Int("Level"));
  std::ranges::sort(levels, std::greater());
  levels.resize(std::min(levels.size(), first));
  const int average = std::accumulate(levels.begin(), levels.end(), 0) / std::max(1, int(levels.size()));
  const int behind = p.Int("Level") < helpedFrom ? 0 : std::max(0, average - p.Int("Level"));
  p.Set({{"WorldAverageLevel", average}, {"WorldLevelExpRateAdd", float(std::min(most, behind * eachLevel))}});
}

ANSWERS {
  When(SceneEntered, TellWorldLevel);
  When(LevelReached, [](Player& p, int) { TellWorldLevel(p); });
}

}  // namespace sandbox
