#pragma once
#include "entity/base/base_entity.h"
#include "records/sides.h"

// Who may attack whom, as the server sees it: between players by the mode that the first one has chosen,
// otherwise by their camps. The client uses the answers for colours, rings and the choice of targets.
namespace RuleUtils {
using Entity = Ref<BaseEntity>;

bool IsEnemy(const Entity& self, const Entity& target);
bool IsFriend(const Entity& self, const Entity& target);
bool IsEnemyCar(const Entity& self, const Entity& car);  // one that is escorted
bool IsPlayer(const Entity& entity);

// The same positive number: the same team, guild or server.
bool IsTeamFriend(const Entity& a, const Entity& b);
bool IsGuildFriend(const Entity& a, const Entity& b);
bool IsSameServer(const Entity& a, const Entity& b);

int GetCampRelationRec(int selfCamp, int targetCamp);  // a CAMP_RELATION of this scene, or -2
bool InStrongHoldRange(const Entity& entity);
bool IsStrongHoldOwner(int camp);
bool IsStrongHoldNpc(const Entity& entity);

Entity GetMaster(const Entity& entity);        // a player is his own; none when it is not here
bool CanAttack(const Entity& self, const Entity& target);  // one that lives, is an enemy, and near enough
Entity GetNearestEnemy(const Entity& self);    // that can be attacked
float GetEntityDistance(const Entity& a, const Entity& b);
float GetTerrainY(Vec3 point, float distance);  // the ground below, and a hand's breadth

bool CheckSkillExpand(int skill, const Entity& owner);  // whether its "MP" is enough
void StartSmart();      // the main player fights by itself
int64_t FakeID();       // lasting: 1, 2, 3 ...
}  // namespace RuleUtils
