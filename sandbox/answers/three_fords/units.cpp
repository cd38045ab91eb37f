/*
 * Sets up the battlefield, moves its units and settles what happens when something falls.
 * PlaceUnits fills the scene once and starts the timers for waves and toads, each call of
 * MoveUnits lets the units fight or walk, and UnitFalls pays merit and ends the battle with a
 * heart. Towers, hearts and marchers have a Unit in the battle's map under their object ID, while
 * wolves and toads have none, which is how UnitFalls tells them apart. A unit in that map counts
 * as standing, so it must be erased before Guard runs again.
 */
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/three_fords/battle.h"

// Towers, hearts and marchers. Wave after wave, the marchers of both sides follow the three ways and fight enemies that
// they meet. Towers attack enemies within reach. Whatever lies behind a standing tower can't be hurt.
namespace sandbox {
namespace {
constexpr const char* WayNames[Ways] = {"_west", "", "_east"};
constexpr const char* PatrolNames[Ways] = {"west", "middle", "east"};
constexpr int BothSides[] = {RedSide, BlueSide};
constexpr float MarcherSees = 8;
constexpr int Towers = 21811, Hearts = 21813, Spears = 21821, Lanterns = 21823;  // red; blue has the next ID
constexpr int TowerBolt = 110671, SpearThrust = 110672, LanternBolt = 110673;
constexpr int GreatToad = 21831, SmallToad = 21832, Wolf = 21833;

const char* ColorOf(int camp) { return camp == RedSide ? "red" : "blue"; }

Ref<SceneObject> Set(Scene& scene, int config, Vec3 at, int camp, const std::string& shownAs = "") {
  // units get stronger during the battle
  const int minutes = int((scene.world.Now() - scene.Get(prop::StartTime)) / 60'000),
            level = BattleOf(scene).level + 2 * minutes;
  const float orient = ToOrient(camp == BlueSide ? 0.0f : 180.0f);
  Ref<SceneObject> who =
      scene.Add(config, at, orient, {{"Level", level}, {"HPRatio", 100}, {"MoveSpeed", 2.6f}, {"Camp", camp}});
  // Objects without a name, such as marchers, get no row in the list of battle objects.
  if (!shownAs.empty())
    BattleObjects::Of(scene).Put({.object = who->id,
        .name = shownAs,
        .config = config,
        .x = at.x,
        .z = at.z,
        .health = 100,
        .camp = camp,
        .status = 1});
  return who;
}
Unit& AddUnit(Scene& scene, int config, Vec3 at, int camp, Unit::Kind kind, const std::string& shownAs = "") {
  // The reference that this returns points into the battle's map. Callers use it to fill in the
  // way, and the place or the turns.
  Ref<SceneObject> who = Set(scene, config, at, camp, shownAs);
  FightsIn(scene).monsters.erase(who->id);  // it decides by itself, see MoveUnits
  Unit& unit = BattleOf(scene).units[who->id];
  unit.fighter.who = who;
  unit.kind = kind;
  unit.camp = camp;
  return unit;
}

// Protects towers and hearts behind a standing tower.
void Guard(Scene& scene) {
  Battle& battle = BattleOf(scene);
  for (auto& [id, unit] : battle.units) {
    bool isSafe = false;
    // Place 1 is the outer tower and place 2 the inner one. Outer towers are never protected, and
    // an inner one only depends on the outer tower of its own side and way.
    if (unit.kind == Unit::Tower && unit.place == 2)
      isSafe = std::ranges::any_of(battle.units, [&](auto& other) {
        return other.second.kind == Unit::Tower && other.second.camp == unit.camp && other.second.way == unit.way &&
            other.second.place == 1;
      });
    if (unit.kind == Unit::Heart) {  // until one of the ways to it is open
      // Counts the inner towers of all ways together. The loss of a single one makes the count
      // differ from Ways and opens the heart.
      const auto inner = std::ranges::count_if(battle.units, [&](auto& other) {
        return other.second.kind == Unit::Tower && other.second.camp == unit.camp && other.second.place == 2;
      });
      isSafe = inner == Ways;
    }
    // Written only if it changes. For marchers this is 0, as neither case above applies to them.
    if (unit.Who().Get(prop::CantBeAttack) != int(isSafe)) unit.Who().Set(prop::CantBeAttack, int(isSafe));
  }
}

bool SendWave(Scene& scene) {
  if (IsOver(scene)) return false;
  for (int camp : BothSides)
    for (int way = 0; way < Ways; ++way) {
      auto& patrols = scene.place.patrols;
      auto patrol =
          std::ranges::find(patrols, Format("march_{0}_{1}", {ColorOf(camp), PatrolNames[way]}), &Place::Patrol::name);
      // A way without a patrol of that name, such as "march_red_west", gets no marchers, and the
      // others still do.
      if (patrol == patrols.end()) continue;
      // Two spears and a lantern stand in a slanted row so that they don't overlap: x is shifted
      // by -1.1, 0 and 1.1, and z by 0, 0.8 and 1.6 for red or the negative of that for blue.
      for (int i = 0; i < 3; ++i) {
        const int kind = i < 2 ? Spears : Lanterns;
        const Vec3 at =
            patrol->points.front() + Vec3(float(i - 1) * 1.1f, 0, camp == RedSide ? float(i) * 0.8f : -float(i) * 0.8f);
        Unit& unit = AddUnit(scene, kind + (camp == BlueSide), at, camp, Unit::Marcher);
        unit.way = way;
        // The marchers already start at the first point, so only the later ones are turns to walk
        // to.
        unit.turns.assign(patrol->points.begin() + 1, patrol->points.end());
      }
    }
  return true;
}

Ref<SceneObject> ChooseFoe(Scene& scene, Unit& unit) {
  const Battle& battle = BattleOf(scene);
  const SceneObject& self = unit.Who();
  const float sees = unit.kind == Unit::Tower ? TowerLight : MarcherSees;
  // Until that time, the foe to avenge goes before nearer ones. If it is gone, can't be hurt or is
  // out of sight, the usual search follows.
  if (unit.until > scene.world.Now())
    if (Ref<SceneObject> who = scene.Find(unit.avenges);
        who && CanBeHurt(*who) && glm::distance(who->at, self.at) < sees)
      return who;
  Ref<SceneObject> best;
  float least = sees;
  for (auto& who : scene.Objects()) {
    const int camp = who->Get(prop::Camp);
    // Wolves and toads have camp 0, so units neither attack them nor stop for them.
    if (camp == unit.camp || (camp != RedSide && camp != BlueSide) || !CanBeHurt(*who)) continue;
    const bool isPlayer = who->configId == 0;
    // Units are measured from their edge: one of radius 2 at a distance of 9 counts as 7 away and
    // is seen by a marcher that sees 8.
    const float far = glm::distance(who->at, self.at) - (battle.units.contains(who->id) ? RadiusOf(*who) : 0);
    if (far >= sees) continue;
    // The extra puts each player behind any unit in sight. If a marcher sees 8, a player at 1
    // counts as 9 and loses to a unit at 7. The check for an empty best is needed below, since a
    // player's count never gets under the initial least.
    const float counts = far + (isPlayer ? sees : 0);  // players are attacked last
    if (!best || counts < least) {
      best = who;
      least = counts;
    }
  }
  return best;
}

void Warn(Scene& scene, Unit& tower, SceneObject& who) {  // shows how far the tower reaches
  constexpr int again = 6000;
  auto* player = dynamic_cast<Player*>(&who);
  // The time is kept by who is warned and not by tower, so a player who is in reach of two towers
  // gets one message in 6000 ms, not two.
  int64_t& last = BattleOf(scene).warned[who.id];
  if (!player || !player->client || scene.world.Now() - last < again) return;
  last = scene.world.Now();
  player->Send(TowerRange{tower.Who().id});
}

void Move(Scene& scene, Unit& unit) {
  SceneObject& self = unit.Who();
  if (unit.kind == Unit::Heart || self.Get(prop::Dead) || IsStunned(self) || CastOf(self)) return;
  // Fighting goes before walking: a marcher keeps its turns while it has a foe, and goes on from
  // there afterwards.
  if (Ref<SceneObject> foe = ChooseFoe(scene, unit)) {
    if (unit.kind == Unit::Tower) Warn(scene, unit, *foe);
    // Lanterns have the highest IDs of all units, so this is true for those of both colors and
    // false for spears.
    const bool throws = self.configId >= Lanterns;
    return unit.fighter.Fight(*foe, unit.kind == Unit::Tower ? TowerBolt : throws ? LanternBolt : SpearThrust, 0);
  }
  while (!unit.turns.empty() && glm::distance(self.at, unit.turns.front()) < 1.5f) unit.turns.erase(unit.turns.begin());
  // Turns closer than 1.5 have been dropped by now, so the unit heads for the next one. Towers
  // have no turns and stay where they are.
  if (!unit.turns.empty()) Step(self, unit.turns.front(), 0);
}

// A boss gives the winning side strength for a while. It returns later.
void BeastFalls(Scene& scene, SceneObject& who, Warrior& by) {
  constexpr int strong = 8330014;
  const bool isGreat = who.configId == GreatToad, isSmall = who.configId == SmallToad;
  const int merit = isGreat ? 60 : isSmall ? 30 : 12;
  // A toad rewards the whole side, any other beast only the warrior who felled it. Dead warriors
  // get the merit too, but not the buff.
  for (Warrior& each : BattleOf(scene).warriors)
    if (each.camp == by.camp && (isGreat || isSmall || &each == &by)) {
      GainMerit(scene, each, merit);
      if ((isGreat || isSmall) && !each.who->Get(prop::Dead)) AddBuff(*each.who, strong, isGreat ? 90 : 45);
    }
  auto objects = BattleObjects::Of(scene);
  objects.Set(objects.IndexOf(who.id), &BattleObjects::status, 0);
  scene.After(isGreat ? 180
          : isSmall   ? 120
                      : 50,
      {&scene, [config = who.configId, id = who.id](Scene& later) {
    // The entry of the fallen beast still holds its home, which is copied before the entry is
    // erased. Without an entry nothing returns. The new beast gets the level of that later time,
    // so it can be stronger than the old one.
    auto& monsters = FightsIn(later).monsters;
    auto fallen = monsters.find(id);
    if (IsOver(later) || fallen == monsters.end()) return;
    const Vec3 home = fallen->second.home;
    const auto row = BattleObjects::Find(later, id);
    monsters.erase(fallen);
    BattleObjects::Of(later).RemoveOf(id);
    Set(later, config, home, 0, row ? row->name : "");
  }});
}
}  // namespace

// Returns the marcher with the fewest turns left, whatever its distance to the next one, or null
// if none of that side is on the way.
Unit* FrontOf(Battle& battle, int camp, int way) {
  Unit* front = nullptr;
  for (auto& [id, unit] : battle.units)
    if (unit.kind == Unit::Marcher && unit.camp == camp && unit.way == way &&
        (!front || unit.turns.size() < front->turns.size()))
      front = &unit;
  return front;
}
// Returns the standing tower with the lowest place: the outer one, then the inner one, then null.
Unit* OutmostTower(Battle& battle, int camp, int way) {
  Unit* outmost = nullptr;
  for (auto& [id, unit] : battle.units)
    if (unit.kind == Unit::Tower && unit.camp == camp && unit.way == way && (!outmost || unit.place < outmost->place))
      outmost = &unit;
  return outmost;
}
Unit* HeartOf(Battle& battle, int camp) {
  for (auto& [id, unit] : battle.units)
    if (unit.kind == Unit::Heart && unit.camp == camp) return &unit;
  return nullptr;
}

void PlaceUnits(Scene& scene) {
  for (int camp : BothSides) {
    const std::string color = ColorOf(camp);
    for (int way = 0; way < Ways; ++way)
      for (int place : {1, 2}) {
        // The spawn names include the way, as in "tower_red_west1", and the middle has none:
        // "tower_red1". The shown name leaves the way out for all three.
        Unit& tower = AddUnit(scene, Towers + (camp == BlueSide),
            scene.place.Spawn(Format("tower_{0}{1}{2}", {color, WayNames[way], place})).at, camp, Unit::Tower,
            Format("tower_{0}{1}", {color, place}));
        tower.way = way;
        tower.place = place;
      }
    AddUnit(scene, Hearts + (camp == BlueSide), scene.place.Spawn("barracks_" + color + "3").at, camp, Unit::Heart,
        "barracks_" + color + "3");
    for (const char* wild : {"_west", "_east"}) {
      const Vec3 at = scene.place.Spawn("camp_" + color + wild).at;
      // Only the first wolf of a pair has a name, so a camp is listed once.
      Set(scene, Wolf, at + Vec3(1.2f, 0, 0), 0, "wolf");
      Set(scene, Wolf, at - Vec3(1.2f, 0, 0), 0);
    }
  }
  // Runs after all towers are placed, since an inner tower is protected only if its outer one is
  // already in the map.
  Guard(scene);
  constexpr double firstWave = 4, waves = 30, toads = 60;
  scene.After(firstWave, [](Scene& later) { later.Every(waves, SendWave); });
  scene.After(toads, [](Scene& later) {
    if (IsOver(later)) return;
    Set(later, GreatToad, later.place.Spawn("boss1").at, 0, "boss1");
    Set(later, SmallToad, later.place.Spawn("boss2").at, 0, "boss2");
  });
}

bool MoveUnits(Scene& scene) {
  if (IsOver(scene)) return false;
  Battle& battle = BattleOf(scene);
  // The IDs are copied and looked up again one by one, because a unit that acts can fell others
  // and so change the map during the loop.
  std::vector<int64_t> ids;
  for (auto& [id, unit] : battle.units) ids.push_back(id);
  if (FightsIn(scene).isOn && !FightsIn(scene).isTruce)
    for (int64_t id : ids)
      if (auto unit = battle.units.find(id); unit != battle.units.end()) Guarded([&] { Move(scene, unit->second); });
  return true;
}

// Returns true if a unit of the battle fell and false for other objects. Without a warrior in by,
// nobody gets the credit of the kill, but enemies nearby still get their half.
bool UnitFalls(Scene& scene, SceneObject& who, Warrior* by) {
  constexpr double ruins = 3;
  constexpr float near = 12;
  Battle& battle = BattleOf(scene);
  auto found = battle.units.find(who.id);
  if (found == battle.units.end()) {
    if (by) BeastFalls(scene, who, *by);
    return false;
  }
  // A copy, because erasing destroys the entry and its camp, kind and way are needed below.
  const Unit unit = found->second;
  battle.units.erase(found);
  scene.After(ruins, {&who, [&who](Scene& later) { later.Remove(&who); }});
  const int merit = unit.kind == Unit::Marcher ? 8 : 60;
  // Only the other side gains. For a tower the one who felled it gets 60 from any distance, and
  // others closer than 12 get 30; for a marcher it is 8 and 4.
  for (Warrior& each : battle.warriors)  // others nearby get half
    if (each.camp != unit.camp && (&each == by || glm::distance(each.who->at, who.at) < near))
      GainMerit(scene, each, &each == by ? merit : merit / 2);
  if (unit.kind == Unit::Marcher) return true;

  auto objects = BattleObjects::Of(scene);
  objects.Set(objects.IndexOf(who.id), &BattleObjects::status, 0);
  if (unit.kind == Unit::Tower) scene.Send(TowerLost{.camp = unit.camp});
  if (by) {
    ++by->towers;
    // The row in the ranks is the warrior's index, so by must point into battle.warriors.
    BattleRanks::Of(scene).Set(int(by - battle.warriors.data()), &BattleRanks::towers, by->towers);
    scene.Send(UnitFelled{.unit = who.configId, .by = by->name});
  }
  // The side that lost its heart loses the battle. After a tower, what stood behind it may now be
  // open.
  if (unit.kind == Unit::Heart) FinishBattle(scene, unit.camp == RedSide ? BlueSide : RedSide);
  else Guard(scene);
  return true;
}

}  // namespace sandbox
