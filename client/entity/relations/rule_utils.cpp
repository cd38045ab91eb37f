#include "entity/relations/rule_utils.h"

#include <limits>

#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/physics/physics.h"
#include "records/four_towns.h"
#include "records/scenes.h"
#include "records/team_battle.h"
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
  const int64_t value = a->netObject->GetPropLong(property);
  return value >= 1 && b->netObject->GetPropLong(property) == value;
}
bool IsTeamFriend(const Entity& a, const Entity& b) { return IsSame(a, b, "TeamID"); }
bool IsGuildFriend(const Entity& a, const Entity& b) { return IsSame(a, b, "GuildGuid"); }
bool IsSameServer(const Entity& a, const Entity& b) { return IsSame(a, b, "ServerID"); }
static bool AreMates(const Entity& a, const Entity& b) { return IsTeamFriend(a, b) || IsGuildFriend(a, b); }

// ---- camps

int GetCampRelationRec(int selfCamp, int targetCamp) {
  for (const CampRelations& its : CampRelations::Of(NetObjectManager::Scene()))
    if (its.camp == selfCamp && its.otherCamp == targetCamp) return its.relation;
  return -2;
}
static bool IsSettled(int relation) { return relation >= CAMP_RELATION_ENEMY && relation <= CAMP_RELATION_NEUTRALITY; }

// Nobody robs the cart of who is much weaker.
static bool IsTooWeak(const Entity& self, const Entity& car) {
  auto row = FindNpc(car->ConfigID());
  return row && (Int(car, "Level") < row->ProtectedLevel || Int(self, "Level") - Int(car, "Level") > row->Protected);
}

// A player against something of the hostile camp: one that is escorted is left alone more often.
static bool MayAttackHostile(const Entity& self, const Entity& target) {
  const int escort = Int(target, "EscortState");
  if (escort <= 0) return true;
  if (target->netObject->GetPropString("Master") == self->netObject->GetPropString("Name")) return false;
  if (Int(self, "PKArea") > 0 || Int(target, "PKArea") > 0 || escort == 2 || ModeOf(self) == PK_MODE_PEACE ||
      IsTooWeak(self, target))
    return false;
  return ModeOf(self) != PK_MODE_FRIEND || !AreMates(self, target);
}

static bool AreCampEnemies(const Entity& self, const Entity& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return false;
  if (int relation = GetCampRelationRec(int(own), int(other)); IsSettled(relation))
    return relation == CAMP_RELATION_ENEMY;
  if (IsPlayer(self)) {
    if (other == CAMP_NPC_FRIEND || other == CAMP_NPC_NEUTRALITY) return false;
    return other != CAMP_NPC_ENEMY || MayAttackHostile(self, target);
  }
  if (IsPlayer(target)) return own != CAMP_NPC_FRIEND && own != CAMP_NPC_NEUTRALITY;
  return own != CAMP_NPC_NEUTRALITY && other != CAMP_NPC_NEUTRALITY;
}
static bool AreCampFriends(const Entity& self, const Entity& target) {
  const CAMP_TYPE own = CampOf(self), other = CampOf(target);
  if (own == other) return true;
  if (int relation = GetCampRelationRec(int(own), int(other)); IsSettled(relation))
    return relation == CAMP_RELATION_FRIEND;
  return IsPlayer(self) ? other == CAMP_NPC_FRIEND : IsPlayer(target) && own == CAMP_NPC_FRIEND;
}

// ---- strongholds

bool InStrongHoldRange(const Entity& entity) { return Int(entity, "ITRO") > 0; }
bool IsStrongHoldNpc(const Entity& entity) { return Int(entity, "StrongholdState") > 0; }
bool IsStrongHoldOwner(int camp) {
  return StrongholdCamps::Has(NetObjectManager::Scene(), &StrongholdCamps::camp, camp);
}
// Players without a stronghold do not fight near one, and its owners do not fight its keepers.
static bool AreAtPeace(const Entity& self, const Entity& target) {
  if (!IsPlayer(self)) return false;
  const bool isOwner = IsStrongHoldOwner(Int(self, "Camp"));
  if (!IsPlayer(target)) return IsStrongHoldNpc(target) && isOwner;
  return !isOwner && !IsStrongHoldOwner(Int(target, "Camp")) && InStrongHoldRange(self) && InStrongHoldRange(target);
}
static bool AreStrongholdEnemies(const Entity& self, const Entity& target) {
  return !AreAtPeace(self, target) && CampOf(self) != CampOf(target);
}
static bool AreStrongholdFriends(const Entity& self, const Entity& target) {
  return AreAtPeace(self, target) || CampOf(self) == CampOf(target);
}

