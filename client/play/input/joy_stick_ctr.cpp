/*
 * Turns the thumb's place into the horizontal and vertical axes. A press moves base and knob under
 * the thumb, each drag sets the axes from the knob's offset, and letting go puts all back to rest.
 * Automatic fighting is taken up again by a delayed routine on InputManager, which the next press
 * stops by its key.
 */
#include "play/input/joy_stick_ctr.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"

REGISTER(JoyStickCtr);

// The joystick created last, held weakly, so ResetPos does nothing once it is gone.
static Weak<JoyStickCtr>& Latest() {
  static Weak<JoyStickCtr> latest;
  return latest;
}

static constexpr std::string_view byHand = "by hand";

void JoyStickCtr::OnCreate() {
  if (joy) basePosition_ = joy->AnchoredPosition();
  Latest() = this;
  ResetValue();
}
void JoyStickCtr::ResetPos() {
  if (Ref<JoyStickCtr> latest = Latest().Get()) latest->ResetValue();
}

void JoyStickCtr::ResetValue() {
  // Both parts rest at the place the base had when it was created; the knob's own first place
  // isn't kept.
  for (auto& part : {joy, stick})
    if (part) part->SetAnchoredPosition(basePosition_);
  InputManager::UpdateAxis(InputManager::horizontalAxisName, 0);
  InputManager::UpdateAxis(InputManager::verticalAxisName, 0);
}

void JoyStickCtr::OnPointer(PointerKind kind, PointerEvent& event) {
  // Without the camera of the press, the thumb's place can't be brought onto the plane of the
  // parts.
  if (!joy || !stick || !event.pressCamera) return;
  if (kind == PointerKind::Down) Press(event);
  if (kind == PointerKind::Drag) Steer(event);
  if (kind == PointerKind::Up) LetGo();
}

static void MoveTo(Rect& part, const PointerEvent& event) {
  // If the plane isn't met, the part stays where it is.
  if (auto place = ScreenToPlane(*part.node->Parent(), event.position, *event.pressCamera))
    part.node->SetPosition(*place);
}

void JoyStickCtr::Press(const PointerEvent& event) {
  isHeld_ = true;
  // A thumb that comes back within three seconds keeps automatic fighting from going on under it.
  InputManager::Instance()->StopRoutine(byHand);
  MoveTo(*joy, event);
  MoveTo(*stick, event);
  CallPanel("DualTouchPanel", "SetAutoMationLabelChange");
}

void JoyStickCtr::Steer(const PointerEvent& event) {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && player->IsContributioning()) return GameItemUtil::ShowSystemMessage("正在传功");
  if (SceneDataManager::IsCreateRole()) {
    if (OpenPanel("DualTouchPanel")) CallPanel("DualTouchPanel", "SetJoyTipState", {false});
    // The tip is hidden first, even if the drag then moves nobody.
    if (InputManager::CantClickNpc) return;
  }
  MoveTo(*stick, event);
  const float radius = joy->Width() / 2;
  Vec2 offset = stick->AnchoredPosition() - joy->AnchoredPosition();
  // Keeps the knob within the base: with radius 100, an offset of (120, 160) is 200 long and
  // shrinks to (60, 80), so the axes become 0.6 and 0.8. Shorter offsets stay, so a half push
  // gives half values.
  if (const float length = glm::length(offset); length >= radius) {
    offset *= radius / length;
    stick->SetAnchoredPosition(joy->AnchoredPosition() + offset);
  }
  InputManager::UpdateAxis(InputManager::horizontalAxisName, offset.x / radius);
  InputManager::UpdateAxis(InputManager::verticalAxisName, offset.y / radius);
  // Steering drops the current behavior only when it may be broken off.
  if (BehaviorBufferManager::CanBreakCurrentBehavior()) BehaviorBufferManager::ClearCurrentBehavior();
}

void JoyStickCtr::LetGo() {
  isHeld_ = false;
  ResetValue();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // Runs on InputManager, not on this component, so that it outlives the joystick; only players
  // with HasSmart need it.
  if (player && player->HasSmart()) InputManager::Instance()->StartRoutine(ResetAutoMationLabel(), byHand);
}

// A panel may hide the joystick while the thumb is down. At the end of the game, there is no player any more.
void JoyStickCtr::OnDisable() { isHeld_&& NetObjectManager::Existing() ? LetGo() : ResetValue(); }

// Continues automatic fighting after a while, even if a panel hides the joystick meanwhile.
Routine JoyStickCtr::ResetAutoMationLabel() {
  co_await Seconds(3);
  CallPanel("DualTouchPanel", "ResetAutoLabelText");
  CallPanel("MarryScenePanel", "TrueMoveToNpc");
}
