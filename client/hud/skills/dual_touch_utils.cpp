/*
 * Helpers shared by the skill buttons: they create the operation for a type, turn the skill axes
 * into a direction in the world, and answer questions about the player's state. They keep no state
 * of their own.
 */
#include "hud/skills/dual_touch_utils.h"

#include "core/ask.h"
#include "core/managers.h"
#include "core/panels.h"
#include "net/net_object_manager.h"
#include "play/input/input_manager.h"
#include "platform/draw/camera.h"
#include "records/weddings.h"
#include "tables/hyperlinks.h"
#include "tables/skills.h"

namespace DualTouchUtils {
Ref<SkillOperationBase> CreateSkillOperation(SkillOperationType type) {
  using Type = SkillOperationType;
  switch (type) {
    case Type::SkillOperationTypeClick: return New<SkillOperationClick>();
    case Type::SkillOperationTypeJoys: return New<SkillOperationJoyS>();
    case Type::SkillOperationTypeJoysCancel: return New<SkillOperationJoySCancel>();
    case Type::SkillOperationJoySCancelPosition: return New<SkillOperationJoySCancelPosition>();
    case Type::SkillOperationJoySCancelRectangle: return New<SkillOperationJoySCancelRectangle>();
    case Type::SkillOperationTypePointDown: return New<SkillOperationTypePointDown>();
    default: return nullptr;
  }
}

// Drops the height and brings the rest to length 1, so the camera's tilt doesn't shorten the
// direction. A vector that points straight up or down becomes zero and isn't divided.
static Vec3 Flat(Vec3 direction) {
  direction.y = 0;
  const float length = glm::length(direction);
  return length > 0 ? direction / length : direction;
}
Vec3 GetWorldMoveDir(float& angle, Vec3 direction) {
  angle = 0;
  Ref<Camera> camera = Camera::Main();
  // Without a camera the result is zero, not the direction passed in.
  if (!camera) return Vec3(0);
  const float right = InputManager::GetAxis(InputManager::skillHorizontalAxisName),
              ahead = InputManager::GetAxis(InputManager::skillVerticalAxisName);
  // With the camera facing (0, 0, 1), `ahead` = 0.5 and `right` = 0 give (0, 0, 0.5) and an angle
  // of pi/2. The length follows the axes and isn't brought to 1.
  if (right != 0 || ahead != 0) direction = Flat(camera->node->Forward()) * ahead + Flat(camera->node->Right()) * right;
  angle = std::atan2(direction.z, direction.x);
  return direction;
}

bool IsPlayerRoad() { return IsOnWeddingRoad(MainPlayer()); }
bool IsNoClickState() { return AskManager<bool>("HyperlinkManager", "GetNoClickState"); }

void SkillLockLongPress(int skill) {
  // Skills 2 to 5 have links, 16010063 to 16010066: skill 4 opens 16010065. Other skills do
  // nothing.
  constexpr int firstLink = 16010063, links = 4;
  const int link = skill - 2;
  const auto row = link >= 0 && link < links ? FindLink(firstLink + link) : nullptr;
  if (!row) return;
  // The first word of Args is the panel, and the others become its arguments: "A,x,y" opens A with
  // x and y.
  const auto words = Split(row->Args, ',');
  PooledList args;
  for (size_t i = 1; i < words.size(); ++i) args->AddString(std::string(words[i]));
  OpenPanel(words.front(), UILAYER::NORMAL, args);
}
}  // namespace DualTouchUtils
