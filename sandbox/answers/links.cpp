#include "records/moving.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/needs.h"
#include "tables/named.h"

namespace sandbox {

// Players who want to be somewhere without walking there.

static bool FliesFree(Player& p) { return AllowedByVip(p, ActionType::VIP_TYPE_TASK_TRANSMIT) > 0; }

ANSWERS {
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (thing == Named::FlyingShoes && FliesFree(p)) need.notYet = "vips_fly_free";
  });
  // At once, which takes a pair of flying shoes, or on a long leap through the air. Whoever is there already, by an
  // earlier tap, needs none. Who is on his way into a scene has meant a place of the one before.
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
