#include "play/input/joy_stick_ctr.h"

#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"

REGISTER(JoyStickCtr);

static Weak<JoyStickCtr>& Latest() {
  static Weak<JoyStickCtr> latest;
  return latest;
}

void JoyStickCtr::OnCreate() {
  if (joy) basePosition_ = joy->AnchoredPosition();
  Latest() = this;
  ResetValue();
}
void JoyStickCtr::ResetPos() {
  if (Ref<JoyStickCtr> latest = Latest().Get()) latest->ResetValue();
}

void JoyStickCtr::ResetValue() {
  thumb_ = nullptr;
  for (auto& part : {joy, stick})
    if (part) part->SetAnchoredPosition(basePosition_);
  InputManager::UpdateAxis(InputManager::horizontalAxisName, 0);
  InputManager::UpdateAxis(InputManager::verticalAxisName, 0);
}

void JoyStickCtr::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!joy || !stick || !event.pressCamera) return;
  constexpr double tap = 0.4;  // seconds
  const bool isTap = kind == PointerKind::Up && !event.dragging && FrameClock::RealNow() - event.pressTime < tap;
  const Ref<PointerEvent> thumb = thumb_.Get();
  if (!thumb || thumb.get() == &event) {
    if (kind == PointerKind::Down) Press(event, event.position);
    else if (!thumb && kind == PointerKind::Drag) Press(event, event.pressPosition);  // another one held it until now
    if (kind == PointerKind::Drag) Steer(event);
    if (kind == PointerKind::Up) LetGo();
  }
  if (isTap) Tap(event.position);
}

// The ring itself hides the ground under it; in a fight thumbs rest by it, too, but not in all of the field.
bool JoyStickCtr::HidesGround(Vec2 position) const {
  const Box2 ring = ScreenArea(*joy);
  const Vec2 middle(ring.x + ring.width / 2, ring.y + ring.height / 2);
  const float from = glm::distance(position, middle);
  return from < ring.width / 2 || (from < ring.width && InputManager::FightsOn());
}
void JoyStickCtr::Tap(Vec2 position) {
  if (HidesGround(position)) InputManager::TapOnSomebody(position);
  else InputManager::Tap(position);
}

static void MoveTo(Rect& part, Vec2 position, const PointerEvent& event) {
  if (auto place = ScreenToPlane(*part.node->Parent(), position, *event.pressCamera)) part.node->SetPosition(*place);
}

void JoyStickCtr::Press(PointerEvent& event, Vec2 position) {
  thumb_ = &event;
  StopAllRoutines();
  MoveTo(*joy, position, event);
  MoveTo(*stick, position, event);
  CallPanel("DualTouchPanel", "SetAutoMationLabelChange");
}

bool JoyStickCtr::MaySteer() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || !player->IsContributioning()) return true;
  GameItemUtil::ShowSystemMessageByLanguage("Contributing");
  return false;
}

void JoyStickCtr::Steer(const PointerEvent& event) {
  if (!MaySteer()) return;
  if (SceneDataManager::IsCreateRole()) {
    if (Ref<Object> panel = OpenPanel("DualTouchPanel")) CallPanel("DualTouchPanel", "SetJoyTipState", {false});
    if (InputManager::CantClickNpc) return;
  }
  MoveTo(*stick, event.position, event);
  const float radius = joy->Width() / 2;
  Vec2 offset = stick->AnchoredPosition() - joy->AnchoredPosition();
  if (const float length = glm::length(offset); length >= radius) {
    offset *= radius / length;
    stick->SetAnchoredPosition(joy->AnchoredPosition() + offset);
  }
  InputManager::UpdateAxis(InputManager::horizontalAxisName, offset.x / radius);
  InputManager::UpdateAxis(InputManager::verticalAxisName, offset.y / radius);
}

void JoyStickCtr::LetGo() {
  ResetValue();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && player->HasSmart()) StartRoutine(ResetAutoMationLabel());
}

// He fights on by himself after a while.
Routine JoyStickCtr::ResetAutoMationLabel() {
  co_await Seconds(3);
  CallPanel("DualTouchPanel", "ResetAutoLabelText");
  CallPanel("MarryScenePanel", "TrueMoveToNpc");
}
