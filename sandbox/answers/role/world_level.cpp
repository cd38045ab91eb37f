#include <algorithm>
#include <numeric>

#include "sandbox/answers/answers.h"

namespace sandbox {

// The average level of the best players, updated at midnight. Players of a high level who are still below it get more
// experience.

struct WorldLevel {
  FIELD(int, average);  // 0 on the first day
};
static void TellWorldLevel(Player& p) {
  constexpr int helpedFrom = 110;
  constexpr double eachLevel = 0.02, most = 0.5;
  const int average = p.world.State<WorldLevel>().average;
  const int behind = p.Get(prop::Level) < helpedFrom ? 0 : std::max(0, average - p.Get(prop::Level));
  p.Set({{"WorldAverageLevel", average}, {"WorldLevelExpRateAdd", float(std::min(most, behind * eachLevel))}});
}

ANSWERS {
  When(SceneEntered, TellWorldLevel);
  When(LevelReached, [](Player& p, int) { TellWorldLevel(p); });
  When(Midnight, [](World& world) {
    constexpr size_t first = 20;  // only the highest levels count
    std::vector<int> levels;
    for (auto& [name, role] : world.accounts.AllRoles()) levels.push_back(role->Get(prop::Level));
    if (levels.empty()) return;
    std::ranges::sort(levels, std::greater());
    levels.resize(std::min(levels.size(), first));
    world.State<WorldLevel>().average = std::accumulate(levels.begin(), levels.end(), 0) / int(levels.size());
    for (const Ref<Player>& who : world.accounts.Playing()) TellWorldLevel(*who);
  });
}

}  // namespace sandbox
