#pragma once
#include "entity/base/base_entity.h"

ENUM(NPC_SCRIPT_TYPE, PLAYER = 0, ATTACK_NPC_COMMON = 1, ATTACK_NPC_BOSS = 2, FUNCTION_NPC = 3, ESCORT_NPC = 4,
    DEFAULT_NPC = 99);

// The kind of an NPC, as its server object defines it.
namespace BaseEntityUtil {
NPC_SCRIPT_TYPE GetNpcScriptType(const Ref<BaseEntity>& entity);
bool IsFuncnpcNpc(const BaseEntity* entity);  // true for NPCs to talk to, things to gather, and those of events
}  // namespace BaseEntityUtil
