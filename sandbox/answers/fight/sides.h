#pragma once

namespace sandbox {
class SceneObject;

// Who may attack whom: between players by the mode that the first one has chosen, otherwise by their camps.
// Clients come to the same answers with client/entity/relations/rule_utils.h.
bool IsEnemy(SceneObject& self, SceneObject& target);
bool IsFriend(SceneObject& self, SceneObject& target);

}  // namespace sandbox
