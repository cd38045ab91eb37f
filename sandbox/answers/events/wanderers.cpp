#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "tables/tricks.h"

// Players that the server controls, to fill up teams and fights. With players at their side, they follow them and
// attack the same target. In contests, they attack the nearest enemy.
namespace sandbox {
namespace {
constexpr double Thought = 0.4;  // seconds between two decisions
using enum PK_MODE;

struct Led : Object {
  Led(const Ref<Player>& self, Aim (*aims)(Player&)) : self(self), aims(aims) {}
  const Ref<Player> self;
  Aim (*const aims)(Player&);
  std::vector<Vec3> way;  // turns of the path
  std::map<int, int64_t> readyAt;  // when each skill can be used again
  size_t blows = 0;
  int alone = 0, down = 0;  // how many decisions it has been alone, or dead
};

Ref<SceneObject> NearestFoe(Player& p, Scene& here) {
  Fights& fights = FightsIn(here);
  const bool isContest = PK_MODE(p.Get(prop::PKMode)) != PK_MODE_PEACE;
  auto isFoe = [&](const Ref<SceneObject>& who) {
    if (!CanBeHurt(*who) || fights.newcomers.contains(who->id) || !IsEnemy(p, *who)) return false;
    auto monster = fights.monsters.find(who->id);
    return isContest || (monster != fights.monsters.end() && monster->second.IsFighting());
  };
  Ref<SceneObject> nearest;
  for (auto& who : here.Objects())
    if (isFoe(who) && (!nearest || glm::distance(p.at, who->at) < glm::distance(p.at, nearest->at))) nearest = who;
  return nearest;
}
void GoTo(Led& who, Vec3 to, float until) {
  Player& p = *who.self;
  const Paths& paths = p.scene->place.paths;
  constexpr float moved = 2;  // metres that the target may move before the path is calculated again
  if (paths.IsFree(p.at, to)) who.way = {to};
  else if (who.way.empty() || glm::distance(who.way.back(), to) > moved) who.way = paths.Find(p.at, to);
  float step = float(SpeedOf(p) * Thought);
  while (!who.way.empty()) {
    const Vec3 turn = who.way.front();
    const bool isLast = who.way.size() == 1;
    const float left = glm::distance(p.at, turn), most = isLast ? left - until : left;
    if (most <= 0.05f) {
      if (isLast) return;
      who.way.erase(who.way.begin());
      continue;
    }
    return p.Walk(p.at + (turn - p.at) * (std::min(step, most) / left), isLast && left - step <= until);
  }
}
// Chooses a skill of the fighting style that is ready and reaches the enemy. Plain attacks are used between skills.
int ChooseSkill(Led& who, SceneObject& foe) {
  constexpr int forEnemies = 0, held = 5, breath = 2500;
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(who.self->Get(prop::Faction));
  if (!style || style->AttackList.empty()) return 0;
  const int64_t now = who.self->world.Now();
  if (auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style->TricksID);
      skills && who.readyAt[0] <= now)
    for (const TricksPropCfg& own : *skills) {
      auto skill = FindSkill(own.SkillID);
      if (!skill || own.passive || skill->FightStyle != forEnemies || skill->SkillUseType == held ||
          skill->CoolDownTime <= 0)
        continue;
      if (who.readyAt[own.SkillID] > now || glm::distance(who.self->at, foe.at) > skill->ShapeX + RadiusOf(foe))
        continue;
      who.readyAt[own.SkillID] = now + skill->CoolDownTime;
      who.readyAt[0] = now + breath;
      return own.SkillID;
    }
  return style->AttackList[who.blows % style->AttackList.size()];
}
void Fight(Led& who, SceneObject& foe) {
  const int skill = ChooseSkill(who, foe);
  if (!skill) return;
  auto row = FindSkill(skill);
  const float reach = (row ? row->ShapeX : 2) + RadiusOf(foe);
  if (glm::distance(who.self->at, foe.at) > reach) return GoTo(who, foe.at, reach * 0.8f);
  who.self->orient = OrientTowards(who.self->at, foe.at);
  if (Cast::Begin(*who.self, skill, {&foe})) ++who.blows;
}

bool Think(const Ref<Led>& who) {  // false once it has left
  constexpr int Patience = int(150 / Thought), Breath = int(10 / Thought);
  Player& self = *who->self;
  Ref<Scene> here = self.scene.Get();
  if (!here) return false;
  const auto players = here->Players();
  const bool isAlone = !here->goesOn && std::ranges::none_of(players, [](auto& player) { return player->client; });
  auto leader = std::ranges::find_if(
      players, [&](auto& player) { return !player->IsLed() && player->Get(prop::Camp) == self.Get(prop::Camp); });
  who->alone = isAlone ? who->alone + 1 : 0;
  if (who->alone > Patience) return here->Leave(who->self), false;  // no player will return
  who->down = self.Get(prop::Dead) ? who->down + 1 : 0;
  if (who->down > Breath && FightsIn(*here).mends) StandUp(self, 0.5);
  if (!self.Get(prop::Dead) && !CastOf(self) && !FightsIn(*here).isTruce && FightsIn(*here).isOn) {
    const Aim aim = who->aims ? who->aims(self) : Aim{NearestFoe(self, *here)};
    if (aim.foe) Fight(*who, *aim.foe);
    else if (who->aims) GoTo(*who, aim.place, 0.5f);
    else if (leader != players.end()) GoTo(*who, (*leader)->at, 3);
  }
  return true;
}

struct Outside {  // the player's side before visiting this place
  FIELD(int, isChanged);
  FIELD(int, camp);
  FIELD(int, mode);
  FIELD(int, visited);  // ID of the place; 0: an event, whose scene may be gone when the player returns
};
void TakeOldSide(Player& p) {
  Outside& before = p.State<Outside>();
  if (std::exchange(before.isChanged, 0)) p.Set({{"Camp", before.camp}, {"PKMode", before.mode}});
}
void KeepOldSide(Player& p) {
  if (p.State<Outside>().isChanged) return;
  const int visited = p.scene && p.scene->row.IsVisited() ? p.scene->row.id : 0;
  p.State<Outside>() = {1, p.Get(prop::Camp), p.Get(prop::PKMode), visited};
}

// Sets whom the player can attack. In a visited place the choice only holds there. Players can't attack allies in an
// event.
void ChooseMode(Player& p, const ChooseFoes& wish) {
  if (!p.scene || !AllowsMode(p.scene->Get(prop::PKMode), wish.mode)) return;
  if (const Ref<RuleCfg> event = EventOf(*p.scene.Get()); event && !IsContest(*event)) return;
  if (p.scene->row.IsVisited()) KeepOldSide(p);
  p.Set(prop::PKMode, wish.mode);
}
}  // namespace

