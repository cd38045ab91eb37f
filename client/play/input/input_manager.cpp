/*
 * Keeps the named axes and buttons, and turns taps on the world into actions. Writers and readers
 * meet only through the names, which InitManager must have added before. When the touch button
 * goes down, the entity at the last touch position is picked: somebody who is no player goes to
 * NpcTouch, another player is selected or fought, and everything else becomes a walk to the
 * ground.
 */
#include "play/input/input_manager.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/npc_touch.h"
#include "scenes/scene_ground.h"

REGISTER(InputManager);

void InputManager::InitManager() {
  for (auto axis : {touchXAxisName, touchYAxisName, horizontalAxisName, verticalAxisName, zoomAxisName,
           skillHorizontalAxisName, skillVerticalAxisName})
    VirtualInput::AddAxis(axis);
  for (auto button : {jumpButtonName, clickButtonName, touchScreenName}) VirtualInput::AddButton(button);
  IsMoveByClickScreen = CantClickNpc = false;
  igConfigID = 0;
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &InputManager::OnExitScene});
}

// A finger may still be down when the scene ends. Without this, its axes and buttons would stay
// set in the next scene.
void InputManager::OnExitScene(GameEventTypes, QuickVarList&) {
  for (auto axis : {touchXAxisName, touchYAxisName, horizontalAxisName, verticalAxisName, zoomAxisName,
           skillHorizontalAxisName, skillVerticalAxisName})
    UpdateAxis(axis, 0);
  for (auto button : {jumpButtonName, clickButtonName, touchScreenName}) Released(button);
  CantClickNpc = false;
  igConfigID = 0;
}

// ---- axes and buttons

template <class T>
static Ref<T> Known(Ref<T> found, std::string_view name) {
  // Logs the unknown name but passes the empty reference on, so each caller has to check it.
  if (!found) LogError("not found" + std::string(name));
  return found;
}
static Ref<VirtualAxis> Axis(std::string_view name) { return Known(VirtualInput::FindAxis(name), name); }
static Ref<VirtualButton> Button(std::string_view name) { return Known(VirtualInput::FindButton(name), name); }

void InputManager::UpdateAxis(std::string_view name, float value) {
  if (auto axis = Axis(name)) axis->value = value;
}
float InputManager::GetAxis(std::string_view name) {
  auto axis = Axis(name);
  return axis ? axis->value : 0;
}
void InputManager::Pressed(std::string_view name) {
  if (auto button = Button(name)) button->Press();
}
void InputManager::Released(std::string_view name) {
  if (auto button = Button(name)) button->Release();
}
bool InputManager::GetButton(std::string_view name) {
  auto button = Button(name);
  return button && button->IsHeld();
}
bool InputManager::GetButtonDown(std::string_view name) {
  auto button = Button(name);
  return button && button->WentDown();
}
bool InputManager::GetButtonUp(std::string_view name) {
  auto button = Button(name);
  return button && button->WentUp();
}

// ---- taps on the world, handled when the finger touches the screen

void InputManager::OnUpdate() {
  if (GetButtonDown(touchScreenName))
    Continue(EntityManager::PickEntity(lastScreenTouchPosition), EntityManager::MainPlayer());
}

void InputManager::Continue(Ref<BaseEntity> picked, Ref<BaseEntity> self) {
  if (GetPanel("FacadePanel") || GetPanel("FactionShowPanel")) return;
  // With igConfigID 7, a tap on somebody with ID 9 ends here. A tap on the ground passes, but
  // MainPlayerMoveByRay stops it by the same flag.
  if (CantClickNpc && picked && picked->ConfigID() != igConfigID) return;
  // A tap on the player himself counts as one on the ground behind him.
  if (!picked || !self || picked->IsMainPlayer()) return MainPlayerMoveByRay();
  if (!picked->IsPlayer()) return NpcTouch::Touch(picked, self);
  CallPanel("DualTouchPanel", "ChangeAutoToTemporary");
  // The first tap on another player only asks to select him; FightBack is reached once he is the
  // target.
  if (self->Target() != picked) return self->RequestSelectTarget(picked->ID(), true);
  BehaviorBufferManager::FightBack();  // on a second tap
}

void InputManager::MainPlayerMoveByRay() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<Camera> camera = Camera::Main();
  if (CantClickNpc || !player || !camera || player->IsContributioning() ||
      player->CurMovementMode() == MovementMode::Marriage)
    return;
  // Nothing happens if the ray meets no ground to walk on, and a walk under way goes on.
  if (auto ground = SceneGround::SamplePositionByRay(player->Position(), camera->ScreenRay(lastScreenTouchPosition))) {
    player->StartAutoMove(*ground);
    // Marks this walk as the player's own, so ThirdRotateRole doesn't turn the camera for it
    // outside of DodgeFly.
    IsMoveByClickScreen = true;
  }
}
