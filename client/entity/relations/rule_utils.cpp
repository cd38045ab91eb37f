/*
 * Tells enemies from friends by comparing properties of the two entities' net objects and the
 * records of the current scene. IsEnemy and IsFriend sort a pair into player against player,
 * player in stronghold mode, or the rest, and pass it to the helper for that case. CanAttack adds
 * distance and the target's state to IsEnemy, and GetNearestEnemy runs it over the known entities.
 * The mode is read from `self`, so swapping the arguments can change the answer. No answer is
 * kept: a changed property counts at the next call.
 */
#include "entity/relations/rule_utils.h"

#include <limits>

#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/physics/physics.h"
#include "records/four_towns.h"
#include "records/scenes.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "tables/skills.h"

using enum PK_MODE;
using enum CAMP_TYPE;

namespace RuleUtils {
static int Int(const Entity& entity, std::string_view property) { return entity->netObject->GetPropInt(property); }
static CAMP_TYPE CampOf(const Entity& entity) { return CAMP_TYPE(Int(entity, "Camp")); }
static PK_MODE ModeOf(const Entity& entity) { return PK_MODE(Int(entity, "PKMode")); }

bool IsPlayer(const Entity& entity) { return entity && entity->IsPlayer(); }

static bool IsSame(const Entity& a, const Entity& b, std::string_view property) {
  // Values below 1 match nothing, so two players who both have team 0 don't count as mates.
  const int64_t value = a->netObject->GetPropLong(property);
  return value >= 1 && b->netObject->GetPropLong(property) == value;
}
bool IsTeamFriend(const Entity& a, const Entity& b) { return IsSame(a, b, "TeamID"); }
bool IsGuildFriend(const Entity& a, const Entity& b) { return IsSame(a, b, "GuildGuid"); }
bool IsSameServer(const Entity& a, const Entity& b) { return IsSame(a, b, "ServerID"); }
static bool AreMates(const Entity& a, const Entity& b) { return IsTeamFriend(a, b) || IsGuildFriend(a, b); }

// ---- camps

int GetCampRelationRec(int selfCamp, int targetCamp) {
  // Rows are matched in one direction: a row for camps 2 and 5 says nothing about 5 towards 2.
  for (const CampRelations& its : CampRelations::Of(NetObjectManager::Scene()))
    if (its.camp == selfCamp && its.otherCamp == targetCamp) return its.relation;
  return -2;
}
// A relation outside this range decides nothing; the callers then fall back on the camp types.
static bool IsSettled(int relation) { return relation >= CAMP_RELATION_ENEMY && relation <= CAMP_RELATION_NEUTRALITY; }

// Returns true if the cart's level is too low for the player to rob it.
static bool IsTooWeak(const Entity& self, const Entity& car) {
  // With Protected = 10, a level 50 player may rob a cart of level 40 (difference 10) but not one
  // of level 39 (11). A cart without a table row is never too weak.
  auto row = FindNpc(car->ConfigID());
  return row && (Int(car, "Level") < row->ProtectedLevel || Int(self, "Level") - Int(car, "Level") > row->Protected);
}

// Returns true if a player may attack a target of the hostile camp. Escorted carts have more protection.
static bool MayAttackHostile(const Entity& self, const Entity& target) {
  // An EscortState of 0 or less marks an ordinary target, which needs none of the checks below.
  const int escort = Int(target, "EscortState");
  if (escort <= 0) return true;
  // The owner is recognised by name, because "Master" is compared with the player's name here.
  if (target->netObject->Get(prop::Master) == self->netObject->Get(prop::Name)) return false;
  if (Int(self, "PKArea") > 0 || Int(target, "PKArea") > 0 || escort == 2 || ModeOf(self) == PK_MODE_PEACE)
    return false;
  // Friend mode spares the carts of mates. Peace mode has already been refused, and the remaining
  // modes may attack.
  return ModeOf(self) != PK_MODE_FRIEND || !AreMates(self, target);
}

// The order matters: the same camp never fights itself, then the scene's own relation wins, and
// only without one do the camp types decide. The escort checks belong to that last step, so a
// settled relation bypasses them.
static bool AreCampEnemies(const Entity& self, const Entity& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return false;
  if (int relation = GetCampRelationRec(int(own), int(other)); IsSettled(relation))
    return relation == CAMP_RELATION_ENEMY;
  if (IsPlayer(self)) {
    if (other == CAMP_NPC_FRIEND || other == CAMP_NPC_NEUTRALITY) return false;
    return other != CAMP_NPC_ENEMY || MayAttackHostile(self, target);
  }
  // From here on `self` is no player. Against a player, its own camp decides; between two others,
  // different camps fight unless one is neutral.
  if (IsPlayer(target)) return own != CAMP_NPC_FRIEND && own != CAMP_NPC_NEUTRALITY;
  return own != CAMP_NPC_NEUTRALITY && other != CAMP_NPC_NEUTRALITY;
}
static bool AreCampFriends(const Entity& self, const Entity& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return true;
  if (int relation = GetCampRelationRec(int(own), int(other)); IsSettled(relation))
    return relation == CAMP_RELATION_FRIEND;
  // This isn't the opposite of AreCampEnemies: a player and a neutral NPC are neither friends nor
  // enemies, and two NPCs of different camps aren't friends without a settled relation.
  return IsPlayer(self) ? other == CAMP_NPC_FRIEND : IsPlayer(target) && own == CAMP_NPC_FRIEND;
}

// ---- strongholds

bool InStrongHoldRange(const Entity& entity) { return Int(entity, "ITRO") > 0; }
bool IsStrongHoldNpc(const Entity& entity) { return Int(entity, "StrongholdState") > 0; }
bool IsStrongHoldOwner(int camp) {
  return StrongholdCamps::Has(NetObjectManager::Scene(), &StrongholdCamps::camp, camp);
}
// Players without a stronghold can't fight each other near one. Its owners can't fight its guards.
static bool AreAtPeace(const Entity& self, const Entity& target) {
  if (!IsPlayer(self)) return false;
  const bool isOwner = IsStrongHoldOwner(Int(self, "Camp"));
  if (!IsPlayer(target)) return IsStrongHoldNpc(target) && isOwner;
  // All four conditions must hold: if one of the players is an owner, or stands outside the range,
  // the peace is off.
  return !isOwner && !IsStrongHoldOwner(Int(target, "Camp")) && InStrongHoldRange(self) && InStrongHoldRange(target);
}
static bool AreStrongholdEnemies(const Entity& self, const Entity& target) {
  return !AreAtPeace(self, target) && CampOf(self) != CampOf(target);
}
static bool AreStrongholdFriends(const Entity& self, const Entity& target) {
  return AreAtPeace(self, target) || CampOf(self) == CampOf(target);
}

// ---- players against players

static int ProtectLevel() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  // A level of 1 or more on the scene itself overrides the table. With neither, the result is 0,
  // which protects nobody of level 1 or above.
  if (const int level = scene->Get(prop::ProtectLevel); level >= 1) return level;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->Get(prop::MainID));
  return row ? row->ProtectLevel : 0;
}
static bool IsProtected(const Entity& player) {
  // The limit itself is still protected: with a ProtectLevel of 30, a player of level 30 is, and
  // one of level 31 isn't.
  return Int(player, "PKArea") > 0 || Int(player, "Level") <= ProtectLevel();
}

