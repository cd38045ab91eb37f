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

constexpr int64_t FirstGuid = 5'000'000'000;  // roles are numbered apart from what stands in scenes

constexpr int64_t LengthOfDay = 86'400'000;  // milliseconds
// Noon of 6 May 2026, a Wednesday: where time begins for games that share a clock. One that says less was never set.
constexpr int64_t FirstMoment = 1'778'068'800'000, FirstDate = FirstMoment / LengthOfDay;
int64_t RealNow();  // milliseconds since 1970, only ever forwards, also while the machine sleeps
// since 30 December 1899, as records have dates
inline double DaysOf(int64_t milliseconds) { return double(milliseconds) / LengthOfDay + 25569; }

// Everything the game server knows and keeps while it runs. Belongs to the server's thread.
class World : public Object, public HasState {
 public:
  explicit World(const std::string& content, int zone = 0) : tables(content), zone(zone) {}

  const Tables tables;
  const ServerMessages write{tables.names};
  Accounts accounts{*this};

  int64_t NewId() { return ++lastId_; }
  int64_t lastGuid = FirstGuid;  // of a role
  int crossPort = 0;
  int64_t visits = 0;  // of all players together
  std::vector<std::string> unfair;     // see Deal
  bool isMute = false;               // clients hear nothing until the next one comes
  bool isWatched = false;            // what changes is noted,
  std::vector<Ref<Player>> changed;  // and these have something in their ledgers
  std::function<void(Player&)> saveFirst;  // see Player::awaitsSave
  std::vector<Client*> clients;  // all connections, also of those who choose a role yet

  // Mistakes and moods that a player or a test can ask for.
  int capacity = 200;       // roles in the world at once
  int refuse = 0;           // this error answers every login
  int losses = 0;           // connections that will end while a scene is entered
  int delay = 0;            // milliseconds until anything is sent

  // ---- the clock, in milliseconds

  int64_t Now() const;  // since 1970, as clients are told
  void MoveClock(int64_t milliseconds);
  int zone;  // seconds that the server's local time is ahead of UTC
  int64_t Local(int64_t moment) const { return moment + zone * 1000; }
  DateTime LocalTime() const { return DateTime(Local(Now())); }  // what clocks show there
  double LocalDate() const { return DaysOf(Local(Now())); }      // the same, as records have dates
  int Today() const { return int(LocalDate()); }
  int64_t StartOfToday() const;
  // Days since 1970.
  int64_t day = Local(RealNow()) / LengthOfDay;  // the one that Midnight has begun last
  int64_t firstDay = day;
  int DaysOpen() const { return int(std::max<int64_t>(1, 1 + Local(Now()) / LengthOfDay - firstDay)); }
  // The clock of the machine may be wrong for one visit. A day that is earlier than the last one, or more than two
  // months later, is believed once the next day has begun after it. Until then the world goes on from its last day, or
  // the one after that, and this is what the clock says; 0: it is believed.
  int64_t doubted = 0;
  int64_t dayBegan = 0;  // by RealNow
  void BeginDay(Player& role);  // his, unless it has begun
  // What has happened later was on its way to the clients when they said what is answered now.
  int64_t KnownUntil() const { return RealNow() - delay; }

  // Later steps come closer when the clock is moved forwards, so a test has its hour in a moment.
  void After(double seconds, Callback<void()> step);
  // Now, and then every so many seconds as long as the server runs, also after an exception. Whoever asks for the same
  // again changes nothing: world.Every(20, WatchTheClock)
  void Every(double seconds, void (*step)(World&));
  void RunSteps();
  int64_t UntilNextStep() const;
  // Milliseconds, only ever forwards; for a step the moment for which it was meant.
  int64_t Passed() const { return stepAt_ ? stepAt_ : RealNow() + skipped_; }

  // Or of something that goes on without its player: who comes back soon must find it.
  bool IsAwaitingSomebody();

  // ---- scenes

  const SceneRow& Row(int scene) const;  // throws when there is none
  int FirstScene(bool isCross) const;
  Ref<Scene> SceneFor(int scene, int line = 0);  // the one for all, or another line of it; or a new instance
  void EndInstance(const Ref<Scene>& scene);
  const std::vector<Ref<Scene>>& Scenes() const { return scenes_; }

 private:
  void Repeat(double seconds, void (*step)(World&));
  void BeginDays();  // of those who are away
  int64_t DayOfClock() const { return Local(RealNow() + shift_) / LengthOfDay; }
  int64_t Believed(int64_t told);
  void ReadClock(int64_t before);  // what Now was
  void ChangeDay(int64_t before);
  int64_t lastId_ = 0;
  int64_t shift_ = 0;  // of the machine's clock, by MoveClock
  int64_t correction_ = 0;  // what it is wrong by, in whole days
  int64_t skipped_ = 0;  // so much was moved forwards
  int64_t told_ = 0;  // the day that it said last
  bool wentBack_ = false;
  std::multimap<int64_t, Callback<void()>> steps_;
  int64_t stepAt_ = 0;  // that runs now
  std::set<void (*)(World&)> repeated_;  // see Every
  std::vector<Ref<Scene>> scenes_;
};

}  // namespace sandbox
