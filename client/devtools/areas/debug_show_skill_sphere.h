#pragma once
#include <map>

#include "core/game_event_manager.h"
#include "entity/base/base_entity.h"
#include "platform/scene/manager.h"

ENUM(SPHERE_CENTER, SPHERE_CENTER_NONE = -1, SPHERE_CENTER_SELF = 0, SPHERE_CENTER_TARGET, SPHERE_CENTER_AREA);

// Draws the area of a skill as green lines in the world, one skill at a time. With F3, developers see the areas of
// their own skills when they use them, see Console.
class DebugShowSkillSphere : public ManagerTemplate<DebugShowSkillSphere> {
 public:
  // `dx`, `dy` and `dz` are the point that was aimed at.
  struct DebugSkillDesPos {
    float orient = 0, x = 0, y = 0, z = 0, dx = 0, dy = 0, dz = 0;
  };

  // Only for the main player.
  static void SetSkillDesPos(const BaseEntity& entity, int skill, float orient, Vec3 at, Vec3 aimed);
  static const DebugSkillDesPos* GetSkillDesPos(int skill);
  // Draws nothing if the skill has no area, or several.
  static void ShowSkillSphere(int skill, const BaseEntity& entity);
  static void EndSkillSphere();
  static float AddSelfCollideRadius(float value);
  static Vec3 GetSrcPoint(const BaseEntity& entity, int skill, SPHERE_CENTER centre);

  void Follow();  // switches drawing on or off

 private:
  void InitManager() override;
  void OnSkill(GameEventTypes, QuickVarList& args);
  std::map<int, DebugSkillDesPos> posList_;
  bool follows_ = false;
};
