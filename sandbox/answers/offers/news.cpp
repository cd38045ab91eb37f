#include <set>

#include "core/config/config_manager.h"
#include "records/activities.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/red_points.h"
#include "tables/activities.h"

namespace sandbox {

// Returns activities with rewards to claim, to light the red points of their entries.
static Parts WithSomethingToClaim(Player& p) {
  std::set<int> waiting;
  for (const ActivityParts& part : ActivityParts::Of(p))
    if (part.status == ActivityPart::Reached) waiting.insert(part.activity);
  std::erase_if(waiting, [](int activity) {
    auto known = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
    return !known || known->ShowInActivityList != ActivityPos::TimeLimteTool;
  });
  return Parts(waiting.begin(), waiting.end());
}

ANSWERS {
  constexpr int onEntries = 25001;
  LightFor(onEntries, 0, WithSomethingToClaim);
}

}  // namespace sandbox
