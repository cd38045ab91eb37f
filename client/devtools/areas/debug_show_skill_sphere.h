#pragma once
#include <map>

#include "core/game_event_manager.h"
#include "entity/base/base_entity.h"
#include "platform/scene/manager.h"

ENUM(SPHERE_CENTER, SPHERE_CENTER_NONE = -1, SPHERE_CENTER_SELF = 0, SPHERE_CENTER_TARGET, SPHERE_CENTER_AREA);

// Draws the area that a skill reaches as green lines in the world, one at a time. For developers: the key
// F3 shows those of the player's own skills as they begin, see Console.
class DebugShowSkillSphere : public ManagerTemplate<DebugShowSkillSphere> {
 public:
  // dx, dy, dz: where it was aimed
  struct DebugSkillDesPos {
    float orient = 0, x = 0, y = 0, z = 0, dx = 0, dy = 0, dz = 0;
  };

  // of the own player alone
  static void SetSkillDesPos(const BaseEntity& entity, int skill, float orient, Vec3 at, Vec3 aimed);
  static const DebugSkillDesPos* GetSkillDesPos(int skill);
  static void ShowSkillSphere(int skill, const BaseEntity& entity);  // nothing for a skill without exactly one area
  static void EndSkillSphere();
  static float AddSelfCollideRadius(float value);
  static Vec3 GetSrcPoint(const BaseEntity& entity, int skill, SPHERE_CENTER centre);

  void Follow();  // or no longer

 private:
  void InitManager() override;
  void OnSkill(GameEventTypes, QuickVarList& args);
  std::map<int, DebugSkillDesPos> posList;
  bool follows_ = false;
};
