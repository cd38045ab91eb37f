#pragma once
#include "entity/base/base_entity.h"
#include "records/sides.h"

// Tells which entities may attack each other, by the server's rules. Between players, the mode that the attacker has
// chosen decides; otherwise their camps do. The client uses this for colours, rings and the choice of targets.
namespace RuleUtils {
using Entity = Ref<BaseEntity>;

bool IsEnemy(const Entity& self, const Entity& target);
bool IsFriend(const Entity& self, const Entity& target);
bool IsEnemyCar(const Entity& self, const Entity& car);  // true for escorted carts only
bool IsPlayer(const Entity& entity);

// True if both have the same team, guild or server, and it isn't 0.
bool IsTeamFriend(const Entity& a, const Entity& b);
bool IsGuildFriend(const Entity& a, const Entity& b);
bool IsSameServer(const Entity& a, const Entity& b);

int GetCampRelationRec(int selfCamp, int targetCamp);  // returns a CAMP_RELATION of this scene, or -2
bool InStrongHoldRange(const Entity& entity);
bool IsStrongHoldOwner(int camp);
bool IsStrongHoldNpc(const Entity& entity);

Entity GetMaster(const Entity& entity);        // a player is its own master; none if the master isn't here
bool CanAttack(const Entity& self, const Entity& target);  // true if the target is alive, an enemy, and near enough
Entity GetNearestEnemy(const Entity& self);    // the nearest that can be attacked
float GetEntityDistance(const Entity& a, const Entity& b);
float GetTerrainY(Vec3 point, float distance);  // the height of the ground below, plus a few centimetres

bool CheckSkillExpand(int skill, const Entity& owner);  // true if the owner has enough "MP" for it
void StartSmart();      // makes the main player fight automatically
int64_t FakeID();       // lasting: returns 1, 2, 3 and so on
}  // namespace RuleUtils
