#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/vip/vip.h"

namespace sandbox {

// Players who want to be somewhere without walking there.
ANSWERS {
  // x, y, z and how he stands: at once, which takes a pair of flying shoes, or on a long leap through the air. Who is on
  // his way into a scene has meant a place of the one before.
  On(CLIENT_CUSTOMMSG_TASK_TRANSMIT, [](Player& p, Args a) {
    if (!p.IsShown()) return;
    constexpr int shoes = 20221004;
    if (AllowedByVip(p, ActionType::VIP_TYPE_TASK_TRANSMIT) < 1 && !Pay(p, {{shoes, 1}}))
      return p.Notice("PanelTextTools_94");
    const Vec3 to = p.scene->place.OnGround(float(a.Real(0)), float(a.Real(2)));
    p.Pose(MovementMode::Run);  // whoever gathers isn't moved
    p.Relocate(to, float(a.Real(3)));
    Gets(p, "the way that he has saved");
    p.Send(SERVER_CUSTOMMSG_TASK_TRANSMIT_RESULT, {1});
  });
  On(CLIENT_CUSTOMMSG_REQ_POSITION, [](Player& p, Args a) {
    if (!p.IsShown()) return;
    Ride(p, false);  // a mount doesn't leap along
    p.Carry(ServerActionType::Fly_Move, p.scene->place.OnGround(float(a.Real(0)), float(a.Real(2))), {});
  });
}

}  // namespace sandbox
