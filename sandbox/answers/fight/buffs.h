#pragma once

namespace sandbox {
class SceneObject;

// What works on somebody for a while. The rules of content/documents/rule/others.bundle/buffs.xml say what:
// Stun keeps still, AtkMul and DefMul add to those properties, SpeedMul to how fast one walks, Health is lost or won a second.
void AddBuff(SceneObject& who, int buff, double seconds);  // the same again lasts longer instead
void ClearBuffs(SceneObject& who);
bool IsStunning(int buff);
bool IsStunned(SceneObject& who);

}  // namespace sandbox
