#pragma once

namespace sandbox {
class SceneObject;

// Decides who may attack whom: between players by the attacker's chosen mode, otherwise by their camps. An ally has the
// side of her player. Clients decide the same way in client/entity/relations/rule_utils.h.
bool IsEnemy(SceneObject& self, SceneObject& target);
bool IsFriend(SceneObject& self, SceneObject& target);

SceneObject& MasterOf(SceneObject& who);  // the player whom an ally fights for; all others are returned themselves

}  // namespace sandbox
