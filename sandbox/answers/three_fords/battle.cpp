/*
 * Runs the battle from its start to its prizes. Began turns the entrants into warriors, declares a
 * truce and starts the timers; after that, deaths and blows arrive in Falls and Strikes. A Warrior
 * is a place in the battle rather than a person: StandIn and IsBack exchange its `who`, while
 * kills, streaks and way stay with the place. Clients know fighters by the object's id in
 * BattleObjects, so whoever exchanges `who` must also change that row.
 */
#include "properties/three_fords.h"
#include "sandbox/answers/three_fords/battle.h"

#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "tables/rules.h"
#include "tables/team_battle.h"

// The battle of the three fords: two teams of four, three ways between them, and a heart on each side to defend.
// Fighters of the server take places without a player, also when a player leaves.
namespace sandbox {
namespace {
int TimerOf(const RuleCfg& event, std::string_view name) {  // in milliseconds
  for (auto& timer : event.RecursiveFindChildByExecute("op_timer"))
    if (timer->GetProp("client_name") == name) return timer->Int("interval");
  // Without such a timer the wait is 0, so the step that depends on it comes at once.
  return 0;
}

// ---- what clients see

bool ShowWhere(Scene& scene) {
  if (IsOver(scene)) return false;
  auto objects = BattleObjects::Of(scene);
  const Battle& battle = BattleOf(scene);
  for (int row = 0; row < objects.Count(); ++row) {
    const int64_t id = objects[row].object;
    auto warrior = std::ranges::find_if(battle.warriors, [&](auto& each) { return each.who->id == id; });
    auto unit = battle.units.find(id);
    const SceneObject* who = warrior != battle.warriors.end() ? warrior->who.get()
        : unit != battle.units.end()                          ? &unit->second.Who()
                                                              : nullptr;
    // A row may belong to neither a warrior nor a unit any more; it keeps its last values.
    if (!who) continue;
    // Objects with a configId aren't moved here. ShowMarchers does that for the marchers in front.
    if (who->configId == 0) {
      objects.Set(row, &BattleObjects::x, who->at.x);
      objects.Set(row, &BattleObjects::z, who->at.z);
    }
    objects.Set(row, &BattleObjects::health, who->Get(prop::Dead) ? 0 : who->Get(prop::HPRatio));
  }
  return true;
}
// Shows where the marchers of each way are. The first of them stands for all.
bool ShowMarchers(Scene& scene) {
  if (IsOver(scene)) return false;
  Battle& battle = BattleOf(scene);
  auto objects = BattleObjects::Of(scene);
  std::set<int64_t> fronts;
  for (int camp : {RedSide, BlueSide})
    for (int way = 0; way < Ways; ++way)
      if (Unit* front = FrontOf(battle, camp, way)) {
        const SceneObject& who = front->Who();
        fronts.insert(who.id);
        const int row = objects.IndexOf(who.id);
        if (row < 0)
          objects.Put({.object = who.id,
              .name = camp == RedSide ? "batman_red1" : "batman_blue1",
              .config = who.configId,
              .x = who.at.x,
              .z = who.at.z,
              .health = 100,
              .camp = camp,
              .status = 1});
        else {
          objects.Set(row, &BattleObjects::x, who.at.x);
          objects.Set(row, &BattleObjects::z, who.at.z);
        }
      }
  // The prefix marks the rows added above. When another marcher has become the front, the id of
  // the old one is missing from `fronts` and its row goes.
  objects.RemoveIf(
      [&](const BattleObjects& each) { return each.name.starts_with("batman") && !fronts.contains(each.object); });
  return true;
}

bool MendAtSeats(Scene& scene) {
  constexpr float near = 7;
  if (IsOver(scene)) return false;
  // Each call gives 12 percent, and Began asks for one per second: a warrior with a MaxHP of
  // 10,000 gains 1,200 per second near his seat.
  for (Warrior& each : BattleOf(scene).warriors)
    if (!each.who->Get(prop::Dead) && glm::distance(each.who->at, SeatOf(scene, each.camp).at) < near)
      Gain(*each.who, int64_t(Total(*each.who, "MaxHP") * 0.12));
  return true;
}

// ---- fighters

void Enlist(Warrior& warrior, Ref<Player> who) {
  warrior.who = who;
  // Merit and experience count for one battle, so whatever the player still has from before is
  // cleared.
  who->Set(prop::XP, 0);
  who->Set(prop::MeritLevel, 0);
}
Ref<Player> BringWarrior(Scene& scene, Warrior& warrior, Wanderer like) {
  like.name = warrior.name;
  like.aims = AimOf;
  Ref<Player> who = Bring(scene, like, SeatOf(scene, warrior.camp).at, warrior.camp);
  // Guid 0 marks a place without a player, which GiveSignal relies on. The caller still has to put
  // the result into warrior.who.
  warrior.guid = 0;
  return who;
}

// Replaces a player who leaves, or who has lost the connection until the player is back.
void StandIn(Scene& scene, Player& p, bool hasLeft) {
  Warrior* warrior = IsBattle(scene) && !IsOver(scene) ? BattleOf(scene).Of(p) : nullptr;
  if (!warrior) return;
  if (!hasLeft) warrior->standsInFor = &p;
  // The row has to be found by the player's id before the new fighter's id replaces it below.
  const int row = BattleObjects::Of(scene).IndexOf(p.id);
  warrior->who = BringWarrior(scene, *warrior, DoubleOf(p));
  // The new fighter goes on with the player's merit and experience, so the side doesn't lose what
  // was gained.
  warrior->who->Set({{"MeritLevel", p.Get(prop::MeritLevel)}, {"XP", p.Get(prop::XP)}});
  BattleObjects::Of(scene).Set(row, &BattleObjects::object, warrior->who->id);
}
void Await(Player& p) {
  constexpr double patience = 15;
  Ref<Scene> here = p.scene.Get();
  if (here && IsBattle(*here))
    here->After(patience, {&p, [&p, last = p.loginNumber](Scene& later) {
      // The login number tells absences apart. If the player has returned and lost the connection
      // again within the 15 seconds, this step does nothing and the newer one decides.
      if (p.IsAway() && p.loginNumber == last) StandIn(later, p, false);
    }});
}

double Edge(SceneObject& from, SceneObject& to) {
  auto rules = ConfigManager::Get<MoBaPublicLoader>();
  // The PVP rows apply if neither side has a configId, otherwise the PVE rows. Merit 0 leaves the
  // factor at 1. With bonuses of 0.2 for the attacker and 0.1 for the target, the result is 1.2 *
  // 0.9 = 1.08.
  const bool amongPlayers = from.configId == 0 && to.configId == 0;
  double edge = 1;
  if (const int merit = from.configId == 0 ? from.Get(prop::MeritLevel) : 0)
    edge *= 1 + rules->Bonus(amongPlayers ? "PVPFomula1" : "PVEFomula1", merit);
  if (const int merit = to.configId == 0 ? to.Get(prop::MeritLevel) : 0)
    edge *= 1 - rules->Bonus(amongPlayers ? "PVPFomula2" : "PVEFomula2", merit);
  return edge;
}

void Began(Scene& scene, const RuleCfg& event) {
  Battle& battle = BattleOf(scene);
  const auto entrants = TakeEntrants(scene.world);
  int players = 0, levels = 0;
  for (const Entrant& each : entrants)
    if (each.guid) {
      ++players;
      levels += each.level;
    }
  // The average of the real players, rounded down: levels 40 and 45 give 42. The inner max avoids
  // a division by zero, the outer one keeps the level at 1 or more.
  battle.level = std::max(1, levels / std::max(1, players));
  Fights& fights = FightsIn(scene);
  fights.mends = false;
  fights.isTruce = true;
  fights.edge = Edge;

  Ref<Player> first;
  for (const Entrant& each : entrants)
    if (each.guid && !first) first = scene.world.accounts.WithGuid(each.guid);
  // All places are made before anybody is enlisted, so the references used in the second loop
  // aren't moved by a growing vector.
  battle.warriors.reserve(entrants.size());
  const int ways[] = {1, 0, 2, 1, 0, 2};
  int count[2] = {};
  for (const Entrant& each : entrants) {
    Warrior& warrior = battle.warriors.emplace_back();
    static_cast<Entrant&>(warrior) = each;
    // Each side counts for itself: its first fighter takes the middle way, the next two the outer
    // ways, and the fourth the middle again. The list allows for six per side.
    warrior.way = ways[count[each.camp == BlueSide]++];
    BattleRanks::Of(scene).Add({.name = each.name, .camp = each.camp});
  }
  for (Warrior& warrior : battle.warriors) {
    // At least one entrant must be a player whose role exists, because the fighters of the server
    // are modelled on the first one.
    Wanderer like = WandererLike(*first, 0);
    like.roleKey = warrior.roleKey;
    Enlist(warrior, warrior.guid ? scene.world.accounts.WithGuid(warrior.guid) : BringWarrior(scene, warrior, like));
    const Vec3 at = SeatOf(scene, warrior.camp).at;
    BattleObjects::Of(scene).Put({.object = warrior.who->id,
        .name = warrior.name,
        .config = warrior.roleKey,
        .x = at.x,
        .z = at.z,
        .health = 100,
        .camp = warrior.camp,
        .status = 1});
  }
  scene.After(0, [](Scene& later) {  // some players may still be on their way
    for (auto& p : later.Players())
      if (p->IsAway()) Await(*p);
  });
  // The second timer runs from the end of the truce: with 30,000 and 900,000 milliseconds the
  // battle ends after 930 seconds at the latest.
  const double countdown = TimerOf(event, "2018301_11") / 1000.0, length = TimerOf(event, "2018301_16") / 1000.0;
  scene.After(1, PlaceUnits);
  scene.After(countdown, [](Scene& later) {
    // The battle may have ended before its timers run out, hence the check here and in the next
    // step.
    if (!IsOver(later)) FightsIn(later).isTruce = false;
  });
  scene.After(countdown + length, [](Scene& later) {
    if (!IsOver(later)) FinishBattle(later, 0);
  });
  scene.Every(0.2, ShowWhere);
  scene.Every(0.5, ShowMarchers);
  scene.Every(1, MendAtSeats);
  scene.Every(Beat, MoveUnits);
}

void IsBack(Player& p, const RuleCfg&) {
  Scene& scene = *p.scene.Get();
  Battle& battle = BattleOf(scene);
  auto own = std::ranges::find(battle.warriors, p.name, &Warrior::name);
  if (p.IsLed() || own == battle.warriors.end() || own->who.get() == &p) return;
  const Ref<Player> other = std::exchange(own->who, &p);
  own->guid = p.guid;
  own->standsInFor = nullptr;
  p.Set(prop::MeritLevel, other->Get(prop::MeritLevel));
  p.Set(prop::XP, other->Get(prop::XP));
  BattleObjects::Of(scene).Set(BattleObjects::Of(scene).IndexOf(other->id), &BattleObjects::object, p.id);
  scene.Leave(other);
}

// ---- deaths

void StandAgain(Scene& scene, const Ref<Player>& who, int camp) {
  // In the meantime he may have left the scene or been raised in another way.
  if (who->scene.Get() != &scene || !who->Get(prop::Dead)) return;
  const Place::Spot& seat = SeatOf(scene, camp);
  who->Relocate(scene.FreePlace(seat.at), ToOrient(seat.turn));
  StandUpSafe(*who, 1);
}
void WarriorFalls(Scene& scene, Warrior& fallen, Warrior* by, int config) {
  constexpr int64_t quickly = 12'000;
  Battle& battle = BattleOf(scene);
  auto ranks = BattleRanks::Of(scene);
  // The place in the vector is also the row in BattleRanks, because Began fills both in the same
  // order. Neither may be sorted or shortened on its own.
  auto rowOf = [&](const Warrior& who) { return int(&who - battle.warriors.data()); };
  const int64_t now = scene.world.Now();
  // Seconds until he stands again grow with the full minutes played: after 3:30 it is 6 + 2 * 3 =
  // 12, and from the eighth minute on it stays at 22.
  const int minutes = int((now - scene.Get(prop::StartTime)) / 60'000), away = std::min(6 + 2 * minutes, 22);
  const int streak = std::exchange(fallen.streak, 0);
  ranks.Set(rowOf(fallen), &BattleRanks::deaths, ++fallen.deaths);
  // Kills less than 12 seconds apart form a series. After a long pause, kills at 100, 110 and 121
  // seconds give 1, 2 and 3; one at 133 gives 1 again, because exactly 12 seconds are too many.
  if (by) {
    by->quick = now - by->lastKill < quickly ? by->quick + 1 : 1;
    by->lastKill = now;
    ranks.Set(rowOf(*by), &BattleRanks::kills, ++by->kills);
    ++by->streak;
    // The message carries the streak that the fallen had before it was reset. hasBlood is read and
    // set in one go, so a single kill per battle is announced as the first.
    scene.Send(FelledByPlayer{.fallen = fallen.name,
        .by = by->name,
        .fallenStreak = streak,
        .streak = by->streak,
        .quick = by->quick,
        .camp = by->camp,
        .away = away,
        .first = !std::exchange(battle.hasBlood, true)});
    // The killer gets 40 merit wherever he is. Others of his side get 20 and a help if they are
    // less than 12 away from the fallen.
    for (Warrior& each : battle.warriors)
      if (each.camp == by->camp && (&each == by || glm::distance(each.who->at, fallen.who->at) < 12)) {
        GainMerit(scene, each, &each == by ? 40 : 20);
        each.helps += &each != by;
      }
  } else {
    scene.Send(FelledByUnit{fallen.name, config, away});
  }
  // The fighter himself is remembered, not the place, because somebody else may hold the place
  // when the time is up.
  scene.After(
      away, {fallen.who.get(), [who = fallen.who, camp = fallen.camp](Scene& later) { StandAgain(later, who, camp); }});
}

void Falls(SceneObject& who, SceneObject* killer) {
  constexpr int64_t still = 8000;  // milliseconds after an attack in which a death counts for the attacker
  Ref<Scene> here = who.scene.Get();
  if (!here || !IsBattle(*here) || IsOver(*here)) return;
  Battle& battle = BattleOf(*here);
  // What a warrior's helper kills counts for the warrior. A death may also have no killer at all.
  SceneObject* doer = killer ? &MasterOf(*killer) : nullptr;
  Warrior* by = doer ? battle.Of(*doer) : nullptr;
  Warrior* fallen = battle.Of(who);
  if (!fallen) {
    UnitFalls(*here, who, by);
    return;
  }
  // If something other than a warrior strikes the last blow, the warrior who last hurt the fallen
  // gets the kill. Hurt at second 5 and felled by a tower at second 12 is 7000 milliseconds, so it
  // counts; from 8000 on it doesn't.
  if (!by && here->world.Now() - fallen->lastHurtAt < still)
    if (Ref<SceneObject> last = here->Find(fallen->lastHurtBy)) by = battle.Of(*last);
  WarriorFalls(*here, *fallen, by, doer ? doer->configId : 0);
}
void Strikes(SceneObject& who, SceneObject& by, int64_t) {
  constexpr int64_t angry = 4000;
  Ref<Scene> here = who.scene.Get();
  if (!here || !IsBattle(*here)) return;
  Battle& battle = BattleOf(*here);
  Warrior *struck = battle.Of(who), *striker = battle.Of(MasterOf(by));
  if (!struck || !striker) return;
  // The id is kept instead of a pointer, since the striker may be gone before Falls asks for him.
  struck->lastHurtBy = striker->who->id;
  struck->lastHurtAt = here->world.Now();
  // Blows between warriors turn the towers of the struck one's side against the striker for four
  // seconds, and each further blow renews that. Distance and way aren't checked here.
  for (auto& [id, unit] : battle.units)
    if (unit.kind == Unit::Tower && unit.camp == struck->camp) {
      unit.avenges = striker->who->id;
      unit.until = here->world.Now() + angry;
    }
}
}  // namespace

Warrior* Battle::Of(const SceneObject& who) {
  auto found = std::ranges::find_if(warriors, [&](const Warrior& each) { return each.who.get() == &who; });
  return found == warriors.end() ? nullptr : &*found;
}
// True only after Began has filled the places, so events before that are ignored.
bool IsBattle(Scene& scene) { return !scene.State<Battle>().warriors.empty(); }
Battle& BattleOf(Scene& scene) { return scene.State<Battle>(); }
const Place::Spot& SeatOf(const Scene& scene, int camp) { return scene.place.Spawn(camp == RedSide ? "red" : "blue"); }

ANSWERS {
  Event(Named::ThreeFords, {.sides = Sides::Two, .mayCome = [](Player& p, const RuleCfg&) {
    return IsMatched(p);
  }, .began = Began, .came = IsBack, .prizes = [](Scene& scene, Player& p, const RuleCfg&, bool won) {
    // The winning side follows from this one player: a winner on red or a loser on blue means red,
    // the other two cases blue. The count of prizes keeps later players from finishing the battle
    // again.
    if (IsOver(scene) && BattlePrizes::Of(scene).Count() == 0)  // for battles that a server command has ended
      FinishBattle(scene, won == (p.Get(prop::Camp) == RedSide) ? RedSide : BlueSide);
    return PrizesOfBattle(scene, p, won);
  }, .ended = [](Scene& scene, Player& p, const RuleCfg&, bool won) {
    CountBattle(scene, p, won);
  }, .side = [](Player& p) {
    for (const Entrant& each : TakeEntrants(p.world))
      if (each.guid == p.guid) return each.camp;
    // Whoever isn't among the entrants is put on the red side.
    return RedSide;
  }});
  On<RaiseOwnMerit>([](Player& p) {
    Warrior* warrior = p.scene && IsBattle(*p.scene.Get()) ? BattleOf(*p.scene.Get()).Of(p) : nullptr;
    if (warrior) RaiseMerit(*warrior);
  });
  On<GiveSignal>([](Player& p, const GiveSignal& his) {
    constexpr int kinds = 3;
    constexpr int64_t rest = 4500;  // milliseconds; a little less than clients wait
    Warrior* warrior = p.scene && IsBattle(*p.scene.Get()) ? BattleOf(*p.scene.Get()).Of(p) : nullptr;
    // A signal outside 1 to 3 is dropped before the time is noted, so it doesn't delay the next
    // valid one.
    if (!warrior || his.signal < 1 || his.signal > kinds || p.world.Now() - warrior->lastSignal < rest) return;
    warrior->lastSignal = p.world.Now();
    // Players are told by message, which places with guid 0 don't get; Call passes the signal on
    // to the battle itself.
    for (Warrior& mate : BattleOf(*p.scene.Get()).warriors)
      if (mate.guid && mate.camp == warrior->camp) mate.who->Send(SignalGiven{his.signal, p.name});
    Call(*p.scene.Get(), *warrior, his.signal);
  });
  Word("fordway: destroys the enemy's towers on the middle way, up to the heart", [](Player& p, Args) {
    constexpr int middle = 1;
    if (!p.scene || !IsBattle(*p.scene.Get())) throw std::runtime_error("he is in no battle");
    Battle& battle = BattleOf(*p.scene.Get());
    // Each tower dies as it would in play, by way of Falls and UnitFalls, until none is left on
    // this way. The Ref holds the object while it dies.
    while (Unit* tower = OutmostTower(battle, p.Get(prop::Camp) == RedSide ? BlueSide : RedSide, middle))
      Ref<SceneObject>(&tower->Who())->Die();
  });
  Word("heart PERCENT: sets the health of the heart on the player's side", [](Player& p, Args a) {
    Unit* heart = p.scene && IsBattle(*p.scene.Get()) ? HeartOf(BattleOf(*p.scene.Get()), p.Get(prop::Camp)) : nullptr;
    if (!heart) throw std::runtime_error("he has none");
    SceneObject& who = heart->Who();
    // Lose takes a difference: for 50 percent of 1,000 with 800 left, the heart loses 300.
    Lose(who, who.Get(prop::HP) - int64_t(Total(who, "MaxHP") * a.Int(0) / 100), nullptr);
  });
  When(Killed, Falls);
  When(Hurt, Strikes);
  When(SceneLeft, [](Player& p, Scene& scene) {
    if (p.IsLed() || !IsBattle(scene) || IsOver(scene) || !BattleOf(scene).Of(p)) return;
    CountLeaving(p);
    StandIn(scene, p, true);
  });
  When(WentAway, Await);
}

}  // namespace sandbox
