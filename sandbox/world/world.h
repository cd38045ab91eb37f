#pragma once
#include <algorithm>
#include <map>
#include <set>

#include "base/callback.h"
#include "base/date_time.h"
#include "sandbox/world/accounts.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/tables.h"

namespace sandbox {

constexpr int64_t FirstGuid = 5'000'000'000;  // higher than the IDs of objects in scenes

constexpr int64_t LengthOfDay = 86'400'000;  // milliseconds
constexpr int64_t LengthOfHour = 3'600'000;
// Noon of 6 May 2026, a Wednesday. Games that share a clock begin at this time. An earlier time means that the clock
// was never set.
constexpr int64_t FirstMoment = 1'778'068'800'000, FirstDate = FirstMoment / LengthOfDay;
int64_t RealNow();  // milliseconds since 1970; never goes back, and goes on while the machine sleeps
// Days since 30 December 1899, as records store dates.
inline double DaysOf(int64_t milliseconds) { return double(milliseconds) / LengthOfDay + 25569; }

// Everything that the game server knows while it runs. Use it only on the server's thread.
class World : public Object, public HasState {
 public:
  explicit World(const std::string& content, int zone = 0) : tables(content), zone(zone) {}

  const Tables tables;
  const ServerMessages write{tables.names};
  Accounts accounts{*this};

  int64_t NewId() { return ++lastId_; }
  int64_t lastGuid = FirstGuid;  // of a role
  int crossPort = 0;
  int64_t visits = 0;  // logins of all players together
  std::vector<std::string> unfair;     // complaints of Deal
  bool isMute = false;               // clients get no messages until the next client connects
  bool notesRequests = false;        // for the log of the traffic and for server commands that repeat requests
  bool isWatched = false;            // ledgers note changes
  std::vector<Ref<Player>> changed;  // players with something in their ledgers
  std::function<void(Player&)> saveFirst;  // saves a role at once, see Player::awaitsSave
  // Saves everything, and waits until it is written. Returns false if that fails.
  std::function<bool()> saveNow = [] { return true; };
  std::vector<Client*> clients;  // all connections, also of players who still choose a role

  // Faults and limits that players and tests can set.
  int capacity = 200;       // roles online at once
  int refuse = 0;           // the error for every login; -1: no answer at all
  int losses = 0;           // number of connections that will be lost while a scene is entered
  int delay = 0;            // milliseconds before anything is sent

  // ---- the clock, in milliseconds

  int64_t Now() const;  // since 1970, as clients are told
  void MoveClock(int64_t milliseconds);
  int zone;  // seconds by which the server's local time is ahead of UTC
  int64_t Local(int64_t moment) const { return moment + zone * 1000; }
  DateTime LocalTime() const { return DateTime(Local(Now())); }  // what clocks show there
  double LocalDate() const { return DaysOf(Local(Now())); }      // the same, as records store dates
  int Today() const { return int(LocalDate()); }  // days since 30 December 1899
  int64_t StartOfToday() const;
  // Days since 1970.
  int64_t day = Local(RealNow()) / LengthOfDay;  // the latest day for which Midnight was called
  int64_t firstDay = day;
  int DaysOpen() const { return int(std::max<int64_t>(1, 1 + Local(Now()) / LengthOfDay - firstDay)); }
  // The machine's clock may be wrong for a while. If its day is earlier than the latest one, or more than 60 days
  // later, the server first doubts it, and believes it once the day after has begun. Until then the world stays on its
  // latest day, or goes on by one. A later day is believed at once if a time server has set the clock. `doubted` is the
  // day that the clock shows; 0 if it is believed.
  int64_t doubted = 0;
  int64_t savedAt = 0;  // the hour in which the last server saved the world; 0 once the clock has been compared to it
  int64_t dayBegan = 0;  // by RealNow
  void BeginDay(Player& role);  // for this role, unless its day has begun
  // Whatever happened later hadn't reached the clients when they sent the current requests.
  int64_t KnownUntil() const { return RealNow() - delay; }

  // If the clock is moved forwards, steps come earlier by that much, so a test needn't wait for an hour.
  void After(double seconds, Callback<void()> step);
  void AfterAwake(double seconds, Callback<void()> step);  // the same without the time for which the machine sleeps
  // Runs `step` now and then every `seconds`, as long as the server runs, also after an exception. A second call with
  // the same step does nothing: world.Every(20, WatchTheClock)
  void Every(double seconds, void (*step)(World&));
  void LeaveOutSleep();  // call it before anything that players do after the machine has slept
  void RunSteps();
  int64_t UntilNextStep() const;
  // Milliseconds; never goes back. During a step it is the time for which the step was planned.
  int64_t Passed() const { return stepAt_ ? stepAt_ : RealNow() + skipped_; }
  int64_t Late() const { return RealNow() + skipped_ - Passed(); }  // by how much the current step is late

  // True while a player may soon come back, or something goes on without its player. Then the server must not end.
  bool IsAwaitingSomebody();

  // ---- scenes

  const SceneRow& Row(int scene) const;  // throws if there is none
  int FirstScene(bool isCross) const;
  // The scene for all players, or another copy of it with the number `line`; for an instance always a new one.
  Ref<Scene> SceneFor(int scene, int line = 0);
  void EndInstance(const Ref<Scene>& scene);
  const std::vector<Ref<Scene>>& Scenes() const { return scenes_; }

 private:
  void Repeat(double seconds, void (*step)(World&));
  void BeginDays();  // for players who are offline
  int64_t DayOfClock() const { return Local(RealNow() + shift_) / LengthOfDay; }
  int64_t Believed(int64_t told);
  void ReadClock(int64_t before);  // `before` is what Now returned before
  void ChangeDay(int64_t before);
  int64_t lastId_ = 0;
  int64_t shift_ = 0;  // added to the machine's clock by MoveClock
  int64_t correction_ = 0;  // by how much the machine's clock is wrong, in whole days
  int64_t skipped_ = 0;  // sum of all moves forwards
  int64_t ranAt_ = RealNow();  // when RunSteps was called last
  int64_t slept_ = 0;  // milliseconds in all
  int64_t told_ = 0;  // the day that the machine's clock showed last
  bool wentBack_ = false;
  std::multimap<int64_t, Callback<void()>> steps_;
  int64_t stepAt_ = 0;  // the time of the step that runs now
  std::set<void (*)(World&)> repeated_;  // see Every
  std::vector<Ref<Scene>> scenes_;
};

}  // namespace sandbox
