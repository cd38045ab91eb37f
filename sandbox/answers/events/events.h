#pragma once  // To lead players into an event, alone, as a team or against each other, and home with their prizes: Event(EventDefine::BossHome, {...}); to add fighters whom the server leads: Bring; to sell what helps in a fight: SellForFight
#include <optional>

#include "records/events.h"
#include "sandbox/answers/answers.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"

// To lead players into an event, through it, and home with their prizes. An event is a rule, as those of
// content/documents/rule/others.bundle/trials.xml: who may come, what it costs, who waits there, what ends it and what
// one gains. content/documents/README.md has its words. Clients say JoinEvent, and nothing more is
// needed for players who come alone or as a team.
//
// What is special about a kind of event, or about a single one, its feature says among its answers:
//
//   ANSWERS {
//     Event(EventDefine::BossHome, {.way = Way::Ground});
//     Event(EventDefine::RuneTower, {.ended = [](Scene&, Player& p, const RuleCfg& floor, bool won) {
//       if (won) p.Set(prop::RuneSchedule, floor.ID);
//     }});
//     Event(EventDefine::GangsLeague, {.way = Way::Shared, .sides = Sides::Two, .whose = MatchOf});
//   }
//
// Whoever only wants to know what was played says When(EventEnded, ...).
//
// Whatever happens concerns everybody who belongs to the event, whether his connection stands or not: scene.Players()
// has them all, and each can be mended, moved, paid and led on as if he were there. Only who has to see it to live it,
// such as somebody whom a beast could strike, is asked for IsShown(); whom the server leads, for IsLed().
namespace sandbox {

enum class Way {
  Own,  // a place for him alone, or for his team, once all have said yes
  Ground,  // the scene of the rule is one for all (kind "ground"); nothing begins or ends there
  Shared,  // one that lasts until it is over; whoever asks meanwhile comes there, too
  Waiting,  // all who ask wait together first, for "PrepareTime" seconds; wanderers fill up to "PlayersMinNum"
  Duel,  // a new one for him and his rival: whoever asks next, or soon a wanderer
};
enum class Sides {
  One,  // all together, against whom the rule brings
  Two,  // by turns camp 4 and 5; they arrive at "red" and "blue"
  Nobody,  // each for himself
};

// A player whom the server leads: he fights beside those of his side, and against the others.
struct Aim {
  Ref<SceneObject> foe;  // whom he fights; none: he goes to the place
  Vec3 place{0};
};
struct Wanderer {
  std::string name;
  int roleKey = 1, level = 1;
  PropertyList more;  // {{"FightPower", 5000}}
  std::vector<std::pair<int, int>> worn;  // the place, and the piece
  Aim (*aims)(Player&) = nullptr;  // asked again and again; none: the nearest foe, and without one his friends
};
Wanderer WandererLike(const Player& p, int number);  // as strong as he is
Ref<Player> Bring(Scene& scene, const Wanderer& who, Vec3 at, int camp = 0);  // 0: to those who are there

struct EventKind {
  Way way = Way::Own;
  Sides sides = Sides::One;
  bool countsEntries = true;  // false: its own mayCome knows how often one may go there
  // what EventCounts hold: how often he has ever won it, not how often he went there today
  bool countsVictories = false;
  bool countsLater = false;  // an entry is used when the feature calls UseEntry, not at the door
  bool isForGuilds = false;  // nobody else is told that it is held now

  // Each may be left out.
  bool (*mayCome)(Player&, const RuleCfg&) = nullptr;  // beyond what the rule says; tells him why not
  Amounts (*price)(Player&, const RuleCfg&) = nullptr;  // instead of the one in the rule
  void (*entered)(Player&, const RuleCfg&) = nullptr;  // he has paid, and goes there now
  // Shared, Waiting: those with the same number meet, as a guild does
  int64_t (*whose)(Player&) = nullptr;
  // Duel: whom he meets at once; the place is that of whom he has chosen, or 0
  std::optional<Wanderer> (*rival)(Player&, int place) = nullptr;  // none: he has been told why there is none
  // Duel: somebody is down; false: it goes on with another round
  bool (*fallen)(Scene&, Player& who) = nullptr;
  // The place is made, with those whom the rule brings; no player is there yet.
  void (*began)(Scene&, const RuleCfg&) = nullptr;
  // his client shows the place; again after a lost connection
  void (*came)(Player&, const RuleCfg&) = nullptr;

  // At its end, for each who took part, wherever he is by now: so the scene is given, and p.scene may be none.
  // Who leaves before has lost, and gets prizes only of a duel.
  Amounts (*prizes)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;  // instead of those in the rule
  void (*ended)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;
  // just before his result, what it shows besides; again when he comes back
  void (*told)(Scene&, Player&, const RuleCfg&, bool won) = nullptr;
  int (*side)(Player&) = nullptr;  // Sides::Two: his camp, 4 or 5, where it isn't by turns
  // what it brings without a fight, instead of its prizes
  Amounts (*swept)(Player&, const RuleCfg&, int goldBosses) = nullptr;
};
void Event(EventDefine kind, EventKind special);
void Event(int event, EventKind special);  // goes before its kind

// For features that have doors or ends of their own.
// As if his client had asked; says why, when he can't. The place is that of whom he challenges.
bool EnterEvent(Player& p, int event, bool asTeam = false, int place = 0);
bool MayEnterEvent(Player& p, int event);  // says why not
// He is in no event, so he can be led into one; also for a while after his connection was lost.
bool IsFree(const Player& p);
// Begins the fight of two whom a feature has matched.
bool BeginDuel(const std::vector<Ref<Player>>& players, int event, const std::optional<Wanderer>& rival = {});
// Sends him home from a place of those whom he has left, such as his guild.
void LeaveUnlessHis(Player& p);
bool PlaysForGuild(Player& p);  // he is in an event that is held for his guild alone
void EndEvent(Scene& scene, bool won);  // results, prizes, and the way home after a moment
void EndEvent(Scene& scene, const std::function<bool(Player&)>& hasWon);
void EndEventFor(Player& p, bool won);  // for him alone, with his prizes; he is still there
Ref<RuleCfg> EventOf(Scene& scene);  // none where none runs
bool IsOver(Scene& scene);
// It is over in so many seconds: what is sold for a fight would be wasted, and he has read so.
bool EndsTooSoon(Player& p, int seconds = 15);
// To sell "courage", or what else helps there for so long at least. False: he can't pay, or it ends too soon.
[[nodiscard]] bool SellForFight(Player& p, const Amounts& price, std::string_view what, int seconds = 15);
bool IsContest(const RuleCfg& event);  // players fight each other there
Place::Spot ArrivalOf(const Player& p);  // where his side comes in here; outside events, where people wake
int EventsLeft(Player& p, const RuleCfg& event);
void UseEntry(Player& p);  // to the event where he is, once
// For the rest of the day: where a property holds what is left to it, else to all events of the kind.
void AddEntries(Player& p, const RuleCfg& event, int count);
void AddEntries(Player& p, EventDefine kind, int count);
int Victories(Player& p, int event);  // in all his days
Amounts PrizesOf(Player& p, const RuleCfg& event);  // rolled anew each time

}  // namespace sandbox
