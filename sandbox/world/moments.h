#pragma once  // To act at an event, such as a new role, a level or midnight: When(LevelReached, ...)
#include <cstdint>
#include <string>
#include <vector>

#include "base/log.h"

enum class CapitalType : int;
struct Things;

// Event hooks: what happens to players and the world, for features that react to it.
//
//   ANSWERS {
//     When(LevelReached, [](Player& p, int level) { if (level == 20) p.Record("mount_rec").Add({20401001, 1}); });
//   }
//
// If one feature throws an exception, it is logged, and the others are still called.
namespace sandbox {
class Item;
class Player;
class Scene;
class SceneObject;
class World;
enum class MovementMode;

template <class... Args>
class Moment {
 public:
  using Step = void (*)(Args...);
  void Add(Step step) { steps_.push_back(step); }
  void operator()(Args... args) const {
    for (Step step : steps_) Guarded([&] { step(args...); });
  }

 private:
  std::vector<Step> steps_;
};

// A role was just made, with everything from content/sandbox/roles.tsv. It isn't in the world yet.
inline constinit Moment<Player&> NewRole;
// Called once for each level, also when a player reaches several at once.
inline constinit Moment<Player&, int> LevelReached;
// An item that was won, bought or given lies in a new place of one of the player's containers. Clients know already.
inline constinit Moment<Player&, Item&> ThingMade;
// Items from a bag were used and are gone: their config ID and the amount.
inline constinit Moment<Player&, int, int> ThingUsed;
// An item came into the bag: its config ID. Clients know already.
inline constinit Moment<Player&, int> ThingCame;
// There is no room for these items, not even next to the bag. They will come by letter.
inline constinit Moment<Player&, const Things&> NoRoomFor;
inline constinit Moment<Player&> PowerChanged;  // the player's "FightPower"
// Money was spent and is gone: the currency and the amount.
inline constinit Moment<Player&, CapitalType, int64_t> MoneySpent;
// An order was paid with real money and credited: the product of "buy_gold_cfg" and its price.
inline constinit Moment<Player&, int, double> OrderPaid;
// A quest was handed in: its ID.
inline constinit Moment<Player&, int> TaskFinished;
// The player is moved, carried off, pushed, falls, attacks or takes that pose. Features that hold the player, such as a
// seat, let go here, so code that moves players needn't know them. A push is MovementMode::Mount, because the player
// stays on the mount.
inline constinit Moment<Player&, MovementMode> LetGo;
// The victim, the attacker, and the health that was lost.
inline constinit Moment<SceneObject&, SceneObject&, int64_t> Hurt;
// The victim and the killer, which may be none. Call SceneObject::Die to cause it.
inline constinit Moment<SceneObject&, SceneObject*> Killed;
// A player begins to use a person with the Script "FlowNpc", or to gather from one with "GatherNpc".
inline constinit Moment<Player&, SceneObject&> CameUpTo;
// A monster or person has come into a scene for the first time.
inline constinit Moment<SceneObject&> Appeared;
// The client has loaded the scene and shows it.
inline constinit Moment<Player&> SceneEntered;
// The player leaves a scene for good and is still in it: to enter another one, after a long absence, or because the
// scene ends. A lost connection alone doesn't count.
inline constinit Moment<Player&, Scene&> SceneLeft;
// A scene was made, with the monsters and persons of its place. No player is in it yet.
inline constinit Moment<Scene&> SceneMade;
// Time in the scene had stopped while its players were away, for so many milliseconds. Move any moment that you keep
// for it by that much. Steps of Scene::After are moved already.
inline constinit Moment<Scene&, int64_t> SceneWokeUp;
inline constinit Moment<Scene&> SceneEnded;  // an instance ends because nobody is in it any more
// An event is over for the player: its rule, and whether the player has won. The prizes are given already. Players who
// leave early get this only after a duel.
inline constinit Moment<Player&, int, bool> EventEnded;
inline constinit Moment<Player&, int64_t> ExperienceGained;  // with all bonuses
inline constinit Moment<Player&, int, int> ThingPickedUp;  // from the ground: config ID and amount
// The player, and the former name. Messages and lists know players by name, so features that keep names write the new
// one here.
inline constinit Moment<Player&, const std::string&> Renamed;
// A role is deleted for good. It can still be found during this call. Afterwards nothing may refer to it.
inline constinit Moment<Player&> Deleted;
// Nobody plays the role any more. Perhaps only the connection was lost.
inline constinit Moment<Player&> WentAway;
// The same at the next start, if the server was killed before it could call WentAway: when the role was saved last.
inline constinit Moment<Player&, int64_t> WasCutOff;
// The machine has slept since that moment, while the player was online.
inline constinit Moment<Player&, int64_t> Slept;
// The file of the role was damaged, and an older copy was loaded. Nobody plays yet.
inline constinit Moment<Player&> SetBack;
// The file of a role was damaged, and there is no copy: its account, if that can still be read.
inline constinit Moment<World&, const std::string&> RoleLost;
// The player hasn't come back within TimeToComeBack. Nobody has to wait any longer.
inline constinit Moment<Player&> StayedAway;
// Somebody plays the role again. The client has its screens and shows everything that it is sent.
inline constinit Moment<Player&> CameBack;
// Midnight by the server's clock. Called once, however far the clock was moved, and also at the start if the server
// missed a midnight.
inline constinit Moment<World&> Midnight;
inline constinit Moment<Player&> NewDay;  // called at midnight for each role, online or not
// Called just before NewDay, with the number of days since the last one: more than 1 if the server was off. Use it to
// give what is due for each day.
inline constinit Moment<Player&, int> DaysPassed;
// The clock went back, perhaps while the server was off. Called for each role, online or not. Dates that the role keeps
// may now lie in the future, see NotLater.
inline constinit Moment<Player&> ClockSetBack;
// A player's own server is about to end. Set the flag if something must go on while players are away.
inline constinit Moment<World&, bool&> StillUnderWay;

template <class... Args>
void When(Moment<Args...>& moment, std::type_identity_t<void (*)(Args...)> step) {
  moment.Add(step);
}

}  // namespace sandbox
