/*
 * Creates players without a client and acts for them. BringWanderer puts one into a scene and
 * starts Think, which plans its own next call through the scene every 0.4 seconds. In each call he
 * may stand up, fight the nearest foe, or else walk to the first player who has a client. The
 * chain ends when he has no scene, or when he leaves after being alone too long.
 */
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/tricks.h"

// Who has joined a team to fill it up is a player like any other, whom the server leads: he keeps near the others, and goes
// for whatever they fight.
namespace sandbox {
namespace {
constexpr double Beat = 0.4;  // seconds between his thoughts

struct Led : Object {
  explicit Led(const Ref<Player>& self) : self(self) {}
  const Ref<Player> self;
  size_t blows = 0;
  int alone = 0, down = 0;  // for so many thoughts
};

Ref<SceneObject> NearestFoe(Player& p, Scene& here) {
  Ref<SceneObject> nearest;
  for (auto& [id, monster] : FightsIn(here).monsters)
    if (monster.IsFighting() && CanBeHurt(*monster.who) && IsEnemy(p, *monster.who) && (!nearest || glm::distance(p.at, monster.who->at) < glm::distance(p.at, nearest->at)))
      nearest = monster.who;
  return nearest;
}
void GoTo(Player& p, Vec3 to, float until) {
  const float left = glm::distance(p.at, to), step = float(SpeedOf(p) * Beat);
  // Stops at `until` instead of walking past it. With until 3 and a step of 2, a distance of 10
  // gives a walk of 2; a distance of 4 gives 1 and marks the walk as the last.
  if (left > until) p.Walk(p.at + (to - p.at) * (std::min(step, left - until) / left), left - step <= until);
}
void Fight(Led& who, SceneObject& foe) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(who.self->Int("Faction"));
  if (!style || style->AttackList.empty()) return;
  const int skill = style->AttackList[who.blows % style->AttackList.size()];
  auto row = ConfigManager::Get<SkillMainCfgLoader>()->GetValue(skill);
  const float reach = (row ? row->ShapeX : 2) + RadiusOf(foe);
  // He goes on to 80 percent of his reach, so a foe who moves a little is still within it.
  if (glm::distance(who.self->at, foe.at) > reach) return GoTo(*who.self, foe.at, reach * 0.8f);
  who.self->orient = OrientTowards(who.self->at, foe.at);
  // The next skill of the list follows only after a cast has begun; otherwise the same one is
  // tried again.
  if (Cast::Begin(*who.self, skill, {&foe})) ++who.blows;
}

void Think(const Ref<Led>& who) {
  // Counted in thoughts: 150 / 0.4 = 375 without a player, and 10 / 0.4 = 25 lying dead.
  constexpr int Patience = int(150 / Beat), Breath = int(10 / Beat);
  Player& self = *who->self;
  Ref<Scene> here = self.scene.Get();
  if (!here) return;
  const auto players = here->Players();
  auto leader = std::ranges::find_if(players, [](auto& player) { return player->client; });
  who->alone = leader == players.end() ? who->alone + 1 : 0;
  if (who->alone > Patience) return here->Leave(who->self);  // nobody comes back any more
  who->down = self.Int("Dead") ? who->down + 1 : 0;
  if (who->down > Breath) StandUp(self, 0.5);
  if (!self.Int("Dead") && !CastOf(self)) {
    if (Ref<SceneObject> foe = NearestFoe(self, *here)) Fight(*who, *foe);
    else if (leader != players.end()) GoTo(self, (*leader)->at, 3);
  }
  here->After(Beat, [who](Scene&) { Think(who); });
}
}  // namespace

Mate Wanderer(const Player& like, int number) {
  const char* names[] = {"Shen Yue", "Gu Feng", "Bai Lu"};
  const int keys[] = {6, 1, 5}, professions[] = {2, 1, 1};
  const size_t which = size_t(number) % std::size(names);
  // The guid is below 0, which marks a wanderer, and differs for each number. Number 4 gives guid
  // -5 and the second name, since 4 % 3 = 1.
  return {-1 - number, names[which], keys[which], like.Int("Level"), professions[which], 0};
}
void BringWanderer(Scene& scene, const Mate& mate, int team, Vec3 at) {
  Ref<Player> self = New<Player>(scene.world, "", mate.name, 0, mate.guid, mate.roleKey);
  self->Set({{"Level", mate.level}, {"TeamID", team}, {"CutePet", 0}, {"Head", scene.world.tables.roles.at(mate.roleKey).heads.front()}});
  self->Enter(scene, scene.FreePlace(at), 0);
  self->Ready();
  StrengthenPlayer(*self);
  Think(New<Led>(self));
}

}  // namespace sandbox
