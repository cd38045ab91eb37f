#pragma once  // To put a buff on somebody: AddBuff

namespace sandbox {
class SceneObject;

// What works on somebody for a while. The rules of content/documents/rule/others.bundle/buffs.xml say what:
// Stun keeps still, Health is lost or won a second, and each exe_modify_property adds to a property as long as it
// works. It ends when its time is over, wherever he is by then.
// The same again lasts longer instead. raised: what the level of a skill puts in the place of a value that says so
void AddBuff(SceneObject& who, int buff, double seconds, double raised = 0);
bool EndBuff(SceneObject& who, int buff);                // whether he had it
void EndFightBuffs(SceneObject& who);                    // but not what Stays: what he drank, bought or holds
bool IsStunning(int buff);
bool IsStunned(SceneObject& who);
bool Has(SceneObject& who, int buff);

}  // namespace sandbox
