/*
 * Feeds drags into the touch axes and turns the camera behind the player while he is led. A drag
 * holds isDrag_ until two seconds after its last event, and OnUpdate leaves the automatic turn
 * alone for that time. A request through the static flag is served even then.
 */
#include "play/cameras/third_rotate_role.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/input/input_manager.h"

REGISTER(ThirdRotateRole);

static Ref<FreeCamThirdPersonController> CameraOf(const Ref<PlayerEntity>& player) {
  return player ? player->node->Get<FreeCamThirdPersonController>() : nullptr;
}

static void TurnBy(Vec2 way) {
  InputManager::UpdateAxis(InputManager::touchXAxisName, way.x);
  InputManager::UpdateAxis(InputManager::touchYAxisName, way.y);
}

void ThirdRotateRole::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::EndDrag) return TurnBy(Vec2(0));
  TurnBy(event.delta);
  if (!CameraOf(EntityManager::MainPlayer())) return;
  isDrag_ = true;
  // Each drag event starts the two seconds anew; without this, the routine of an earlier one would
  // end the pause too soon.
  StopAllRoutines();
  StartRoutine(EndDrag());
}
Routine ThirdRotateRole::EndDrag() {
  co_await Seconds(2);
  isDrag_ = false;
}
void ThirdRotateRole::OnDisable() {
  isDrag_ = false;
  TurnBy(Vec2(0));
}

void ThirdRotateRole::ResetCam() {
  if (auto camera = CameraOf(EntityManager::MainPlayer()))
    camera->ResetCamera(FreeCamThirdPersonController::PreferredDistance(camera->targetDistance), true, false);
}

// True during automatic walks outside of fights, but not if the player tapped the ground.
bool ThirdRotateRole::IsLed(PlayerEntity& player) {
  // DodgeFly counts as led even in a fight or after a tap on the ground.
  return player.DodgeFly ||
      (player.netObject->Get(prop::FightState) != 1 && player.IsAutoMoving() && !InputManager::IsMoveByClickScreen);
}

void ThirdRotateRole::OnUpdate() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<FreeCamThirdPersonController> camera = CameraOf(player);
  if (!camera) return;
  // Read and cleared in one step, so one request turns the camera once. It comes after the check
  // for a camera, so a request isn't lost while there is none.
  if (std::exchange(reset, false)) {
    camera->crateRoleTrigger = true;
    camera->ResetCamera(FreeCamThirdPersonController::PreferredDistance(camera->targetDistance), false, true);
  }
  const bool turns = !isDrag_ && IsLed(*player);
  // A low angle has moved the camera close. The walk ends the low angle, so the player's own distance comes back.
  if (turns && !lastNeedReset_) distance_ = FreeCamThirdPersonController::PreferredDistance(camera->targetDistance);
  if (turns) camera->ResetCamera(distance_, false, true);
  // Remembers whether this frame turned, so that distance_ is taken only in the first frame of a
  // turn and held for the rest.
  lastNeedReset_ = turns;
}
