#pragma once
#include "entity/base/base_entity.h"

ENUM(NPC_SCRIPT_TYPE, PLAYER = 0, ATTACK_NPC_COMMON = 1, ATTACK_NPC_BOSS = 2, FUNCTION_NPC = 3, ESCORT_NPC = 4,
    DEFAULT_NPC = 99);

// What kind of character an entity is, by what the server says of its object.
namespace BaseEntityUtil {
NPC_SCRIPT_TYPE GetNpcScriptType(const Ref<BaseEntity>& entity);
bool IsFuncnpcNpc(const BaseEntity* entity);  // one that talks, is gathered or flows with an event
}  // namespace BaseEntityUtil
