/*
 * Runs the server's clock, its timed steps, the change of days and the list of scenes. RunSteps
 * ties these together in a fixed order: it leaves out sleep, reads the clock, tells the roles if
 * it went back, begins a new day, and then runs what is due. Dates follow Now, which MoveClock
 * shifts and ReadClock corrects by whole days. Steps follow RealNow plus skipped_, so a corrected
 * date doesn't delay them.
 */
#include "sandbox/world/world.h"

#include <sys/timex.h>

#include <algorithm>
#include <atomic>
#include <cmath>

#include "base/log.h"
#include "base/text.h"
#include "base/watched_step.h"
#include "net/server_talk.h"
#include "platform/device/wall_clock.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/given_time.h"
#include "sandbox/world/moments.h"

namespace sandbox {

static std::atomic<int64_t> given = 0;
static std::atomic<bool> isGivenSure = false;
void SetRealNow(int64_t milliseconds) { given = milliseconds; }
void SetClockSure(bool isSure) { isGivenSure = isSure; }

static bool IsClockSure() {  // true if a time server has set it
  timex state{};
  // A given time comes with its own answer; otherwise the kernel is asked, and a failed call
  // counts as unsure.
  return given > 0 ? isGivenSure.load() : adjtimex(&state) >= 0 && !(state.status & STA_UNSYNC);
}

int64_t RealNow() { return given > 0 ? given.load() : WallClock::EvenMilliseconds(); }

int64_t World::Now() const { return RealNow() + shift_ + correction_; }
int64_t World::StartOfToday() const {
  const int64_t now = Now();
  // Takes off the local time of day, which leaves a moment in UTC: at 01:30 local time that is
  // 5,400,000 ms.
  return now - Local(now) % LengthOfDay;
}

void World::MoveClock(int64_t milliseconds) {
  const int64_t before = Now();
  shift_ += milliseconds;
  ReadClock(before);
  // Counts only what Now really gained, as ReadClock may have corrected it. If an unsure clock is
  // moved 100 days ahead, the world goes on by one day, the correction is -99 days, and one day is
  // skipped. A move back adds nothing.
  skipped_ += std::clamp<int64_t>(Now() - before, 0, std::max<int64_t>(milliseconds, 0));
}
void World::ReadClock(int64_t before) {
  if (const int64_t told = DayOfClock(); std::exchange(told_, told) != told)
    correction_ = (Believed(told) - told) * LengthOfDay;
  // Kept until RunSteps takes it, since MoveClock can set it between two rounds.
  wentBack_ |= Now() < before;
}

// Say `day` is 20600. An unsure clock that shows 20700 is more than 60 days ahead, so it is
// doubted, and the world goes on to 20601; when it shows 20701, that follows the doubted day and
// is believed. A clock at 20590 leaves the world on 20600. Below FirstDate a clock isn't believed
// but counted along: after 100, which is doubted, 101 leads from 20600 to 20601.
int64_t World::Believed(int64_t told) {
  constexpr int64_t longestAbsence = 60;
  auto follows = [=](int64_t known) { return told >= known && told <= known + longestAbsence; };
  const int64_t before = std::exchange(doubted, 0);
  if (follows(day) || (day < FirstDate && told >= FirstDate) || (told > day && IsClockSure())) return told;
  const bool isNext = before != 0 && told != before && follows(before);
  if (isNext && told >= FirstDate) return told;
  doubted = told;
  if (told == before) return day;
  return isNext ? day + told - before : day + int(told > day);
}

void World::After(double seconds, Callback<void()> step) {
  // In seconds. A longer wait is logged, but still planned.
  constexpr double longest = 100 * 86'400;
  if (seconds > longest)
    LogErrorOnce(Format("{0}: After({1}, ...) counts seconds, and that is in {2} days",
        {WatchedStep::Latest(), int64_t(seconds), int64_t(seconds / 86'400)}));
  steps_.emplace(RealNow() + skipped_ + std::llround(seconds * 1000), std::move(step));
}

void World::BeginDay(Player& role) {
  if (role.day == day) return;
  role.BeforeChange();  // saved before the change: if the server is killed now, the day begins again at the next start
  const int64_t before = std::exchange(role.day, day);
  // From day 20600 to 20603, 3 days have passed. If the clock went back, or had never been set on
  // the role's last day, the difference means nothing, and 1 is passed on.
  const bool isCounted = before < day && (before >= FirstDate || day < FirstDate);
  if (before > day) ClockSetBack(role);
  DaysPassed(role, isCounted ? int(day - before) : 1);
  NewDay(role);
}
// Begins the new day for a few roles at a time, so that requests are answered in between. A role that signs in earlier
// gets its day at once.
void World::BeginDays() {
  constexpr size_t each = 4;
  std::vector<Ref<Player>> next;
  for (auto& [name, role] : accounts.AllRoles())
    if (role->day != day && next.size() < each) next.push_back(role);
  bool goesOn = false;
  for (auto& role : next)
    Guarded([&] {
      BeginDay(*role);
      // Comes after BeginDay, so a round in which each call throws doesn't plan another one. The
      // chain also ends when no role is left on a different day.
      goesOn = true;
    });
  if (goesOn) After(0, {this, [this] { BeginDays(); }});
}

void World::ChangeDay(int64_t before) {
  // Once a clock that was never set shows a real date, the server counts as opened on that day.
  // Otherwise firstDay moves only if the day falls before it.
  firstDay = before < FirstDate && day >= FirstDate ? day : std::min(firstDay, day);
  dayBegan = RealNow();
  // Clients' clocks are a little behind. This tells them that everything after it belongs to the new day.
  for (auto& role : accounts.Playing()) role->Send(ServerTime{.now = Now(), .zone = zone});
  WatchOver(*this, "midnight", [&] {
    Midnight(*this);
    for (auto& role : accounts.Playing()) Guarded([&] { BeginDay(*role); });
    BeginDays();
  });
}

void World::Every(double seconds, void (*step)(World&)) {
  if (repeated_.insert(step).second) Repeat(seconds, step);
}
void World::Repeat(double seconds, void (*step)(World&)) {
  Guarded(*this, [&] { step(*this); });
  // Planned when the step has returned, so runs don't pile up: a step that takes 2 s and repeats
  // every 20 s comes after 22 s at the earliest.
  After(seconds, {this, [=, this] { Repeat(seconds, step); }});
}

// While the machine sleeps, nobody can play. So that time doesn't count in trials and for potions.
void World::LeaveOutSleep() {
  constexpr int64_t longest = 20'000;  // instances have steps all the time, so a longer pause was sleep
  const int64_t now = RealNow(), pause = now - std::exchange(ranAt_, now);
  if (pause <= longest) return;
  slept_ += pause;
  for (auto& scene : std::vector(scenes_)) scene->LeaveOut(pause);
  for (auto& role : accounts.Playing()) Guarded([&] { Slept(*role, Now() - pause); });
}
void World::AfterAwake(double seconds, Callback<void()> step) {
  After(seconds, {this, [this, step = std::move(step), before = slept_] {
    // Example: a wait of 60 s, with the machine asleep from second 20 to 620. The step is then 560
    // s late and 600 s were slept, so it waits for the 40 s that are left.
    const int64_t left = slept_ - before - Late();
    if (left > 0) AfterAwake(double(left) / 1000, step);
    else step();
  }});
}

void World::RunSteps() {
  LeaveOutSleep();
  // savedAt takes part only in the first round, where a clock behind the last save counts as gone
  // back.
  ReadClock(std::max(Now(), std::exchange(savedAt, 0)));
  if (std::exchange(wentBack_, false))
    for (auto& [name, role] : accounts.AllRoles()) Guarded([&] { ClockSetBack(*role); });
  // `day` is already the new one when the hooks of ChangeDay run.
  if (const int64_t before = std::exchange(day, Local(Now()) / LengthOfDay); before != day) ChangeDay(before);
  // Steps that are added by these steps wait for the next round.
  std::vector<std::pair<int64_t, Callback<void()>>> due;
  for (const int64_t now = Passed(); !steps_.empty() && steps_.begin()->first <= now; steps_.erase(steps_.begin()))
    due.emplace_back(steps_.begin()->first, std::move(steps_.begin()->second));
  if (due.empty()) return;
  WatchOver(*this, "a timed step", [&] {
    for (auto& [at, step] : due) {
      stepAt_ = at;
      Guarded([&] { step(); });
    }
  });
  // Otherwise Passed would stand still at the time of the last step.
  stepAt_ = 0;
}

int64_t World::UntilNextStep() const {
  // Midnight limits the wait, so that the day changes in time without any step: at 23:59:50 a step
  // in 60 s gives 10,000. An overdue step gives 0.
  const int64_t untilMidnight = LengthOfDay - Local(Now()) % LengthOfDay;
  return steps_.empty() ? untilMidnight
                        : std::clamp<int64_t>(steps_.begin()->first - RealNow() - skipped_, 0, untilMidnight);
}

bool World::IsAwaitingSomebody() {
  bool is = std::ranges::any_of(scenes_, &Scene::Rests) || std::ranges::any_of(accounts.AllRoles(), [](auto& entry) {
    return entry.second->CountsAsOnline() || entry.second->KeepsPlace();
  });
  StillUnderWay(*this, is);
  return is;
}

const SceneRow& World::Row(int scene) const {
  auto found = tables.scenes.find(scene);
  if (found == tables.scenes.end())
    throw std::runtime_error("content/sandbox/scenes.tsv has no " + std::to_string(scene));
  return found->second;
}

int World::FirstScene(bool isCross) const {
  for (auto& [id, row] : tables.scenes)
    if (row.kind == SceneRow::World && row.isCross == isCross) return id;
  throw std::runtime_error("content/sandbox/scenes.tsv has no scene to begin in");
}

Ref<Scene> World::SceneFor(int scene, int line) {
  const SceneRow& row = Row(scene);
  const int number = line ? line : scene;
  if (row.kind != SceneRow::Instance)
    for (auto& there : scenes_)
      if (there->Get(prop::SceneID) == number) return there;
  Ref<Scene> made = New<Scene>(*this, row);
  made->Set(prop::SceneID, number);
  // Listed before Populate and SceneMade, so that both find it among the scenes.
  scenes_.push_back(made);
  Populate(*made);
  SceneMade(*made);
  return made;
}
void World::EndInstance(const Ref<Scene>& scene) {
  // A second call for the same scene finds nothing to erase, so SceneEnded is called once.
  if (std::erase(scenes_, scene) == 0) return;
  SceneEnded(*scene);
  for (auto& player : scene->Players())
    if (player->IsAway()) player->LeaveScene();  // the next login leads outside
}

}  // namespace sandbox