static bool ArePlayerEnemies(const Entity& self, const Entity& target) {
  // Protection works both ways and comes before the mode, so a protected player can't be an enemy
  // and has none among players.
  if (IsProtected(self) || IsProtected(target)) return false;
  switch (ModeOf(self)) {
    case PK_MODE_PEACE: return false;
    case PK_MODE_FRIEND: return !AreMates(self, target);
    case PK_MODE_INVADE:
    case PK_MODE_GUARD: return !IsSameServer(self, target);
    case PK_MODE_CAMP: return AreCampEnemies(self, target);
    case PK_MODE_STRONGHOLD: return AreStrongholdEnemies(self, target);
    // The remaining modes, such as PK_MODE_KILL, make enemies even of team and guild mates.
    default: return true;
  }
}
static bool ArePlayerFriends(const Entity& self, const Entity& target) {
  // Protection isn't asked about here. In friend mode, a protected stranger is therefore neither
  // friend nor enemy.
  switch (ModeOf(self)) {
    case PK_MODE_PEACE: return true;
    case PK_MODE_FRIEND: return AreMates(self, target);
    case PK_MODE_INVADE:
    case PK_MODE_GUARD: return IsSameServer(self, target);
    case PK_MODE_CAMP: return AreCampFriends(self, target);
    case PK_MODE_STRONGHOLD: return AreStrongholdFriends(self, target);
    default: return false;
  }
}

// ---- all entities

