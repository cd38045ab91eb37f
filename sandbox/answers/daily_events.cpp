#include "base/date_time.h"
#include "sandbox/answers/answers.h"
#include "tables/daily_activities.h"

namespace sandbox {

// What begins at a time of the day: whether a player may take part, and what is held today.

constexpr int Offered = 0, NotOffered = -1;  // whether the client suggests it

static void TellEvents(Player& p) {
  Records all = p.Record("ActiveTime"), today = p.Record("EventValidOpen");
  while (today.Count() > 0) today.Remove(0);
  const DateTime now(p.world.Now() + p.world.zone * 1000);
  for (auto& [id, event] : ConfigManager::Get<ActiveTimeCfgLoader>()->GetData()) {
    const int isOpen = p.Int("Level") >= event.NeedLevel, row = all.Find(0, id);
    if (row < 0) all.Add({id, 0, isOpen, NotOffered, 0, 0});
    else if (all.Get(row, 2).GetInt() != isOpen) all.Set(row, 2, isOpen);
    if (std::ranges::count(event.openDays, now.DayOfWeek()) > 0) today.Add({id});
  }
}

// What is there every day. The first rows of the record belong to tasks, see tasks/loops.cpp.
static void TellDaily(Player& p) {
  constexpr int ofTasks = 16;
  Records all = p.Record("ActiveInfo");
  while (all.Count() < ofTasks) all.Add({0});
  for (auto& [id, activity] : ConfigManager::Get<ActiveMainCfgLoader>()->GetData()) {
    const int isOpen = p.Int("Level") >= activity.NeedLevel, row = all.Find(0, id);
    if (row < 0) all.Add({id, 0, isOpen, NotOffered});
    else if (row >= ofTasks && all.Get(row, 2).GetInt() != isOpen) all.Set(row, 2, isOpen);
  }
}

ANSWERS {
  When(SceneEntered, TellEvents);
  When(SceneEntered, TellDaily);
  When(LevelReached, [](Player& p, int level) { if (level == p.Int("Level")) TellEvents(p), TellDaily(p); });
  When(NewDay, TellEvents);
  Word("offer EVENT [NO]: the client suggests an event of the day, or with 1 no longer", [](Player& p, Args a) {
    Records all = p.Record("ActiveTime");
    const int row = all.Find(0, a.Int(0));
    if (row < 0) throw std::runtime_error("there is no event " + a.Text(0));
    all.Set(row, 3, a.Int(1) == 0 ? Offered : NotOffered);
  });
  On(CLIENT_CUSTOMMSG_ACTIVE_CLOSE_NOTICE, [](Player&, Args) {});
}

}  // namespace sandbox
