#include "sandbox/world/world.h"

#include <algorithm>
#include <atomic>
#include <chrono>

#include "base/log.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/given_time.h"
#include "sandbox/world/moments.h"

namespace sandbox {

static std::atomic<int64_t> given = 0;
void SetRealNow(int64_t milliseconds) { given = milliseconds; }

int64_t RealNow() {
  using namespace std::chrono;
  if (given > 0) return given;
  static const auto start = system_clock::now().time_since_epoch() - steady_clock::now().time_since_epoch();
  return duration_cast<milliseconds>(start + steady_clock::now().time_since_epoch()).count();
}

int64_t World::Now() const { return RealNow() + shift_; }
int64_t World::StartOfToday() const {
  const int64_t now = Now();
  return now - Local(now) % LengthOfDay;
}

void World::MoveClock(int64_t milliseconds) {
  shift_ += milliseconds;
  skipped_ += std::max<int64_t>(milliseconds, 0);
}

void World::After(double seconds, Callback<void()> step) {
  steps_.emplace(RealNow() + skipped_ + int64_t(seconds * 1000), std::move(step));
}

void World::BeginDay(Player& role) {
  const int64_t passed = day - std::exchange(role.day, day);
  if (passed < 0) ClockSetBack(role);
  if (passed <= 0) return;
  DaysPassed(role, int(passed));
  NewDay(role);
}
// A few at a time, so that others are answered in between. Whoever comes before it is his turn doesn't wait for it.
void World::BeginDays() {
  constexpr size_t each = 8;
  std::vector<Ref<Player>> next;
  for (auto& [name, role] : accounts.AllRoles()) if (role->day != day && next.size() < each) next.push_back(role);
  for (auto& role : next) BeginDay(*role);
  if (!next.empty()) After(0, {this, [this] { BeginDays(); }});
}

void World::ChangeDay(int64_t before) {
  if (day < before) opened = std::min(opened, Now());
  else dayBegan = RealNow();
  WatchOver(*this, "midnight", [&] {
    if (day > before) Midnight(*this);
    for (auto& role : accounts.Playing()) BeginDay(*role);
    BeginDays();
  });
}

void World::RunSteps() {
  if (const int64_t before = std::exchange(day, Day()); before != day) ChangeDay(before);
  // Steps that these add wait for the next round.
  std::vector<Callback<void()>> due;
  for (const int64_t now = RealNow() + skipped_; !steps_.empty() && steps_.begin()->first <= now;
      steps_.erase(steps_.begin()))
    due.push_back(std::move(steps_.begin()->second));
  if (!due.empty())
    WatchOver(*this, "a timed step", [&] {
      for (auto& step : due) Guarded([&] { step(); });
    });
}

int64_t World::UntilNextStep() const {
  const int64_t untilMidnight = LengthOfDay - Local(Now()) % LengthOfDay;
  return steps_.empty() ? untilMidnight
                        : std::clamp<int64_t>(steps_.begin()->first - RealNow() - skipped_, 0, untilMidnight);
}

const SceneRow& World::Row(int scene) const {
  auto found = tables.scenes.find(scene);
  if (found == tables.scenes.end())
    throw std::runtime_error("content/sandbox/scenes.tsv has no " + std::to_string(scene));
  return found->second;
}

int World::FirstScene(bool isCross) const {
  for (auto& [id, row] : tables.scenes) if (row.kind == SceneRow::World && row.isCross == isCross) return id;
  throw std::runtime_error("content/sandbox/scenes.tsv has no scene to begin in");
}

Ref<Scene> World::SceneFor(int scene) {
  const SceneRow& row = Row(scene);
  if (row.kind != SceneRow::Instance) for (auto& there : scenes_) if (there->row.id == scene) return there;
  Ref<Scene> made = New<Scene>(*this, row);
  scenes_.push_back(made);
  Populate(*made);
  SceneMade(*made);
  return made;
}
void World::EndInstance(const Ref<Scene>& scene) {
  if (std::erase(scenes_, scene) == 0) return;
  SceneEnded(*scene);
  for (auto& player : scene->Players()) if (player->IsAway()) scene->Remove(player);  // he wakes outside
}

}  // namespace sandbox