bool IsEnemy(const Entity& self, const Entity& target) {
  if (!self || !target || self->IsNeutrality() || target->IsNeutrality()) return false;
  // Two players must be handled first: only that path applies level protection and the attacker's
  // mode. Stronghold mode also covers a player's NPC targets; in other modes these go by camp.
  if (IsPlayer(self) && IsPlayer(target)) return ArePlayerEnemies(self, target);
  if (IsPlayer(self) && ModeOf(self) == PK_MODE_STRONGHOLD) return AreStrongholdEnemies(self, target);
  return AreCampEnemies(self, target);
}
bool IsFriend(const Entity& self, const Entity& target) {
  if (!self || !target) return false;
  // A player is its own master, so this joins a player with its followers, and followers of one
  // master with each other, whatever the mode or camp.
  if (Entity master = GetMaster(self); master && master == GetMaster(target)) return true;
  if (IsPlayer(self) && IsPlayer(target)) return ArePlayerFriends(self, target);
  if (IsPlayer(self) && ModeOf(self) == PK_MODE_STRONGHOLD) return AreStrongholdFriends(self, target);
  return AreCampFriends(self, target);
}

bool IsEnemyCar(const Entity& self, const Entity& car) {
  if (!self || !car || Int(self, "PKArea") > 0 || Int(car, "PKArea") > 0) return false;
  // The row is required because IsTooWeak would let a cart without one pass.
  if (!FindNpc(car->ConfigID()) || car->netObject->GetPropByte("CantBeAttack") == 1) return false;
  if (Int(car, "EscortState") > 1) return false;
  if (car->netObject->Get(prop::Master) == self->netObject->Get(prop::Name)) return false;
  if (IsTooWeak(self, car)) return false;
  // Just two modes allow robbing: kill mode takes carts regardless of mates, and friend mode
  // leaves those of mates alone.
  return ModeOf(self) == PK_MODE_KILL || (ModeOf(self) == PK_MODE_FRIEND && !AreMates(self, car));
}

Entity GetMaster(const Entity& entity) {
  // "Master" may hold a name or an ID written as text. The name is tried first, and only if nobody
  // has it is the text parsed as an ID. The entity must exist, since its property is read
  // unchecked.
  const std::string master = IsPlayer(entity) ? "" : entity->netObject->GetPropertyUnsafe("Master").GetString();
  if (master.empty()) return entity;
  Entity named = EntityManager::GetEntityByName(master);
  return named ? named : EntityManager::GetEntity(ParseLong(master));
}

float GetEntityDistance(const Entity& a, const Entity& b) { return glm::distance(a->Position(), b->Position()); }

bool CanAttack(const Entity& self, const Entity& target) {
  // Both entities must exist: the distance is measured before IsEnemy tests for null.
  return target != self && target->Ready() && GetEntityDistance(self, target) <= self->selectTargetDistance &&
      !target->IsDead() && target->netObject->GetPropByte("CantBeAttack") == 0 && IsEnemy(self, target);
}
Entity GetNearestEnemy(const Entity& self) {
  Entity nearest;
  float best = std::numeric_limits<float>::max();
  // The distance is compared first, so CanAttack runs only for entities nearer than the best so
  // far. With attackable ones at 8, 5 and 6, the third is skipped. If none qualifies, the result
  // is null.
  for (auto& [id, entity] : EntityManager::Entities())
    if (const float distance = GetEntityDistance(self, entity); distance < best && CanAttack(self, entity)) {
      nearest = entity;
      best = distance;
    }
  return nearest;
}

float GetTerrainY(Vec3 point, float distance) {
  // The ray starts slightly above the point, so that a point lying exactly on the terrain still
  // hits it. Without a hit within `distance`, the point's own height is used; for 5 the result is
  // 5.1.
  auto ground = Physics::Ray(point + Vec3(0, 0.001f, 0), {0, -1, 0}, distance, LayerMask(Layer::Terrain));
  return (ground ? ground->point.y : point.y) + 0.1f;
}

bool CheckSkillExpand(int skill, const Entity& owner) {
  // An unknown skill counts as one that can't be paid for.
  auto row = FindSkill(skill);
  return row && owner->netObject->Get(prop::MP) >= row->ExpendMP;
}

void StartSmart() {
  constexpr int fightByItself = 100001;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  // Automatic movement ends before the automatic fight begins.
  player->StopAutoMove();
  player->RunningSmart(fightByItself);
}

int64_t FakeID() {
  // The counter is static, so it isn't reset between scenes, and 0 is never handed out.
  static int64_t last = 0;
  return ++last;
}
}  // namespace RuleUtils
