/*
 * Gives entities a way to the camera and the controls without holding either. The camera
 * controller is looked up through the main player's node at every call, and nothing happens while
 * there is none; the other calls only set static flags.
 */
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/surroundings.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/cameras/third_rotate_role.h"
#include "play/input/input_manager.h"

Ref<FreeCamThirdPersonController> FreeCamThirdPersonController::OfMainPlayer() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return player ? player->node->Get<FreeCamThirdPersonController>() : nullptr;
}

// Implements the interface through which entities use the camera and the controls.
class MainPlayerView : public PlayerView {
  void SetLookAtHeight(float height) override {
    auto view = FreeCamThirdPersonController::OfMainPlayer();
    if (!view) return;
    // 0 stands for the default height.
    view->lookAtHeight = height != 0 ? height : FreeCamThirdPersonController::DefaultLookAtHeitht;
    view->IsHeightChange = true;
  }
  void WatchForObstacles(bool watches) override {
    if (auto view = FreeCamThirdPersonController::OfMainPlayer()) view->StartHit = watches;
  }
  // ThirdRotateRole::OnUpdate clears this flag, and only once a camera exists, so an early request
  // waits.
  void TurnBehindPlayer() override { ThirdRotateRole::reset = true; }
  void EndWalkToTap() override { InputManager::IsMoveByClickScreen = false; }
};
REGISTER(MainPlayerView);
