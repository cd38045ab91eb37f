/*
 * Classifies an entity by the properties of the scene object that shares its ID, and falls back to
 * the default kind when there is no entity or no such object.
 */
#include "entity/npcs/npc_kind.h"

static Ref<NetObject> ObjectOf(const BaseEntity* entity) {
  return entity ? NetObjectManager::GetSceneObject(entity->ID()) : nullptr;
}

NPC_SCRIPT_TYPE BaseEntityUtil::GetNpcScriptType(const Ref<BaseEntity>& entity) {
  Ref<NetObject> object = ObjectOf(entity.get());
  if (!object) return NPC_SCRIPT_TYPE::DEFAULT_NPC;
  const bool isBoss = object->GetPropInt("BossType") != 0, isEscorted = object->Get(prop::EscortState) >= 1;
  // A boss that is also escorted skips this branch. As its script is "AttackNpc", it fails the
  // test for function NPCs too and ends as DEFAULT_NPC.
  if (object->GetPropString("Script") == "AttackNpc" && !(isBoss && isEscorted))
    return isEscorted ? NPC_SCRIPT_TYPE::ESCORT_NPC
        : isBoss      ? NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS
                      : NPC_SCRIPT_TYPE::ATTACK_NPC_COMMON;
  return IsFuncnpcNpc(entity.get()) ? NPC_SCRIPT_TYPE::FUNCTION_NPC : NPC_SCRIPT_TYPE::DEFAULT_NPC;
}
bool BaseEntityUtil::IsFuncnpcNpc(const BaseEntity* entity) {
  Ref<NetObject> object = ObjectOf(entity);
  const std::string script = object ? object->GetPropString("Script") : "";
  return script == "funcnpc" || script == "GatherNpc" || script == "FlowNpc";
}
