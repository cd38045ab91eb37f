#pragma once  // To put a buff on a player or monster: AddBuff

namespace sandbox {
class SceneObject;

// What a buff does stands in content/documents/rule/others.bundle/buffs.xml: Stun keeps the target still, Health is
// added or lost each second, and each exe_modify_property adds to a property. The buff ends after `seconds`, even if
// the target has left the scene. Adding the same buff again makes it last longer. `raised` replaces values of the rule
// that depend on the level of a skill.
void AddBuff(SceneObject& who, int buff, double seconds, double raised = 0);
bool EndBuff(SceneObject& who, int buff);                // returns whether `who` had the buff
void EndFightBuffs(SceneObject& who);  // keeps those with Stays: drunk, bought, or given by an item
bool TakesThePlaceOf(int buff, int before);  // only one buff of a category works at a time
bool IsStunning(int buff);
bool IsStunned(SceneObject& who);
bool Has(SceneObject& who, int buff);

}  // namespace sandbox
