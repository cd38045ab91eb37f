#pragma once  // To do something at a new role, a level, midnight: When(LevelReached, ...)
#include <cstdint>
#include <string>
#include <vector>

#include "base/log.h"

enum class CapitalType : int;
struct Things;

// What happens to everybody, for features that want to do something about it:
//
//   ANSWERS {
//     When(LevelReached, [](Player& p, int level) { if (level == 20) p.Record("mount_rec").Add({20401001, 1}); });
//   }
//
// A mistake in one feature is logged, and the others hear of the moment all the same.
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

// Just made, with what content/sandbox/roles.tsv gives, and not in the world yet.
inline constinit Moment<Player&> NewRole;
// Each level by itself, when several are reached at once.
inline constinit Moment<Player&, int> LevelReached;
// In one of his containers, where there was none before: won, bought, given. Clients know of it already.
inline constinit Moment<Player&, Item&> ThingMade;
// Out of a bag: its config id, and how many. They are gone already.
inline constinit Moment<Player&, int, int> ThingUsed;
// Into the bag: its config id. Clients know already.
inline constinit Moment<Player&, int> ThingCame;
// Nowhere, not even beside the bag: the things come by letter.
inline constinit Moment<Player&, const Things&> NoRoomFor;
inline constinit Moment<Player&> PowerChanged;  // his "FightPower"
// For whatever it was: the currency, and how much. It is gone already.
inline constinit Moment<Player&, CapitalType, int64_t> MoneySpent;
// With real money, once it has been credited: the product of "buy_gold_cfg", and its price.
inline constinit Moment<Player&, int, double> OrderPaid;
// Handed in: its number.
inline constinit Moment<Player&, int> TaskFinished;
// He is put elsewhere, carried off, pushed, falls, strikes, or takes that pose: what holds him lets go of him first.
// Whoever moves players needn't know what that may be. A push leaves him on his mount: then it is Mount.
inline constinit Moment<Player&, MovementMode> LetGo;
// Who, by whom, and how much of his health that has cost him.
inline constinit Moment<SceneObject&, SceneObject&, int64_t> Hurt;
// Who, and by whom, which may be none: whatever fights calls SceneObject::Die.
inline constinit Moment<SceneObject&, SceneObject*> Killed;
// Somebody whose Script is "FlowNpc" or "GatherNpc": what he does for players, or what is gathered from him, begins.
inline constinit Moment<Player&, SceneObject&> CameUpTo;
// Somebody who is no player has come into a scene for the first time.
inline constinit Moment<SceneObject&> Appeared;
// The client has loaded it and shows it.
inline constinit Moment<Player&> SceneEntered;
// He goes from a scene for good, and is still there: to another one, or because he has stayed away, or it has ended.
// Who only loses his connection doesn't.
inline constinit Moment<Player&, Scene&> SceneLeft;
// With those who live in its place; nobody has come yet.
inline constinit Moment<Scene&> SceneMade;
// Its players are back after time has stood there, for so many milliseconds: what is to happen there at a set moment
// happens that much later. Steps of Scene::After do so by themselves.
inline constinit Moment<Scene&, int64_t> SceneWokeUp;
inline constinit Moment<Scene&> SceneEnded;  // an instance that nobody is in any more
// An event is over for him: its rule, and whether he has won. He has his prizes already. Who leaves before its end hears
// of it only after a duel.
inline constinit Moment<Player&, int, bool> EventEnded;
inline constinit Moment<Player&, int64_t> ExperienceGained;  // with all that adds to it
inline constinit Moment<Player&, int, int> ThingPickedUp;  // from the ground: its config id, and how many
// Who, and his name before. Messages and lists call players by their names: whatever keeps one writes the new one.
inline constinit Moment<Player&, const std::string&> Renamed;
// For good. Until all have heard of it he can still be found; then nothing may lead to him any more.
inline constinit Moment<Player&> Deleted;
// Nobody plays the role any more, though he may only have lost his connection.
inline constinit Moment<Player&> WentAway;
// The same at the next start, when the server ended so suddenly that nobody heard of it: and when he was saved last.
inline constinit Moment<Player&, int64_t> WasCutOff;
// His file was damaged, and he is as an older one has him. Nobody plays yet.
inline constinit Moment<Player&> SetBack;
// His file was damaged, and there is no other one: his account, where that can still be read.
inline constinit Moment<World&, const std::string&> RoleLost;
// He has not come back within TimeToComeBack: nobody has to wait for him any longer.
inline constinit Moment<Player&> StayedAway;
// Somebody plays the role again, and has looked around: his client shows everything that it is told.
inline constinit Moment<Player&> CameBack;
// Of the server's clock, once however far it was moved; also at the start, when the server has missed one.
inline constinit Moment<World&> Midnight;
inline constinit Moment<Player&> NewDay;  // at midnight, each role, whether somebody plays it or not
// Just before, and how many days have begun since the last one: more than 1 when no server was there. What is owed for
// each day is owed so often.
inline constinit Moment<Player&, int> DaysPassed;
// Whoever plays, or by a day or more each role: dates that it keeps may lie in the future now, see NotLater.
inline constinit Moment<Player&> ClockSetBack;
// A player's own server would end: who has something that goes on for players who are away says true.
inline constinit Moment<World&, bool&> StillUnderWay;

template <class... Args>
void When(Moment<Args...>& moment, std::type_identity_t<void (*)(Args...)> step) {
  moment.Add(step);
}

}  // namespace sandbox
