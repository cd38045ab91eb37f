#pragma once

namespace sandbox {
class SceneObject;

// Who may attack whom: between players by the mode that the first one has chosen, otherwise by their camps.
// Clients come to the same answers with client/entity/relations/rule_utils.h.
// An ally takes the side of the player whom she helps.
bool IsEnemy(SceneObject& self, SceneObject& target);
bool IsFriend(SceneObject& self, SceneObject& target);

SceneObject& MasterOf(SceneObject& who);  // whom an ally fights for; everybody else is his own

}  // namespace sandbox
