#pragma once  // To lead players into an event and home with their prizes: Event(EventDefine::BossHome, {...})
// To add a fighter that the server controls: Bring
// To sell something that helps in a fight: SellForFight
#include <optional>

#include "records/events.h"
#include "sandbox/answers/answers.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"

// An event is a rule, such as those of content/documents/rule/others.bundle/trials.xml. The rule says who may enter,
// what it costs, who waits there, what ends the event and what players win. See content/documents/README.md. Clients
// send JoinEvent. Events for single players and teams need no further code.
//
// If a kind of event or a single event is special, its feature declares that:
//
//   ANSWERS {
//     Event(EventDefine::BossHome, {.way = Way::Ground});
//     Event(EventDefine::RuneTower, {.ended = [](Scene&, Player& p, const RuleCfg& floor, bool won) {
//       if (won) p.Set(prop::RuneSchedule, floor.ID);
//     }});
//     Event(EventDefine::GangsLeague, {.way = Way::Shared, .sides = Sides::Two, .whose = MatchOf});
//   }
//
// Other features can follow events with When(EventEnded, ...).
//
// scene.Players() has all participants, even those who have lost their connection. Heal, move, pay and lead them on as
// if they were there. Check IsShown() only for things that need the client, such as being attacked by a monster.
// IsLed() is true for players that the server controls.
namespace sandbox {

enum class Way {
  Own,  // an instance for a player, or for a team once all members have agreed
  Ground,  // the hunting ground of the rule, the same for all; nothing begins or ends there
  Shared,  // one instance for all, until the event is over
  Waiting,  // all players wait together for "PrepareTime" seconds; wanderers fill up to "PlayersMinNum"
  Duel,  // a new instance for two players: the next one who asks, or soon a wanderer
};
enum class Sides {
  One,  // all players together, against the monsters of the rule
  Two,  // camps 4 and 5, which players join by turns; they arrive at "red" and "blue"
  Nobody,  // everybody alone
};

// What a wanderer does. Wanderers are players that the server controls. They fight for their own side.
struct Aim {
  Ref<SceneObject> foe;  // the opponent; none: walk to `place`
  Vec3 place{0};
};
struct Wanderer {
  std::string name;
  int roleKey = 1, level = 1;
  PropertyList more;  // such as {{"FightPower", 5000}}
  std::vector<std::pair<int, int>> worn;  // gear: place and config ID
  Aim (*aims)(Player&) = nullptr;  // called again and again; none: the nearest enemy, or else the players of their side
};
Wanderer WandererLike(const Player& p, int number);  // with the player's strength
// `camp` 0: on the side of the players there.
Ref<Player> Bring(Scene& scene, const Wanderer& who, Vec3 at, int camp = 0);

struct EventKind {
  Way way = Way::Own;
  Sides sides = Sides::One;
  bool countsEntries = true;  // false: mayCome checks how often players may enter
  // EventCounts has all victories ever, and not the entries of today.
  bool countsVictories = false;
  bool countsLater = false;  // the entry is used by UseEntry, and not on entering
  bool isForGuilds = false;  // players without a guild aren't told that it is held now

  // All functions may be left out.
  bool (*mayCome)(Player&, const RuleCfg&) = nullptr;  // conditions besides the rule's; tells the player why not
  Amounts (*price)(Player&, const RuleCfg&) = nullptr;  // replaces the price in the rule
  void (*entered)(Player&, const RuleCfg&) = nullptr;  // the player has paid and is about to enter
  // Shared, Waiting: players with the same number meet, such as the members of a guild.
  int64_t (*whose)(Player&) = nullptr;
  // Duel: returns an opponent who is ready at once, or none after telling the player why. `place` is that of the
  // challenged player, or 0.
  std::optional<Wanderer> (*rival)(Player&, int place) = nullptr;
  // Duel: a player has died. Returns false if another round follows.
  bool (*fallen)(Scene&, Player& who) = nullptr;
  // The scene is made, with the monsters of the rule. No player is there yet.
  void (*began)(Scene&, const RuleCfg&) = nullptr;
  // The player's client shows the scene. Called again after a lost connection.
  void (*came)(Player&, const RuleCfg&) = nullptr;

  // Called at the end for each participant. Use `scene`, because p.scene may be another one or none. Players who leave
  // early have lost, and get prizes only for a duel.
  Amounts (*prizes)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;  // replaces the prizes in the rule
  void (*ended)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;
  // Called just before the client shows the result, to send more for it. Called again when the player returns.
  void (*told)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;
  int (*side)(Player&) = nullptr;  // Sides::Two: the player's camp, 4 or 5, if it isn't chosen by turns
  // Returns the rewards for completing the event without a fight, instead of the usual prizes.
  Amounts (*swept)(Player&, const RuleCfg&, int goldBosses) = nullptr;
};
void Event(EventDefine kind, EventKind special);
void Event(int event, EventKind special);  // overrides its kind

// ---- for features with their own ways in or out of events

// Enters an event as if the client had asked. Tells the player why not. `place` is that of the challenged player.
bool EnterEvent(Player& p, int event, bool asTeam = false, int place = 0);
bool MayEnterEvent(Player& p, int event);  // tells the player why not
// Call it for requests that lead the player to another place, such as a tap on the map. If `way` leads out of an event
// that has cost an entry, and where nobody else is, the player can enter it again and go on for nothing. EnterEvent does
// so itself.
void GoElsewhere(Player& p, const std::function<void()>& way);
// True if the player is in no event and can be led into one. Stays true for a while after a lost connection.
bool IsFree(const Player& p);
// Begins a duel between two players that a feature has matched.
bool BeginDuel(const std::vector<Ref<Player>>& players, int event, const std::optional<Wanderer>& rival = {});
// Sends the player home from a place that belongs to a group that the player has left, such as a guild.
void LeaveUnlessHis(Player& p);
bool PlaysForGuild(Player& p);  // true in an event that is held for the player's guild alone
void EndEvent(Scene& scene, bool won);  // shows results, gives prizes, and sends everybody home after a moment
void EndEvent(Scene& scene, const std::function<bool(Player&)>& hasWon);
void EndEventFor(Player& p, bool won);  // for one player, with the prizes; the player stays there
Ref<RuleCfg> EventOf(Scene& scene);  // none if no event runs here
bool IsOver(Scene& scene);
// True if the event ends within `seconds`, too soon to sell help for the fight. Tells the player so.
bool EndsTooSoon(Player& p, int seconds = 15);
// Sells something that helps for at least `seconds`, such as "courage". Returns false if the player can't pay or the
// event ends too soon.
[[nodiscard]] bool SellForFight(Player& p, const Amounts& price, std::string_view what, int seconds = 15);
bool IsContest(const RuleCfg& event);  // true if players fight each other there
// Where the player's side arrives; outside events, where players wake after dying.
Place::Spot ArrivalOf(const Player& p);
int EventsLeft(Player& p, const RuleCfg& event);
void UseEntry(Player& p);  // counts an entry to the current event, once
// Adds entries for the rest of the day. Some events have a property for entries; for others, it adds to all events of
// the kind.
void AddEntries(Player& p, const RuleCfg& event, int count);
void AddEntries(Player& p, EventDefine kind, int count);
int Victories(Player& p, int event);  // ever
Amounts PrizesOf(Player& p, const RuleCfg& event);  // random ones are rolled again at each call

}  // namespace sandbox
