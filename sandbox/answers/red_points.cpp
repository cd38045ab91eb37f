#include "sandbox/answers/red_points.h"

#include "records/functions.h"
#include "records/red_points.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/player.h"
#include "sandbox/world/world.h"
#include "tables/functions.h"
#include "tables/red_points.h"

namespace sandbox {
namespace {
struct Offer {
  std::vector<int> points;
  int function;
  Parts (*affordable)(Player&);
};
std::vector<Offer>& Offers() {
  static std::vector<Offer> all = [] {
    When(SceneEntered, LookForMore);
    When(LevelReached, [](Player& p, int) { LookForMore(p); });
    When(CountChanged, [](Player& p, int) { LookForMore(p); });
    return std::vector<Offer>();
  }();
  return all;
}
struct LooksForMore {
  using EndsWithServer = void;
  bool isDue = false;
};

bool IsOpen(Player& p, int function) {
  const auto state = FunctionStates::Of(p).Find(function);
  return function == 0 || (state && state->status == int(ButtonStatus::ButtonStatus_OK));
}
}  // namespace

void Light(Player& p, int point, bool lit, const std::string& parts) {
  auto points = RedPointStates::Of(p);
  int row = points.IndexOf(point);
  // Open panels only notice values that change, so a point gets its row before it is lit.
  if (row < 0) row = points.Put({.point = point});
  points.Set(row, &RedPointStates::details, parts);
  points.Set(row, &RedPointStates::lit, lit);
}

// The button of the menu is lit if any point in the menu is.
static void LightMenu(Player& p) {
  constexpr int onMenu = 11;
  bool hasNews = false;
  for (const RedPointStates& its : RedPointStates::Of(p))
    if (auto place = ConfigManager::Get<RedPointCfgLoader>()->GetValue(its.point))
      hasNews |= place->Button.starts_with("right_icon/") && its.lit > 0;
  Light(p, onMenu, hasNews);
}

void LightFor(std::initializer_list<int> points, int function, Parts (*affordable)(Player&)) {
  Offers().push_back({points, function, affordable});
}

void LookForMore(Player& p) {
  if (!p.client || std::exchange(p.State<LooksForMore>().isDue, true)) return;
  p.world.After(0, {&p, [&p] {
    p.State<LooksForMore>().isDue = false;
    std::map<int, std::string> lit;  // a point with several offers is lit if any of them can be bought
    for (const Offer& offer : Offers()) {
      Parts parts;
      if (IsOpen(p, offer.function)) Guarded(p, [&] { parts = offer.affordable(p); });
      for (int point : offer.points)
        for (std::string& its = lit[point]; int part : parts) its += (its.empty() ? "" : ",") + std::to_string(part);
    }
    for (auto& [point, parts] : lit) Light(p, point, !parts.empty(), parts);
    LightMenu(p);
  }});
}

}  // namespace sandbox