int SideFor(const Scene& scene, Sides sides) {
  if (sides != Sides::Two) return 0;
  int red = 0, blue = 0;
  for (auto& player : scene.Players()) (player->Get(prop::Camp) == BlueSide ? blue : red) += 1;
  return blue < red ? BlueSide : RedSide;
}
void TakeSide(Player& p, Sides sides, int camp) {
  TakeOldSide(p);
  KeepOldSide(p);
  p.Set(prop::PKMode, int(sides == Sides::One ? PK_MODE_PEACE : sides == Sides::Two ? PK_MODE_CAMP : PK_MODE_KILL));
  if (camp) p.Set(prop::Camp, camp);
}

Wanderer WandererLike(const Player& p, int number) {
  constexpr std::pair<const char*, int> people[] = {{"Shen Yue", 6}, {"Gu Feng", 1}, {"Bai Lu", 5}, {"Tang Wei", 2},
      {"SummerMeadow", 7}, {"Ji Hong", 4}, {"Lin Zhou", 8}, {"MountainWind", 3}, {"He Shu", 6}};
  constexpr int names = int(std::size(people)), styles = 4;
  auto [name, roleKey] = people[number % names];
  // no wanderer has the player's own role; it becomes the other one with the same fighting style
  if (roleKey == p.Get(prop::RoleKey)) roleKey += roleKey > styles ? -styles : styles;
  constexpr double Weaker = 0.8;
  Wanderer who{name, roleKey, p.Get(prop::Level), {}, {}};
  if (number >= names) who.name += " " + std::to_string(number / names + 1);
  for (auto [property, added] : {std::pair("Atk", "AtkAdd"), {"Def", "DefAdd"}, {"MaxHP", "MaxHPAdd"}})
    if (const auto more = int64_t((Total(p, property) - p.Real(property)) * Weaker); more > 0)
      who.more.emplace_back(added, more);
  who.more.emplace_back("FightPower", int(p.Int(prop::FightPower) * Weaker));
  return who;
}

// Wanderers at a starting point face the way that it faces, towards the other side.
static float OrientAt(const Scene& scene, Vec3 at) {
  auto spot = std::ranges::find(scene.place.spawns, at, &Place::Spot::at);
  return spot == scene.place.spawns.end() ? 0 : ToOrient(spot->turn);
}

Ref<Player> Bring(Scene& scene, const Wanderer& who, Vec3 at, int camp) {
  Ref<Player> self = New<Player>(scene.world, "", who.name, 0, -1 - scene.world.NewId(), who.roleKey);
  self->Set({{"Level", who.level}, {"CutePet", 0}});
  const Ref<RuleCfg> event = EventOf(scene);
  if (event && KindOfEvent(*event).sides == Sides::Nobody) self->Set(prop::PKMode, int(PK_MODE_KILL));
  if (camp) self->Set({{"Camp", camp}, {"PKMode", int(PK_MODE_CAMP)}});
  self->Set(who.more);
  self->State<LentPower>().power = self->Get(prop::FightPower);
  for (auto [place, piece] : who.worn) self->Bag(Worn).PutAt(place, piece);
  self->Enter(scene, scene.FreePlace(at), OrientAt(scene, at));
  self->Ready();
  if (!who.worn.empty()) Grow(*self);
  StrengthenPlayer(*self);
  const Ref<Led> led = New<Led>(self, who.aims);
  scene.Every(Thought, {led.get(), [led](Scene&) { return Think(led); }});
  return self;
}

ANSWERS {
  When(SceneLeft, [](Player& p, Scene&) { TakeOldSide(p); });
  When(SceneEntered, [](Player& p) {  // for players who have lost their connection in an event
    if (EventOf(*p.scene.Get())) return;
    if (p.State<Outside>().visited != p.scene->row.id) TakeOldSide(p);
    if (const int modes = p.scene->Get(prop::PKMode); modes != 0 && !AllowsMode(modes, p.Get(prop::PKMode)))
      p.Set(prop::PKMode, int(PK_MODE_PEACE));
  });
  On<ChooseFoes>(ChooseMode);
}

}  // namespace sandbox
