#include "base/date_time.h"
#include "records/events.h"
#include "records/screens.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/fight/at_ease.h"

namespace sandbox {

// Rewards at certain hours of the day, and rewards for the time that a player is online.

static constexpr int atHours = 2, forPlaying = 50;
static constexpr int withWindow = 20050;  // the activity whose rewards open a window by themselves

struct NextLook {
  using EndsWithServer = void;
  int64_t at = 0, visit = 0, cutOffAt = 0;
};  // checked again after each login

static void OfferWindow(Player& p) {  // if a reward waits
  const auto isWaiting = [](const ActivityPart& part) { return part.GetStatus() == ActivityPart::Reached; };
  if (std::ranges::any_of(PartsOfActivity(p, withWindow), isWaiting)) p.Send(ShowScreen{"OnlineRewardPanel"});
}

// `clock` is like "12:30"; returns milliseconds since 1970.
static int64_t TimeToday(World& w, const std::string& clock) {
  const auto time = DateTime::Parse("1970-01-01 " + clock);
  if (!time) throw std::runtime_error("no time of the day: " + clock);
  return w.StartOfToday() + time->Milliseconds();
}

// LookAtHours and CountTime return when the part will change next by itself.
static int64_t LookAtHours(ActivityPart& part) {
  World& w = part.player.world;
  const int64_t begin = TimeToday(w, part.Text("c")), end = TimeToday(w, part.Text("c", 1)), now = w.Now();
  part.SetData(part.Text("c") + "," + part.Text("c", 1));
  if (part.GetStatus() != ActivityPart::Claimed)
    part.SetStatus(begin <= now && now < end ? ActivityPart::Reached : ActivityPart::NotReached);
  return now < begin ? begin : now < end ? end : INT64_MAX;
}
static int64_t CountTime(ActivityPart& part, int64_t now, bool plays) {
  Player& p = part.player;
  const int64_t since = ParseLong(part.Data());
  if (part.GetStatus() != ActivityPart::NotReached) return INT64_MAX;
  if (since > 0) part.Step(int(std::min<int64_t>(part.Steps() + std::max<int64_t>(0, now - since), part.Target())));
  part.SetData(std::to_string(plays ? now : 0));
  if (part.GetStatus() == ActivityPart::Reached && part.Activity() == withWindow) WhenAtEase(p, OfferWindow);
  return plays ? now + part.Target() - part.Steps() : INT64_MAX;
}
static void StopCounting(Player& p, int64_t at) {
  for (ActivityPart& part : PartsOf(p, forPlaying)) CountTime(part, at, false);
}

static void Look(Player& p) {
  if (const int64_t at = std::exchange(p.State<NextLook>().cutOffAt, 0); at > 0) StopCounting(p, at);
  int64_t next = INT64_MAX;
  for (ActivityPart& part : PartsOf(p, atHours)) next = std::min(next, LookAtHours(part));
  for (ActivityPart& part : PartsOf(p, forPlaying))
    next = std::min(next, CountTime(part, p.world.Now(), bool(p.client)));
  int64_t& planned = p.State<NextLook>().at;
  if (next == INT64_MAX || !p.client || (planned > p.world.Now() && planned <= next)) return;
  planned = next;
  p.world.After(double(next - p.world.Now()) / 1000, {&p, [&p] { Look(p); }});
}

ANSWERS {
  // Rewards that were missed are lost.
  AddActivities({.type = atHours, .rewards = "b", .begin = [](ActivityPart& part) {
    Look(part.player);
  }, .earned = NothingWaits});
  // Clients calculate the end from the time and progress of the latest count.
  AddActivities({.type = forPlaying, .target = "b", .rewards = "n", .begin = [](ActivityPart& part) {
    part.SetTarget(part.Number("b") * 1000);
    Look(part.player);
  }, .claim = [](ActivityPart& part, const Picked&) {
    if (part.GetStatus() != ActivityPart::Reached) return;
    part.Claim("n");
    if (part.Activity() == withWindow && !part.player.collected) OfferWindow(part.player);
  }});
  When(SceneEntered, [](Player& p) {
    // the window opens once after each login, even if the player closed it the last time
    if (std::exchange(p.State<NextLook>().visit, p.visit) != p.visit) WhenAtEase(p, OfferWindow);
    Look(p);
  });
  When(WasCutOff, [](Player& p, int64_t at) { p.State<NextLook>().cutOffAt = at; });
  When(WentAway, [](Player& p) { StopCounting(p, p.world.Now()); });
  When(NewDay, [](Player& p) {
    auto isDaily = [](const ActivityPart& part) { return part.Number("t") == 1; };
    EndDay(p, atHours);
    EndDay(p, forPlaying, isDaily);
    for (ActivityPart& part : PartsOf(p, forPlaying))
      if (isDaily(part)) part.SetData("0");
    Look(p);
  });
}

}  // namespace sandbox
