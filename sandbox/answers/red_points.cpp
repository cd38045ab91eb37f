#include "sandbox/answers/red_points.h"

#include "sandbox/world/player.h"

namespace sandbox {

void Light(Player& p, int point, bool lit, const std::string& parts) {
  Records points = p.Record("red_point_rec");
  int row = points.Find(0, point);
  if (row < 0 && !lit) return;
  if (row < 0) row = points.Add({point, 0, ""});  // open panels follow values that are set, not rows that are added
  if (points.Get(row, 2).GetString() != parts) points.Set(row, 2, parts);
  if (points.Get(row, 1).GetInt() != int(lit)) points.Set(row, 1, int(lit));
}

}  // namespace sandbox
