#include "base/date_time.h"
#include "records/daily.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/daily_activities.h"
#include "tables/events_of_day.h"
#include "tables/tasks.h"

namespace sandbox {

// Events that begin at fixed hours: which are held now, and whether a player may take part or already has.

static bool IsOn(const ActiveTimeCfg& event, const DateTime& day) {
  return std::ranges::count(event.openDays, day.DayOfWeek()) > 0;
}
bool IsHeldNow(const World& world, const ActiveTimeCfg& event) {
  const DateTime now = world.LocalTime();
  return IsOn(event, now) && std::ranges::any_of(event.Windows(), [time = now.ToString("HH:mm")](auto& window) {
    return window.first <= time && time < window.second;
  });
}

constexpr int watch = 23;  // the type of the event with the guarded road
bool IsWatched(const Scene& scene) {
  constexpr int HeronMeadow = 1002;
  auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(watch);
  return scene.row.id == HeronMeadow && event && IsHeldNow(scene.world, *event);
}

static const auto& AllEvents() { return ConfigManager::Get<ActiveTimeCfgLoader>()->GetData(); }

static bool HasHisShare(const ActiveTimeCfg& event, int done) {
  return done >= event.TotalCount && event.TotalCount > 0;
}
static void ShowOnTab(Player& p) {  // lights a red point while an event waits for the player
  constexpr int onTab = 24011;
  const auto all = DailyEvents::Of(p);
  bool waits = false;
  for (int row = 0; row < all.Count(); ++row) {
    const auto event = FindDailyEvent(all[row].event);
    waits |= all[row].flag == ToDo && !(event && HasHisShare(*event, all[row].done));
  }
  Light(p, onTab, waits);
}
static Ref<RuleCfg> RuleOf(const ActiveTimeCfg& event) {  // the one that counts the entries, or none
  const std::vector<int> rules = EventsOf(event);
  return rules.empty() ? nullptr : FindRule(rules.front());
}
static bool IsForHim(const Player& p, const ActiveTimeCfg& event) {
  const Ref<RuleCfg> rule = RuleOf(event);
  return !rule || !KindOfEvent(*rule).isForGuilds || p.Get(prop::GuildGuid) > 0;
}
constexpr int carts = 15;  // the type of the event with carts
// True for shared events that the player has left but may enter again while they are held.
static bool GoesOn(Player& p, const ActiveTimeCfg& event) {
  const Ref<RuleCfg> rule = IsHeldNow(p.world, event) ? RuleOf(event) : nullptr;
  return rule && KindOfEvent(*rule).way == Way::Shared && EventsLeft(p, *rule) != 0;
}
// True if the player has left the event too late to come back.
static bool IsUsedUp(Player& p, const ActiveTimeCfg& event) {
  const Ref<RuleCfg> rule = RuleOf(event);
  return rule && KindOfEvent(*rule).countsEntries && EventsLeft(p, *rule) == 0;
}
static bool IsDone(Player& p, const ActiveTimeCfg& event, int done) {  // carts count even if they are lost
  bool isOver = IsUsedUp(p, event);
  if (IsHeldNow(p.world, event)) IsOverFor(p, event.EventID, isOver);
  return event.Type == carts ? !HasCartsToday(p) : isOver || (HasHisShare(event, done) && !GoesOn(p, event));
}
void ShowEventsOfDay(Player& p) {
  auto all = DailyEvents::Of(p);
  auto today = EventsToday::Of(p);
  today.Clear();
  const DateTime now = p.world.LocalTime();
  for (auto& [id, event] : AllEvents()) {
    if (event.NeedLevel >= NotYet) continue;
    if (!all.Has(id)) all.Put({.event = id, .flag = NotNow});
    const int row = all.IndexOf(id);
    DailyEvents its = all[row];
    its.unlocked = p.Get(prop::Level) >= event.NeedLevel;
    const bool isToday = IsOn(event, now), isDone = IsDone(p, event, its.done);
    const bool isForHim = IsForHim(p, event), isHisNow = its.unlocked && isForHim && IsHeldNow(p.world, event);
    its.flag = !its.unlocked ? NotNow : isDone ? DoneForToday : isHisNow ? ToDo : NotNow;
    if (its.flag != ToDo) its.told = 0;
    all.Set(row, its);
    if (isToday && isForHim) today.Add({.event = id});
  }
  ShowOnTab(p);
}

// Watches the clock, and tells players when an event begins or ends.
struct HeldNow {
  using EndsWithServer = void;
  std::vector<int> events;
};
static void WatchEvents(World& world) {
  std::vector<int> now;
  for (auto& [id, event] : AllEvents())
    if (IsHeldNow(world, event)) now.push_back(id);
  if (std::exchange(world.State<HeldNow>().events, now) != now)
    for (auto& p : world.accounts.Playing()) ShowEventsOfDay(*p);
}

// Removes the card that suggests an event. The card would stay until the event is over, and hide suggestions of better
// gear. Clients remove it when the event counts as over for a moment; they don't show it a second time.
static void TakeNoticeBack(Player& p, int event) {
  auto all = DailyEvents::Of(p);
  const int row = all.IndexOf(event);
  if (row < 0 || all[row].flag != ToDo) return;
  for (int flag : {NotNow, ToDo}) all.Set(row, &DailyEvents::flag, flag);
}

static void CountEvent(Player& p, const ActiveTimeCfg& event) {
  auto all = DailyEvents::Of(p);
  const int row = all.IndexOf(event.ID);
  DailyEvents its = all[row];
  if (row < 0 || its.unlocked != 1 || its.done >= event.TotalCount) return;
  const bool isDone = ++its.done == event.TotalCount;
  if (IsDone(p, event, its.done)) its.flag = DoneForToday;
  all.Set(row, its);
  Earn(p, event.ActiveStyle != 1 || isDone ? event.ActiveValue : 0);
  if (isDone) ShowOnTab(p);
}
static void CountEventOfType(Player& p, int type) {
  if (auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(type); event && IsHeldNow(p.world, *event))
    CountEvent(p, *event);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    ShowEventsOfDay(p);
    p.world.Every(20, WatchEvents);
  });
  When(LevelReached, [](Player& p, int level) {
    if (level == p.Get(prop::Level)) ShowEventsOfDay(p);
  });
  When(NewDay, [](Player& p) {
    auto all = DailyEvents::Of(p);
    for (int row = 0; row < all.Count(); ++row) all.Set(row, &DailyEvents::done, 0);
    ShowEventsOfDay(p);
  });

  When(EventEnded, [](Player& p, int rule, bool) {  // this may come a little after the hour
    for (auto& [id, event] : AllEvents())
      if (std::ranges::count(EventsOf(event), rule) > 0) CountEvent(p, event);
  });
  When(TaskFinished, [](Player& p, int id) {
    auto task = FindTask(id);
    if (!task || TaskLineType(task->Line) != TaskLineType::TASK_LINE_ESCORT) return;
    // the cart has left within its hour, but may arrive later
    if (auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(carts)) CountEvent(p, *event);
  });
  When(BroughtDown, [](Player& p, SceneObject& who, double) {
    if (who.scene && IsWatched(*who.scene.Get())) CountEventOfType(p, watch);
  });

  On<CloseEventNotice>([](Player& p, const CloseEventNotice& wish) {
    constexpr double readable = 15;
    auto all = DailyEvents::Of(p);
    if (const int row = all.IndexOf(wish.event); row >= 0) all.Set(row, &DailyEvents::told, 1);
    p.world.After(readable, {&p, [&p, event = wish.event] { TakeNoticeBack(p, event); }});
  });
  Word("offer EVENT [NO]: suggests an event of the day to the player; 1 ends the suggestion", [](Player& p, Args a) {
    auto all = DailyEvents::Of(p);
    const int row = all.IndexOf(a.Int(0));
    if (row < 0) throw std::runtime_error("there is no event " + a.Text(0));
    all.Set(row, &DailyEvents::flag, a.Int(1) == 0 ? ToDo : NotNow);
  });
}

}  // namespace sandbox