// ---- players among themselves

static int ProtectLevel() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  if (const int level = scene->GetPropInt("ProtectLevel"); level >= 1) return level;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->GetPropInt("MainID"));
  return row ? row->ProtectLevel : 0;
}
static bool IsProtected(const Entity& player) {
  return Int(player, "PKArea") > 0 || Int(player, "Level") <= ProtectLevel();
}

static bool ArePlayerEnemies(const Entity& self, const Entity& target) {
  if (IsProtected(self) || IsProtected(target)) return false;
  switch (ModeOf(self)) {
    case PK_MODE_PEACE: return false;
    case PK_MODE_FRIEND: return !AreMates(self, target);
    case PK_MODE_INVADE:
    case PK_MODE_GUARD: return !IsSameServer(self, target);
    case PK_MODE_CAMP: return AreCampEnemies(self, target);
    case PK_MODE_STRONGHOLD: return AreStrongholdEnemies(self, target);
    default: return true;
  }
}
static bool ArePlayerFriends(const Entity& self, const Entity& target) {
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

// ---- everybody

bool IsEnemy(const Entity& self, const Entity& target) {
  if (!self || !target || self->IsNeutrality() || target->IsNeutrality()) return false;
  if (IsPlayer(self) && IsPlayer(target)) return ArePlayerEnemies(self, target);
  if (IsPlayer(self) && ModeOf(self) == PK_MODE_STRONGHOLD) return AreStrongholdEnemies(self, target);
  return AreCampEnemies(self, target);
}
bool IsFriend(const Entity& self, const Entity& target) {
  if (!self || !target) return false;
  if (Entity master = GetMaster(self); master && master == GetMaster(target)) return true;
  if (IsPlayer(self) && IsPlayer(target)) return ArePlayerFriends(self, target);
  if (IsPlayer(self) && ModeOf(self) == PK_MODE_STRONGHOLD) return AreStrongholdFriends(self, target);
  return AreCampFriends(self, target);
}

bool IsEnemyCar(const Entity& self, const Entity& car) {
  if (!self || !car || Int(self, "PKArea") > 0 || Int(car, "PKArea") > 0) return false;
  if (!FindNpc(car->ConfigID()) || car->netObject->GetPropByte("CantBeAttack") == 1) return false;
  if (Int(car, "EscortState") > 1) return false;
  if (car->netObject->GetPropString("Master") == self->netObject->GetPropString("Name")) return false;
  if (IsTooWeak(self, car)) return false;
  return ModeOf(self) == PK_MODE_KILL || (ModeOf(self) == PK_MODE_FRIEND && !AreMates(self, car));
}

Entity GetMaster(const Entity& entity) {
  const std::string master = IsPlayer(entity) ? "" : entity->netObject->GetPropString("Master");
  if (master.empty()) return entity;
  Entity named = EntityManager::GetEntityByName(master);
  return named ? named : EntityManager::GetEntity(ParseLong(master));
}

float GetEntityDistance(const Entity& a, const Entity& b) { return glm::distance(a->Position(), b->Position()); }

bool CanAttack(const Entity& self, const Entity& target) {
  return target != self && target->Ready() && GetEntityDistance(self, target) <= self->selectTargetDistance &&
      !target->IsDead() && target->netObject->GetPropByte("CantBeAttack") == 0 && IsEnemy(self, target);
}
static bool HasFriendsNear(const Entity& self, const Entity& other) {
  constexpr float together = 10;
  return std::ranges::any_of(EntityManager::Entities(), [&](auto& entry) {
    const Entity& each = entry.second;
    return each && !each->IsDead() && CampOf(each) == CampOf(self) && GetMaster(each) != self &&
        GetEntityDistance(each, other) < together;
  });
}
static bool IsGuarded(const Entity& self, const Entity& other) {  // by a tower or the heart of the other side
  constexpr float light = 13;
  const Vec3 at = other->Position();
  for (const BattleObjects& each : BattleObjects::Of(NetObjectManager::Scene()))
    if (each.camp != Int(self, "Camp") && each.status != 0 && std::hypot(each.x - at.x, each.z - at.z) < light &&
        (each.name.starts_with("tower") || each.name.starts_with("barracks")))
      return true;
  return false;
}
static bool IsWild(const Entity& other) {  // of neither side
  return !IsPlayer(other) && Int(other, "Camp") != RedSide && Int(other, "Camp") != BlueSide;
}
// Players with whom the main player has a quarrel: who have struck him lately, also by their allies, or whom he has
// struck by hand.
class Quarrels : public ManagerTemplate<Quarrels> {
 public:
  static bool Has(const Entity& player) {
    constexpr double lately = 20;  // seconds
    const auto& last = Instance()->last_;
    const auto found = last.find(player->ID());
    return found != last.end() && FrameClock::Now() - found->second < lately;
  }
  static void Begin(int64_t player) { Instance()->last_[player] = FrameClock::Now(); }
  static int64_t& PointedAt() { return Instance()->pointedAt_; }

 private:
  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::SkillDamage, {this, [this](GameEventTypes, QuickVarList& args) {
      const auto [attacker, target] = ArgumentsAs<int64_t, int64_t>(args);
      const Entity main = EntityManager::MainPlayer(), by = EntityManager::GetEntity(attacker);
      if (!main || !by) return;
      if (by == main && last_.contains(target)) Begin(target);
      if (target != main->ID()) return;
      if (const Entity master = GetMaster(by); master && IsPlayer(master)) Begin(master->ID());
    }});
    GameEventManager::RegisterEvent(
        GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      last_.clear();
      pointedAt_ = 0;
    }});
  }
  std::map<int64_t, double> last_;
  int64_t pointedAt_ = 0;  // by his latest tap on somebody
};
REGISTER(Quarrels);

