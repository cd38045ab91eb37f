#include "records/moving.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/needs.h"
#include "tables/named.h"

namespace sandbox {

// Players who travel without walking.

static bool FliesFree(Player& p) { return AllowedByVip(p, ActionType::VIP_TYPE_TASK_TRANSMIT) > 0; }

ANSWERS {
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (thing == Named::FlyingShoes && FliesFree(p)) need.notYet = "vips_fly_free";
  });
  // Travels at once, for a pair of flying shoes, or by a long leap through the air. Costs nothing if the player is
  // there already, after an earlier tap. A player who is entering a scene has meant a point in the previous one, so the
  // request is ignored.
  On<TravelAtOnce>([](Player& p, const TravelAtOnce& there) {
    if (!p.IsShown()) return;
    constexpr float near = 10;  // metres
    const Vec3 to = p.scene->place.OnGround(there.x, there.z);
    const bool isThere = glm::distance(p.at, to) < near;
    if (!isThere && !FliesFree(p) && !Pay(p, {{Named::FlyingShoes, 1}})) return p.Notice("PanelTextTools_94");
    p.Relocate(to, there.orient);
    Gets(p, "the way that he has saved");
    p.Send(TravelEnds{.isThere = true});
  });
  On<LeapTo>([](Player& p, const LeapTo& there) {
    if (!p.IsShown()) return;
    p.Carry(ServerActionType::Fly_Move, p.scene->place.OnGround(there.x, there.z), {});
  });
}

}  // namespace sandbox
