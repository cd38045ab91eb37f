/*
 * Turns changes of the buff record into effects, tints and the stun pose. FollowObject calls
 * AddBuffer for the rows that exist at set-up, and OnBufferRecordChange handles later ones. The
 * slot is the key for effects and tints, while the buff's number finds the rule, so RemoveBuffer
 * needs the same pair that AddBuffer got.
 */
#include "core/helpers/convert.h"
#include "entity/base/base_entity.h"
#include "records/buffs.h"
#include "tables/named.h"
#include "tables/rules.h"

// Shows an entity's buffs. The server lists them, and the attributes of each buff's rule define its look.

void BaseEntity::OnBufferRecordChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before) {
  if (change == NetObjectRecordChangeTypes::AddRow) {
    const Buffs added = Buffs::Of(netObject)[row];
    AddBuffer(added.slot, added.buff);
  } else if (change == NetObjectRecordChangeTypes::RemoveRow) {
    // The row has already left the record, so its slot and buff come from the old value.
    auto gone = before.GetObject<Box<RecordRow>>();
    const Buffs removed = gone ? Buffs::From(gone->value) : Buffs();
    RemoveBuffer(removed.slot, removed.buff);
  } else if (change == NetObjectRecordChangeTypes::Clear) {
    ClearBufferEffect();
  }
}

void BaseEntity::AddBuffer(int index, int buffer) {
  if (NetObjectManager::IsClientObject(ID())) return;
  if (buffer == Named::OnGuard && IsMainPlayer()) IsDefense(true);
  Ref<RuleCfg> rule = FindRule(buffer);
  if (!rule) return;
  if (const std::string& effects = rule->GetProp("EffectID"); !effects.empty()) AddBufferEffect(index, effects);
  // Counts the stuns: with two of them, only the first (0 to 1) starts the pose, and only the last
  // removal (1 to 0) ends it.
  if (ParseBool(rule->GetProp("Stun")) && bufferStunReferencedCount_++ == 0) PlaySkillActionStun();

  BufferTints& tints = bufferTints_[index];  // the record may have been cleared and filled again
  if (const std::string& color = rule->GetProp("WeaponColor"); !color.empty()) {
    if (tints.weapon) UnsetWeaponColor(*tints.weapon);
    SetWeaponColor(*(tints.weapon = GameConvert::ColorConvert(color, ',')));
  }
  if (const std::string& color = rule->GetProp("EntityColor"); !color.empty()) {
    // The slot's old colour has to leave first, or nothing would remember it and it would stay in
    // entityColorStack_.
    if (tints.entity) UnsetColor(*tints.entity);
    SetColor(*(tints.entity = GameConvert::ColorConvert(color, ',')));
  }
}

void BaseEntity::RemoveBuffer(int index, int buffer) {
  if (buffer == Named::OnGuard && IsMainPlayer()) IsDefense(false);
  Ref<RuleCfg> rule = FindRule(buffer);
  if (!rule) return;
  RemoveBufferEffect(index);
  if (ParseBool(rule->GetProp("Stun")) && --bufferStunReferencedCount_ <= 0) {
    // A count below 0 would keep the next stun from starting the pose, which needs exactly 0.
    bufferStunReferencedCount_ = 0;
    StopSkillAction();
  }
  if (auto tints = bufferTints_.extract(index)) {
    if (tints.mapped().entity) UnsetColor(*tints.mapped().entity);
    if (tints.mapped().weapon) UnsetWeaponColor(*tints.mapped().weapon);
  }
}