void PointAt(int64_t id) { Quarrels::PointedAt() = id; }
void StrikeByHand(const Entity& self) {
  const Entity foe = self ? self->Target() : nullptr;
  if (IsPlayer(foe) && Quarrels::PointedAt() == foe->ID()) Quarrels::Begin(foe->ID());
}

// On the road a player strikes others only when they have begun, or he has struck them by hand: a tap is no more than a
// look at somebody. Whoever has set out against everybody and fights by hand needs no tap.
bool IsStranger(const Entity& self, const Entity& other) {
  const auto* player = dynamic_cast<const PlayerEntity*>(self.get());
  if (!player || !IsPlayer(other) || NetObjectManager::Scene()->GetPropInt("EventID") != 0 || Quarrels::Has(other))
    return false;
  return player->HasSmart() || ModeOf(self) == PK_MODE_FRIEND;
}
// On the road, whoever fights by himself goes up to who is stronger than he only when he has been told to.
static bool IsLeftInPeace(const Entity& self, const Entity& other) {
  constexpr int asStrong = 1;  // levels more
  const auto* player = dynamic_cast<const PlayerEntity*>(self.get());
  if (!player || !player->HasSmart() || self->hunted != 0 || self->Target() == other) return false;
  return NetObjectManager::Scene()->GetPropInt("EventID") == 0 && Int(other, "Level") > Int(self, "Level") + asStrong;
}
// Whoever hunts for somebody fights others only when they stand in the way. Where towers strike, whoever fights by
// himself doesn't go alone to those who are farther off or stand beside one: somebody of his side has to be there. The
// wild beasts between the ways he leaves alone.
static bool IsMeant(const Entity& self, const Entity& other, float distance, bool goesAlone) {
  constexpr float inTheWay = 6;
  if (IsStranger(self, other)) return false;
  if (distance <= inTheWay && (goesAlone || !IsGuarded(self, other))) return true;
  if ((self->hunted != 0 && other->ConfigID() != self->hunted) || IsLeftInPeace(self, other)) return false;
  return goesAlone || (!IsWild(other) && HasFriendsNear(self, other));
}
Entity GetNearestEnemy(const Entity& self) {
  Entity nearest;
  float best = std::numeric_limits<float>::max();
  const auto* player = dynamic_cast<const PlayerEntity*>(self.get());
  const bool goesAlone =
      !player || !player->HasSmart() || GameItemUtil::GetCloneCommon() != EventDefine::MakinoBattle;
  for (auto& [id, entity] : EntityManager::Entities())
    if (const float distance = GetEntityDistance(self, entity);
        distance < best && CanAttack(self, entity) && IsMeant(self, entity, distance, goesAlone)) {
      nearest = entity;
      best = distance;
    }
  return nearest;
}

float GetTerrainY(Vec3 point, float distance) {
  auto ground = Physics::Ray(point + Vec3(0, 0.001f, 0), {0, -1, 0}, distance, LayerMask(Layer::Terrain));
  return (ground ? ground->point.y : point.y) + 0.1f;
}

bool CheckSkillExpand(int skill, const Entity& owner) {
  auto row = FindSkill(skill);
  return row && owner->netObject->GetPropLong("MP") >= row->ExpendMP;
}

void StartSmart() {
  constexpr int fightByItself = 100001;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  player->StopAutoMove();
  player->RunningSmart(fightByItself);
}

int64_t FakeID() {
  static int64_t last = 0;
  return ++last;
}
}  // namespace RuleUtils
