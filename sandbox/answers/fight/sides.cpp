/*
 * Decides whether one scene object may attack or support another. IsEnemy and IsFriend first
 * replace both sides by their masters, so that an ally or a cart counts as the player it belongs
 * to. Two players are then judged by the PK mode of the first one, all other pairs by their camps.
 * The answer therefore depends on the order of the arguments. Masters are found by name, so a
 * renamed player's name must also change in what belongs to them.
 */
#include "sandbox/answers/fight/sides.h"

#include "records/scenes.h"
#include "records/sides.h"
#include "sandbox/answers/answers.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "tables/npcs.h"
#include "tables/scenes.h"

namespace sandbox {
namespace {
using enum PK_MODE;
using enum CAMP_TYPE;

bool IsPerson(const SceneObject& who) { return who.configId == 0; }
CAMP_TYPE CampOf(const SceneObject& who) { return CAMP_TYPE(who.Get(prop::Camp)); }

bool Talks(const SceneObject& who) {
  auto row = FindNpc(who.configId);
  return row && (row->Script == "funcnpc" || row->Script == "GatherNpc" || row->Script == "FlowNpc");
}

// The value must be at least 1: two players who both have TeamID 0 are not mates.
bool IsSame(const SceneObject& a, const SceneObject& b, std::string_view property) {
  return a.Long(property) >= 1 && a.Long(property) == b.Long(property);
}
bool AreMates(const SceneObject& a, const SceneObject& b) {
  return IsSame(a, b, "TeamID") || IsSame(a, b, "GuildGuid");
}

// Returns the relation between two camps if the scene defines it.
std::optional<CAMP_RELATION> RelationOf(const SceneObject& self, const SceneObject& target) {
  // The first row for this pair decides, and only in this direction. A value out of range counts
  // as undefined, so callers fall back on their defaults.
  for (const CampRelations& its : CampRelations::Of(self.scene.Get()))
    if (its.camp == self.Get(prop::Camp) && its.otherCamp == target.Get(prop::Camp))
      return its.relation >= CAMP_RELATION_ENEMY && its.relation <= CAMP_RELATION_NEUTRALITY
          ? std::optional(CAMP_RELATION(its.relation))
          : std::nullopt;
  return std::nullopt;
}

bool AreFoesByCamp(const SceneObject& self, const SceneObject& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return false;
  if (auto relation = RelationOf(self, target)) return relation == CAMP_RELATION_ENEMY;
  if (IsPerson(self)) return other != CAMP_NPC_FRIEND && other != CAMP_NPC_NEUTRALITY;
  if (IsPerson(target)) return own != CAMP_NPC_FRIEND && own != CAMP_NPC_NEUTRALITY;
  return own != CAMP_NPC_NEUTRALITY && other != CAMP_NPC_NEUTRALITY;
}
// Not the opposite of AreFoesByCamp: a player and a neutral NPC are neither foes nor allies by
// default.
bool AreAlliesByCamp(const SceneObject& self, const SceneObject& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return true;
  if (auto relation = RelationOf(self, target)) return relation == CAMP_RELATION_FRIEND;
  return IsPerson(self) ? other == CAMP_NPC_FRIEND : IsPerson(target) && own == CAMP_NPC_FRIEND;
}

bool IsProtected(const SceneObject& player) {
  const Scene& here = *player.scene.Get();
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(here.Get(prop::MainID));
  // A level of 1 or more in the scene itself overrides the table. With 0 there and 30 in the
  // table, players up to level 30 are protected, and those from 31 are not.
  const int level = here.Get(prop::ProtectLevel) >= 1 ? here.Get(prop::ProtectLevel) : row ? row->ProtectLevel : 0;
  return player.Get(prop::PKArea) > 0 || player.Get(prop::Level) <= level;
}
}  // namespace

// Returns `who` itself if it names no master or the master isn't in this scene; it is then judged
// by its own camp.
SceneObject& MasterOf(SceneObject& who) {
  Ref<Scene> here = who.scene.Get();
  const std::string master = IsPerson(who) ? "" : who.Get(prop::Master);
  if (here && !master.empty())
    for (auto& player : here->Players())
      if (player->name == master) return *player;
  return who;
}

static bool IsEnemyOf(SceneObject& self, SceneObject& target) {
  // After MasterOf, a player and their own ally are the same object, so they can't be enemies.
  if (&self == &target || Talks(self) || Talks(target)) return false;
  if (!IsPerson(self) || !IsPerson(target)) return AreFoesByCamp(self, target);
  if (IsProtected(self) || IsProtected(target)) return false;
  switch (PK_MODE(self.Get(prop::PKMode))) {
    case PK_MODE_PEACE: return false;
    case PK_MODE_FRIEND: return !AreMates(self, target);
    case PK_MODE_INVADE:
    case PK_MODE_GUARD: return !IsSame(self, target, "ServerID");
    case PK_MODE_CAMP: return AreFoesByCamp(self, target);
    default: return true;
  }
}

static bool IsFriendOf(SceneObject& self, SceneObject& target) {
  if (&self == &target) return true;
  if (!IsPerson(self) || !IsPerson(target)) return AreAlliesByCamp(self, target);
  switch (PK_MODE(self.Get(prop::PKMode))) {
    case PK_MODE_PEACE: return true;
    case PK_MODE_FRIEND: return AreMates(self, target);
    case PK_MODE_INVADE:
    case PK_MODE_GUARD: return IsSame(self, target, "ServerID");
    case PK_MODE_CAMP: return AreAlliesByCamp(self, target);
    default: return false;
  }
}
// True if a player may attack this cart. Monsters never do. Much stronger players can't, and nobody can attack a cart
// that was robbed already.
static bool MayRob(const SceneObject& self, const SceneObject& cart) {
  auto kind = FindNpc(cart.configId);
  // If `Protected` is 5, a cart of level 40 can be attacked by players up to level 45. Weaker
  // players pass, because their difference is negative.
  return IsPerson(self) && kind && cart.Get(prop::EscortState) == 1 && cart.Get(prop::Level) >= kind->ProtectedLevel &&
      self.Get(prop::Level) - cart.Get(prop::Level) <= kind->Protected;
}
bool IsEnemy(SceneObject& self, SceneObject& target) {
  const bool isCart = !IsPerson(target) && target.Get(prop::EscortState) > 0;
  // MayRob needs the cart itself, since its master has neither its level nor its EscortState. The
  // owners must still be enemies.
  return (!isCart || MayRob(MasterOf(self), target)) && IsEnemyOf(MasterOf(self), MasterOf(target));
}
bool IsFriend(SceneObject& self, SceneObject& target) { return IsFriendOf(MasterOf(self), MasterOf(target)); }

ANSWERS {
  When(Renamed, [](Player& p, const std::string& before) {  // the player's cart and ally keep their owner
    Ref<Scene> here = p.scene.Get();
    if (!here) return;
    for (auto& who : here->Objects())
      for (const char* whose : {"Master", "Owner"})
        if (!IsPerson(*who) && who->Text(whose) == before) who->Set(whose, p.name);
  });
}

}  // namespace sandbox
