/*
 * Brings players into events in the manner that an event's kind asks for: on the ground, in a
 * scene of their own, shared, after a waiting room, or as a duel. A request runs through
 * EnterEvent, GoElsewhere and GoInto, which first tries to resume a trial and then chooses the
 * way. Ways with a scene of their own check admission, make or find the scene, and let
 * PayAndArrive charge and place each player. Progress is held in the scene's Course and its
 * guests, in the player's PaidTrials and HasPaidEntry, and in the world's Seekers. The payment
 * state must be read before the player changes scenes, because it depends on the scene being left.
 */
#include "properties/trials.h"
#include "records/events.h"
#include "records/instances.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/helping.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/world/coins.h"
#include "tables/event_entries.h"
#include "tables/event_rules.h"

// Entering an event: takes the price and the entry, and brings players who belong together into the same scene.
namespace sandbox {
namespace {

// What features have registered through Event(), by kind and by single event. The instance is a
// local static, built at the first call, so registering doesn't depend on the order in which the
// statics of different source files are initialised.
struct Kinds {
  std::map<EventDefine, EventKind> kinds;
  std::map<int, EventKind> events;
  static Kinds& Instance() {
    static Kinds all;
    return all;
  }
};

// ---- arriving

int SceneOf(const RuleCfg& event, const char* attribute = "scene") { return event.Int(attribute); }

// Needs at least one player, since the first one supplies the world. The players are still outside
// when this returns. Levels of 30, 42 and 38 give a strongest of 42, which is set before
// BeginCourse runs.
Ref<Scene> Make(const std::vector<Ref<Player>>& players, const Ref<RuleCfg>& event) {
  Ref<Scene> there = players.front()->world.SceneFor(SceneOf(*event));
  for (auto& p : players)
    there->State<Course>().strongest = std::max(there->State<Course>().strongest, p->Get(prop::Level));
  BeginCourse(*there, event);
  return there;
}

// The first rule that fits wins: a rotating spawn, the scene's usual spawn for camp 0, the op_born
// of the camp, then a spawn by name or position. The rotation uses the number of players already
// there: with 4 spawns the fifth arrival gets 4 % 4 = 0, the first one again. It divides by the
// number of spawns, so the place must have one.
Place::Spot SpotFor(const Scene& there, const RuleCfg& event, int camp) {
  const auto& all = there.place.spawns;
  // if everybody fights alone, each player begins at another place
  if (KindOfEvent(event).sides == Sides::Nobody && !there.Get(prop::_PrepareScene))
    return all.at(there.Players().size() % all.size());
  if (camp == 0) return there.place.Spawn(there.row.spawn);
  for (auto& born : event.FindChildByExecute("op_born"))
    if (born->Int("camp") == camp)
      return {.name = {}, .title = {}, .at = RuleUtils::PlaceOf(*born), .turn = float(born->Int("turn"))};
  const auto& spots = there.place.spawns;
  auto own = std::ranges::find(spots, camp == RedSide ? "red" : "blue", &Place::Spot::name);
  // Without a spawn of the right name, blue takes the second spawn if there is one, and everybody
  // else the first.
  return own != spots.end() ? *own : spots.at(camp == BlueSide && spots.size() > 1 ? 1 : 0);
}

// True if the player is offline and wasn't in an event before this one.
bool IsOnHisWay(const Player& p) {
  // A waiting room doesn't count as an event here, so a player who goes offline in it is still on
  // the way. Ask this before the player enters the new scene, because it looks at the scene being
  // left.
  return p.IsAway() && (!p.scene || !EventOf(*p.scene.Get()) || p.scene->State<Course>().isWaiting);
}
Amounts PayEntry(Player& p, const RuleCfg& event) {  // returns what the player has paid
  // Somebody on the way pays nothing yet; the SceneEntered handler below charges on arrival. The
  // amount is returned so that PayAndArrive can give back exactly what was taken.
  const Amounts price = IsOnHisWay(p) ? Amounts() : PriceOf(p, event);
  PayAtOnce(p, price);
  return price;
}

// For the other kinds Arrive leaves isCounted false, so that UseEntry can still count the entry
// later.
bool CountsAtDoor(const EventKind& kind) { return !kind.countsVictories && !kind.countsLater; }
// True if the player has paid or used an entry. Later stages cost nothing, so there the payment for the first one
// counts.
bool HasGiven(Player& p, const RuleCfg& event, bool isCounted) {
  // Depends on the scene being left and on the old HasPaidEntry. If a second stage has neither
  // price nor limit, the 1 from the first stage is carried over; once the property is overwritten
  // or the player has moved, that can't be found out any more.
  const bool isNextStage = p.scene && EventOf(*p.scene.Get()) && !p.scene->State<Course>().isWaiting;
  return IsContest(event) || (isCounted && EventsLeft(p, event) != RuleUtils::NoLimit) || !PriceOf(p, event).empty() ||
      (isNextStage && p.Get(prop::HasPaidEntry));
}
void ComeInto(Player& p, Scene& there, const RuleCfg& event) {
  const EventKind& kind = KindOfEvent(event);
  PickedUp::Of(p).Clear();
  PickedUpInRuin::Of(p).Clear();
  Gain(p, int64_t(Total(p, "MaxHP")));  // nobody begins with wounds of an earlier fight, such as from the floor before
  // The side is chosen before entering, because the spot depends on it. A kind with a rule of its
  // own decides by that, and only the others fill up the smaller camp.
  const int camp = kind.side ? kind.side(p) : SideFor(there, kind.sides);
  const Place::Spot spot = SpotFor(there, event, camp);
  p.Enter(there, there.FreePlace(spot.at), ToOrient(spot.turn));
  if (kind.way != Way::Ground) TakeSide(p, kind.sides, camp);
}
// The order matters. IsOnHisWay and HasGiven read the old scene, so they come before ComeInto, and
// HasGiven also reads HasPaidEntry before it is overwritten. The guest gets its flags before the
// player enters, because the SceneEntered handlers look them up.
bool Arrive(Player& p, Scene& there, const RuleCfg& event) {  // returns HasGiven
  const EventKind& kind = KindOfEvent(event);
  const bool isOnHisWay = IsOnHisWay(p), isCounted = !isOnHisWay && CountsAtDoor(kind);
  const bool hasGiven = HasGiven(p, event, isCounted);
  p.Set(prop::HasPaidEntry, int(hasGiven));
  if (isCounted) CountEntry(p, event);
  if (kind.entered) kind.entered(p, event);
  Guest& guest = AddGuest(there, p);
  guest.isOnHisWay = isOnHisWay;
  guest.isCounted = isCounted;
  ComeInto(p, there, event);
  return hasGiven;
}

// Returns the paid trials that have ended with the server.
std::vector<int> InterruptedTrials(Player& p) {
  // Works on a copy of the counts and takes one off for each unsettled paid trial whose scene
  // still exists. What remains has lost its scene. If trial 7 was paid for twice and one scene
  // still runs, 2 - 1 = 1 is left and 7 is listed, once however many are left.
  ById<int> events = p.State<PaidTrials>().events;
  for (auto& scene : p.world.Scenes())
    if (const Guest* guest = GuestOf(*scene, p); guest && guest->isPaid && !guest->isSettled)
      --events[EventOf(*scene)->ID];
  std::vector<int> interrupted;
  for (auto [event, times] : events)
    if (times > 0) interrupted.push_back(event);
  return interrupted;
}
// Gives back what the player had bought in a trial that has ended with the server.
void GiveHelpBack(Player& p, const RuleCfg& event) {
  auto& help = p.State<PaidTrials>().help;
  // The exchange takes the stored text out before anything is given, so a second call can't give
  // the same things again.
  Give(p, InPurse(GameItemUtil::AnalyseItemString(std::exchange(help[event.ID], ""))));
}

// If something fails for one of the players, that player gets the price and the entry back, and the others still enter.
void PayAndArrive(const std::vector<Ref<Player>>& players, Scene& there, const RuleCfg& event) {
  for (auto& p : players)
    Guarded([&] {
      // Remembered because Arrive can fail before or after it counts the entry. With 3 entries
      // before and 2 after the failure, one is given back; if there are still 3, none was used and
      // none is returned.
      const int entries = EventsLeft(*p, event);
      const Amounts paid = PayEntry(*p, event);
      bool hasGiven = false;
      try {
        hasGiven = Arrive(*p, there, event);
      } catch (...) {
        if (EventsLeft(*p, event) < entries) CountEntry(*p, event, -1);
        Give(*p, paid);
        // Thrown again so that Guarded learns of the failure and the lines below, which record a
        // paid trial, are skipped for this player.
        throw;
      }
      const EventKind& kind = KindOfEvent(event);
      const bool isTrial = kind.way == Way::Own && !IsContest(event), helps = !kind.countsEntries && IsHelping(*p);
      Guest& guest = *GuestOf(there, *p);
      // The couple's trial has entries of its own, and gives them back itself.
      if (!isTrial || !hasGiven || helps || guest.isOnHisWay) return;
      if (std::ranges::count(InterruptedTrials(*p), event.ID)) GiveHelpBack(*p, event);
      // The flag and the count belong together, since InterruptedTrials subtracts one for each
      // unsettled guest with isPaid. The flag alone would hide an interrupted trial, and the count
      // alone would report one that is still running. The check for help comes before both.
      guest.isPaid = true;
      ++p->State<PaidTrials>().events[event.ID];
    });
}

// Nobody pays if one of the players can't enter.
bool SetOut(
    const std::vector<Ref<Player>>& players, const Ref<RuleCfg>& event, const std::function<Ref<Scene>()>& place) {
  for (auto& p : players)
    if (!MayCome(*p, *event)) {
      for (auto& other : players)
        if (other != p) other->Notice("team_cannot", {p->name});
      return false;
    }
  // The scene is made only after everyone has passed, so a refusal leaves no empty scene behind.
  // True means that the checks were passed; a player whose arrival failed has been dealt with in
  // PayAndArrive.
  Ref<Scene> there = place();
  PayAndArrive(players, *there, *event);
  return true;
}

// Returns a team member that the server has added. A wanderer gets the player's current strength.
Wanderer CompanionOf(const Player& p, const Mate& mate) {
  Wanderer who{mate.name, mate.roleKey, mate.level, {}, {}};
  // This assignment replaces the whole list, so it must come before TeamID and RGuid are appended.
  if (IsWanderer(mate)) who.more = WandererLike(p, 0).more;
  who.more.emplace_back("TeamID", p.Get(prop::TeamID));
  who.more.emplace_back("RGuid", mate.guid);
  return who;
}
// Mates with a guid of 1 or more are skipped here, as players enter through PayAndArrive. The
// others are set down at the spot for camp 0.
void BringCompany(Scene& there, const Player& leader, const RuleCfg& event, const std::vector<Mate>& mates) {
  if (!mates.empty()) there.Set({{"TeamID", leader.Get(prop::TeamID)}});  // players who leave the team leave the event
  for (const Mate& mate : mates)
    if (mate.guid < 1) Bring(there, CompanionOf(leader, mate), SpotFor(there, event, 0).at);
}

// ---- going on with an event that the player has left by accident

bool BeginAgain(Player& p, const Ref<RuleCfg>& event, const std::vector<Mate>& wanderers) {
  // Goes past SetOut and Arrive, so neither price nor entry is taken, and HasPaidEntry and the
  // guest's flags are set by hand. The count in PaidTrials isn't raised: the old 1 now belongs to
  // the new guest, and InterruptedTrials gets 1 - 1 = 0. With isCounted set, UseEntry won't count
  // an entry either.
  Ref<Scene> there = Make({&p}, event);
  BringCompany(*there, p, *event, wanderers);
  p.Set(prop::HasPaidEntry, 1);
  Comes(p, *event, false);
  Guest& guest = AddGuest(*there, p);
  guest.isCounted = guest.isPaid = true;
  ComeInto(p, *there, *event);
  if (!wanderers.empty()) LookForNobodyElse({&p});
  GiveHelpBack(p, *event);
  return true;
}

// The wanted event may be an earlier stage than the one left behind, hence LeadsTo. The present
// scene must be excluded, because GoElsewhere sets comesBack on it before GoInto searches, and the
// player would otherwise be sent back to where he stands.
Ref<Scene> KeptFor(const Player& p, const RuleCfg& event) {
  for (auto& scene : p.world.Scenes()) {
    const Ref<RuleCfg> its = scene->State<Course>().event;
    const Guest* guest = its && RuleUtils::LeadsTo(event, its->ID) ? GuestOf(*scene, p) : nullptr;
    if (guest && guest->comesBack && scene != p.scene.Get()) return scene;
  }
  return nullptr;
}
// Needs a scene from KeptFor, where the player is surely a guest. ComeInto isn't used, so health
// and the list of things picked up stay as they are. HasPaidEntry is set again because entering an
// ordinary scene has cleared it, and comesBack is cleared before entering so that TellKept no
// longer lists this event.
bool GoOn(Player& p, Scene& there) {
  GuestOf(there, p)->comesBack = false;
  p.Set(prop::HasPaidEntry, 1);
  const Place::Spot spot = SpotFor(there, *EventOf(there), 0);
  p.Enter(there, spot.at, ToOrient(spot.turn));
  there.goesOn = false;
  return true;
}

// ---- events with other players

Ref<Scene> Running(World& world, const RuleCfg& event, int64_t whose, bool isWaiting) {
  // A scene matches by event, group and phase. For events without groups, whose is 0 on both
  // sides, so all players meet in the same scene.
  for (auto& scene : world.Scenes()) {
    const Course& course = scene->State<Course>();
    if (course.event && course.event->ID == event.ID && course.whose == whose && course.isWaiting == isWaiting &&
        !course.isOver)
      return scene;
  }
  return nullptr;
}
// Fills whose for the caller: 0 with a result of true means that the event isn't held for groups.
// If it is and the player's group is 0, the message depends on whether the player has a guild.
bool IsHis(Player& p, const EventKind& kind, int64_t& whose) {
  whose = kind.whose ? kind.whose(p) : 0;
  return !kind.whose || whose != 0 || No(p, p.Get(prop::GuildGuid) ? "event_not_yours" : "event_needs_guild");
}

bool Join(Player& p, const Ref<RuleCfg>& event) {
  int64_t whose = 0;
  if (!IsHis(p, KindOfEvent(*event), whose)) return false;
  return SetOut({&p}, event, [&] {
    // Searched only after admission has been checked. The first member of group 12 makes the scene
    // and marks it with 12 below; the next member finds it by that mark.
    if (Ref<Scene> there = Running(p.world, *event, whose, false)) return there;
    Ref<Scene> there = Make({&p}, event);
    there->State<Course>().whose = whose;
    return there;
  });
}

// Brings a player into an event without checking conditions, for server commands. Opponents and helpers come at once.
void LeadInto(Player& p, const Ref<RuleCfg>& event, int helpers) {
  const EventKind& kind = KindOfEvent(*event);
  const int64_t whose = kind.whose ? kind.whose(p) : 0;
  Ref<Scene> there = kind.way == Way::Shared ? Running(p.world, *event, whose, false) : nullptr;
  if (!there) {
    there = Make({&p}, event);
    there->State<Course>().whose = whose;
    const auto rival = kind.rival ? kind.rival(p, 0) : std::nullopt;
    if (kind.way == Way::Duel)
      Bring(*there, rival.value_or(WandererLike(p, 0)), SpotFor(*there, *event, BlueSide).at, BlueSide);
  }
  // Called directly, so MayCome and PayEntry are left out, yet Arrive still counts an entry for
  // kinds that count at the door.
  Arrive(p, *there, *event);
  for (int i = 0; i < helpers; ++i) Bring(*there, WandererLike(p, i), p.at);
}

// ---- waiting rooms

enum Status { Prepares = 2 };
void CountWaiting(Scene& scene) { scene.Set(prop::PlayerCount, int(scene.Players().size())); }

void BeginTogether(Scene& waiting) {
  Ref<Scene> kept = &waiting;
  const Ref<RuleCfg> event = waiting.State<Course>().event;
  std::vector<Ref<Player>> players, left;
  // The price is checked again because nothing was taken in the waiting room and the player may
  // have spent the money since. Led players go into neither list.
  for (auto& p : waiting.Players())
    if (!p->IsLed()) (p->CountsAsOnline() && HasPrice(*p, PriceOf(*p, *event)) ? players : left).push_back(p);
  for (auto& p : left) {  // they have paid nothing yet
    p->Back();
    if (p->CountsAsOnline()) Inform(*p, "system_91000049");
  }
  // Set before the event's scene is made, so that Running no longer offers this room to
  // latecomers.
  waiting.State<Course>().isOver = true;
  if (players.empty()) return waiting.world.EndInstance(kept);
  Ref<Scene> there = Make(players, event);
  there->State<Course>().whose = waiting.State<Course>().whose;
  const Sides sides = KindOfEvent(*event).sides;
  PayAndArrive(players, *there, *event);
  // Fills the places up to the minimum: with 3 players and a PlayersMinNum of 10, i runs from 3 to
  // 9 and seven wanderers come. The side is asked for anew each time, so each one goes to the camp
  // that is smaller by then.
  for (int i = int(players.size()); i < event->Int("PlayersMinNum"); ++i) {
    const int camp = SideFor(*there, sides);
    Bring(*there, WandererLike(*players.front(), i), SpotFor(*there, *event, camp).at, camp);
  }
}

// Checks admission but takes nothing; BeginTogether does that when the time is up. Only the player
// who opens the room starts the timer, so later arrivals share the same countdown instead of
// prolonging it.
bool Wait(Player& p, const Ref<RuleCfg>& event) {
  int64_t whose = 0;
  if (!IsHis(p, KindOfEvent(*event), whose) || !MayCome(p, *event)) return false;
  Ref<Scene> there = Running(p.world, *event, whose, true);
  if (!there) {
    there = p.world.SceneFor(SceneOf(*event, event->GetProp("waits").empty() ? "scene" : "waits"));
    Course& course = there->State<Course>();
    course.event = event;
    course.isWaiting = true;
    course.whose = whose;
    there->awaits = false;
    // With _PrepareScene set, SpotFor uses the scene's usual spawn even for events in which
    // everybody fights alone. It must be there before SpotFor is called below.
    there->Set({{"EventID", event->ID}, {"_PrepareScene", 1}});
    EventInfo::Of(there).Put({.rule = event->ID, .status = Prepares, .start = p.world.Now()});
    there->After(event->Int("PrepareTime", 30), BeginTogether);
  }
  const Place::Spot spot = SpotFor(*there, *event, 0);
  p.Enter(*there, there->FreePlace(spot.at), ToOrient(spot.turn));
  CountWaiting(*there);
  return true;
}

// ---- duels

struct Seekers {  // by event: the player who waits for an opponent, and since when
  using EndsWithServer = void;
  // One seeker for each event is enough, because a second player is matched with the first at
  // once. The time also tells one search from a later one by the same player.
  std::map<int, std::pair<int64_t, int64_t>> all;
};
constexpr double Patience = 10;

bool Meet(const std::vector<Ref<Player>>& players, const Ref<RuleCfg>& event, const std::optional<Wanderer>& wanderer) {
  return SetOut(players, event, [&] {
    Ref<Scene> there = Make(players, event);
    if (wanderer) Bring(*there, *wanderer, SpotFor(*there, *event, BlueSide).at, BlueSide);
    return there;
  });
}

// None if the seeker is no longer free. The entry itself stays, and Seek then overwrites it with
// the new player.
Ref<Player> WhoSeeks(World& world, int event) {
  auto& all = world.State<Seekers>().all;
  auto found = all.find(event);
  if (found == all.end()) return nullptr;
  Ref<Player> role = world.accounts.WithGuid(found->second.first);
  return role && IsFree(*role) ? role : nullptr;
}

// A kind that names rivals never uses the queue: the duel begins at once, or the call fails if
// there is no rival for that place. Otherwise true can also mean that the player is now waiting.
bool Seek(Player& p, const Ref<RuleCfg>& event, int place) {
  const EventKind& kind = KindOfEvent(*event);
  if (!MayCome(p, *event)) return false;
  if (kind.rival) {
    const auto rival = kind.rival(p, place);
    return rival && Meet({&p}, event, rival);
  }
  auto& all = p.world.State<Seekers>().all;
  Ref<Player> other = WhoSeeks(p.world, event->ID);
  if (other.get() == &p) return true;
  if (other) {
    // Removed before the duel is set up, so that a third player can't be matched with somebody
    // already taken.
    all.erase(event->ID);
    return Meet({other, &p}, event, {});
  }
  const int64_t since = p.world.Now();
  all[event->ID] = {p.guid, since};
  p.Notice("event_seeks");
  p.world.After(Patience, {&p, [&p, event, since] {
    auto& all = p.world.State<Seekers>().all;
    auto found = all.find(event->ID);
    // The entry must be the very one this timer was started for. If a player sought at 100, was
    // matched and seeks again at 250, the first timer finds 250 instead of 100 and leaves the new
    // search alone.
    if (found == all.end() || found->second != std::pair(p.guid, since)) return;
    // Asked before the entry is erased, since WhoSeeks reads it.
    const bool isThere = WhoSeeks(p.world, event->ID).get() == &p;
    all.erase(found);  // players who have entered something else meanwhile are no longer brought into the duel
    if (isThere) Meet({&p}, event, WandererLike(p, 0));
  }});
  return true;
}
}  // namespace

bool IsFree(const Player& p) { return p.CountsAsOnline() && (p.scene ? !p.scene->row.IsVisited() : p.IsAway()); }
// In an event that is held for a group, such as a guild: whether the player belongs to it. None outside such events.
static std::optional<bool> IsOneOfThem(Player& p) {
  Ref<Scene> here = p.scene.Get();
  const Ref<RuleCfg> event = here && !IsOver(*here) ? EventOf(*here) : nullptr;
  if (!event || !KindOfEvent(*event).whose) return std::nullopt;
  return KindOfEvent(*event).whose(p) == here->State<Course>().whose;
}
// IsOneOfThem has three results. None counts as no here, while LeaveUnlessHis sends a player away
// only on a definite false, so players outside group events are left alone.
bool PlaysForGuild(Player& p) { return IsOneOfThem(p) == true; }
void LeaveUnlessHis(Player& p) {
  if (IsOneOfThem(p) != false) return;
  StandUp(p, 0.5);
  p.Back();
}

// Keeps the scene only for a paid trial, not a contest, in which no other player remains who isn't
// led. The flag is set before the way is taken, so that TellKept already finds it when the next
// scene is entered. If the way leads nowhere, for example because entry was refused, it is taken
// back.
void GoElsewhere(Player& p, const std::function<void()>& way) {
  const Ref<Scene> here = p.scene.Get();
  const Ref<RuleCfg> event = here && !IsOver(*here) ? EventOf(*here) : nullptr;
  const auto isFriend = [&p](auto& other) { return other.get() != &p && !other->IsLed(); };
  const bool isKept = event && KindOfEvent(*event).way == Way::Own && !IsContest(*event) && p.Get(prop::HasPaidEntry) &&
      GuestOf(*here, p) && std::ranges::none_of(here->Players(), isFriend);
  if (isKept) GuestOf(*here, p)->comesBack = true;
  way();
  if (isKept && !here->Rests()) GuestOf(*here, p)->comesBack = false;  // the player is still there
}

void TellKept(Player& p) {
  std::string events;
  const auto add = [&](int event) { events += (events.empty() ? "" : ",") + std::to_string(event); };
  for (auto& scene : p.world.Scenes())
    if (const Guest* guest = GuestOf(*scene, p); guest && guest->comesBack) add(EventOf(*scene)->ID);
  for (int trial : InterruptedTrials(p)) add(trial);
  // Set only when the list has changed. Events 12 and 40 give "12,40", those with a kept scene
  // before the interrupted ones.
  if (p.Get(prop::KeptEvents) != events) p.Set(prop::KeptEvents, events);
}

static void AddDouble(const std::string& what) {
  std::string& doubles = AnswerTable::Instance().doubles;
  doubles += (doubles.empty() ? "" : "\n") + ("two features describe " + what);
}
void Event(EventDefine kind, EventKind special) {
  // emplace keeps the first description when a second one comes, and the clash is noted in the
  // answer table instead of stopping the registration.
  if (!Kinds::Instance().kinds.emplace(kind, special).second)
    AddDouble("events of the kind " + std::string(NameOf(kind)));
}
void Event(int event, EventKind special) {
  if (!Kinds::Instance().events.emplace(event, special).second) AddDouble("the event " + std::to_string(event));
}
// An entry for the single event goes before one for its kind, and without either the default
// applies. Callers may hold the reference while more kinds are added, because std::map doesn't
// move its entries.
const EventKind& KindOfEvent(const RuleCfg& event) {
  static const EventKind plain;
  const Kinds& all = Kinds::Instance();
  if (auto own = all.events.find(event.ID); own != all.events.end()) return own->second;
  auto kind = all.kinds.find(EventDefine(event.Int("EventDefine")));
  return kind == all.kinds.end() ? plain : kind->second;
}

// Everything but Sides::One is a contest, so events in which everybody fights alone are included.
bool IsContest(const RuleCfg& event) { return KindOfEvent(event).sides != Sides::One; }

// The player must be in a scene. Only two-sided events bring the player back to the camp's own
// spot.
Place::Spot ArrivalOf(const Player& p) {
  Scene& here = *p.scene.Get();
  const Ref<RuleCfg> event = EventOf(here);
  if (event && KindOfEvent(*event).sides == Sides::Two) return SpotFor(here, *event, p.Get(prop::Camp));
  return here.place.Spawn(here.row.IsVisited() ? here.row.spawn : "wake");
}

bool BeginDuel(const std::vector<Ref<Player>>& players, int event, const std::optional<Wanderer>& rival) {
  const Ref<RuleCfg> rule = FindRule(event);
  return rule && Meet(players, rule, rival);
}

void AddEntries(Player& p, EventDefine kind, int count) {
  AddedEntries added = *AddedEntries::Find(p, int(kind));
  added.extraTimes += count;
  AddedEntries::Of(p).Put(added);
}
// Events with a counter keep their remaining entries in a property of the player, which is raised
// directly. For the others the extra entries are stored by kind and cleared on a new day.
void AddEntries(Player& p, const RuleCfg& event, int count) {
  if (const std::string_view counter = RuleUtils::CounterOf(event); !counter.empty()) p.Add(counter, count);
  else AddEntries(p, EventDefine(event.Int("EventDefine")), count);
}
void CountEntry(Player& p, const RuleCfg& event, int times) {
  if (const std::string_view counter = RuleUtils::CounterOf(event); !counter.empty()) p.Add(counter, -times);
  // The set removes a duplicate. An event 5 that is counted as 5 rises once, while an event 6
  // counted as 5 raises both 5 and 6. With times = -1 the same steps run backwards, and the
  // counter above gains one.
  for (int id : std::set{event.ID, RuleUtils::CountedAs(event)}) {
    EventCounts count = *EventCounts::Find(p, id);
    count.doneToday += times;
    EventCounts::Of(p).Put(count);
  }
}

void UseEntry(Player& p) {
  const Ref<RuleCfg> event = p.scene ? EventOf(*p.scene.Get()) : nullptr;
  Guest* guest = event ? GuestOf(*p.scene.Get(), p) : nullptr;
  // The exchange marks the entry as counted in the same step, so further calls do nothing.
  if (!guest || std::exchange(guest->isCounted, true)) return;
  p.Set(prop::HasPaidEntry, int(HasGiven(p, *event, true)));
  CountEntry(p, *event);
}

bool EnterTogether(const std::vector<Ref<Player>>& players, int event, const std::vector<Mate>& mates) {
  const Ref<RuleCfg> rule = FindRule(event);
  const bool haveSetOut = rule && SetOut(players, rule, [&] {
    Ref<Scene> there = Make(players, rule);
    BringCompany(*there, *players.front(), *rule, mates);
    return there;
  });
  if (haveSetOut) LookForNobodyElse(players);
  return haveSetOut;
}

// Tries to resume before anything is charged: first a scene that was kept, then an interrupted
// trial. Only then does the kind's way decide. The result is true if the player has entered, has
// begun to wait, or has started a vote.
static bool GoInto(Player& p, int event, bool asTeam, int place) {
  const Ref<RuleCfg> rule = FindRule(event);
  if (!rule || !p.world.tables.scenes.contains(SceneOf(*rule))) {
    LogWarning(Format("the event {0} has no rule, or that no scene", {event}));
    return false;
  }
  Team* team = FindTeam(p);
  const bool hasCompany = asTeam && team && team->mates.size() > 1;
  if (Ref<Scene> here = p.scene.Get()) {
    if (IsOver(*here)) StandUp(p, 0.5);  // so that the player can go from one duel into the next
    // for a single player, this was just a second tap
    if (Ref<RuleCfg> running = EventOf(*here); running && running->ID == event && !IsOver(*here))
      return hasCompany && No(p, "team_leave_first");
  }
  const EventKind& kind = KindOfEvent(*rule);
  // Counts players only. A team of one player and some wanderers has company but no friends, so
  // that player may still resume a trial, and takes the wanderers along if it has to begin again.
  const bool hasFriends = hasCompany && PlayersOf(p.world, *team).size() > 1;
  if (!hasFriends && !p.Get(prop::Dead) && p.Get(prop::EscortState) < 1) {
    if (Ref<Scene> kept = KeptFor(p, *rule)) return GoOn(p, *kept);
    const std::vector<Mate> wanderers = hasCompany ? team->mates : std::vector<Mate>();
    for (int trial : InterruptedTrials(p))
      if (const Ref<RuleCfg> its = FindRule(trial); its && RuleUtils::LeadsTo(*rule, trial))
        return BeginAgain(p, its, wanderers);
  }
  switch (kind.way) {
    case Way::Ground:
      // Here there is no guest and no course: the player is charged and sent to the scene
      // directly. Whoever is already in that scene is refused before paying.
      if (!p.scene || p.scene->row.id == SceneOf(*rule) || !MayCome(p, *rule)) return false;
      PayAtOnce(p, PriceOf(p, *rule));
      CountEntry(p, *rule);
      if (kind.entered) kind.entered(p, *rule);
      p.Enter(SceneOf(*rule));
      return true;
    case Way::Shared: return Join(p, rule);
    case Way::Waiting: return Wait(p, rule);
    case Way::Duel: return Seek(p, rule, place);
    case Way::Own: break;
  }
  asTeam = asTeam && team;  // without a team the player goes alone
  if (asTeam && team->vote) return false;
  if (asTeam && !Leads(p, *team)) return No(p, "public_35");
  // With company nobody enters yet; the result tells whether the vote has begun.
  if (hasCompany) return MayCome(p, *rule) && BeginVote(p, *team, event);
  const bool hasSetOut = SetOut({&p}, rule, [&] { return Make({&p}, rule); });
  if (hasSetOut && asTeam) LookForNobodyElse({&p});
  return hasSetOut;
}
bool EnterEvent(Player& p, int event, bool asTeam, int place) {
  bool enters = false;
  GoElsewhere(p, [&] { enters = GoInto(p, event, asTeam, place); });
  return enters;
}

ANSWERS {
  On<JoinEvent>([](Player& p, const JoinEvent& wish) {
    EnterEvent(p, wish.event, wish.company == JoinEvent::AsTeam, wish.place.value_or(0));
  });
  Word(
      "event ID|won|lost [COUNT]: brings the player into an event, whatever its conditions, with COUNT computer "
      "players; won and lost end the present event",
      [](Player& p, Args a) {
    const std::string what = a.Text(0);
    if (what != "won" && what != "lost") {
      if (const Ref<RuleCfg> event = FindRule(a.Int(0))) return LeadInto(p, event, a.Int(1, 0));
      throw std::runtime_error("no rule has that number");
    }
    Ref<Scene> here = p.scene.Get();
    if (!here || !EventOf(*here) || IsOver(*here)) throw std::runtime_error("nothing goes on there");
    EndEvent(*here, what == "won");
  });
  When(SceneEntered, TellKept);
  When(SceneEntered, [](Player& p) {
    // Entering an ordinary scene ends the payment's validity. Going from stage to stage doesn't
    // clear it, and HasGiven relies on that.
    if (!p.scene->row.IsVisited()) p.Set(prop::HasPaidEntry, 0);
  });
  When(SceneEntered, [](Player& p) {
    Guest* guest = GuestOf(*p.scene.Get(), p);
    if (!guest || IsOver(*p.scene.Get()) || !std::exchange(guest->isOnHisWay, false)) return;
    const Ref<RuleCfg> event = EventOf(*p.scene.Get());
    // Runs once for each late arrival, because the flag was exchanged for false above. This is the
    // payment that PayEntry left out at the start.
    PayEntry(p, *event);
    if (CountsAtDoor(KindOfEvent(*event))) UseEntry(p);
  });
  When(SceneLeft, [](Player&, Scene& scene) {
    if (scene.State<Course>().isWaiting) scene.After(0, CountWaiting);
  });
  When(NewDay, [](Player& p) {
    AddedEntries::Of(p).Clear();
    // Counts of events that count victories outlast the day. Other counts go, as do those whose
    // event no longer has a rule.
    EventCounts::Of(p).RemoveIf([](const EventCounts& count) {
      const Ref<RuleCfg> event = FindRule(count.event);
      return !event || !KindOfEvent(*event).countsVictories;
    });
  });
}

}  // namespace sandbox
