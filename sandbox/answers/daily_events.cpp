#include "base/date_time.h"
#include "sandbox/answers/answers.h"
#include "tables/daily_activities.h"

namespace sandbox {

// What begins at a time of the day: whether a player may take part, and what is held today.

static void TellEvents(Player& p) {
  Records all = p.Record("ActiveTime"), today = p.Record("EventValidOpen");
  while (today.Count() > 0) today.Remove(0);
  const DateTime now(p.world.Now() + p.world.zone * 1000);
  for (auto& [id, event] : ConfigManager::Get<ActiveTimeCfgLoader>()->GetData()) {
    const int isOpen = p.Int("Level") >= event.NeedLevel, row = all.Find(0, id);
    if (row < 0) all.Add({id, 0, isOpen, 0, 0, 0});
    else if (all.Get(row, 2).GetInt() != isOpen) all.Set(row, 2, isOpen);
    if (std::ranges::count(event.openDays, now.DayOfWeek()) > 0) today.Add({id});
  }
}

ANSWERS {
  When(SceneEntered, TellEvents);
  When(LevelReached, [](Player& p, int level) { if (level == p.Int("Level")) TellEvents(p); });
  When(Midnight, [](World& world) { for (auto& [name, role] : world.accounts.AllRoles()) TellEvents(*role); });
  On(CLIENT_CUSTOMMSG_ACTIVE_CLOSE_NOTICE, [](Player&, Args) {});
}

}  // namespace sandbox
