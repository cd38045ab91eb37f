/*
 * Turns touches on a skill button into requests to BehaviorBufferManager: by a tap, a held guard
 * or a stick. With the stick, Down starts an active press, Drag writes the two skill axes in the
 * range -1 to 1, and Up ends the press. The aiming classes add ground marks that OnUpdate moves
 * during the press, and request the skill after Up unless the finger is in the cancel area. Each
 * stick class extends its base's Down, Up and ActivityUp, and activity_ tells them all whether a
 * press is under way. The stick needs the cell from OnInit before the first press.
 */
#include "hud/skills/skill_operations.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "entity/registry/entity_manager.h"
#include "hud/skills/dual_touch_utils.h"
#include "hud/skills/skill_cells.h"
#include "net/network_manager.h"
#include "platform/draw/device.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "records/fights.h"
#include "tables/skills.h"

using enum BehaviorBufferType;

// Without a skill row or a main player this answers false, so callers that need either must check
// for themselves.
bool SkillOperationBase::IsCooling() const {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!cfg || !player || !player->SkillIsCoolDown(cfg->ID)) return false;
  GameItemUtil::ShowSystemMessageByLanguage("system_91000029");
  return true;
}

bool SkillOperationClick::SkillIocnClick(PointerEvent&) {
  if (!cfg) return false;
  // The tap counts as used during the cool-down too; only the request is left out.
  if (!IsCooling()) BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {cfg->ID});
  return true;
}

bool SkillOperationTypePointDown::SkillIconDown(PointerEvent&) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!cfg || !player) return false;
  if (IsCooling()) return true;
  // LetGo measures the press from here. A press refused by the cool-down keeps the older time.
  time_ = FrameClock::Now();
  player->IsBeginUseDef(true);
  player->isImdiateCancel = false;
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {cfg->ID});
  return true;
}
void SkillOperationTypePointDown::LetGo() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  // Pressed at 10.0, a release at 10.3 counts as an immediate cancel and one at 10.5 doesn't.
  player->isImdiateCancel = FrameClock::Now() - time_ < 0.5;
  if (player->IsDefense()) Send(LowerGuard{});
}

// ---- the stick

void SkillOperationJoyS::OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) {
  SkillOperationBase::OnInit(button, row);
  const int range = ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("SkillJoystick", "Dange"));
  // The fallback for a range below 1 also keeps the divisions by skillRadius_ in SkillIconDrag
  // away from zero.
  skillRadius_ = range < 1 ? 100 : float(range);
  halfSkillRadius_ = skillRadius_ / 2;
}

static void LetAxesGo() {
  InputManager::UpdateAxis(InputManager::skillHorizontalAxisName, 0);
  InputManager::UpdateAxis(InputManager::skillVerticalAxisName, 0);
}

static void MoveUnder(const Ref<Rect>& part, const Ref<Rect>& plane, Vec2 pixels, const PointerEvent& event) {
  if (!part || !plane || !event.pressCamera) return;
  if (auto place = ScreenToPlane(*plane->node, pixels, *event.pressCamera)) part->node->SetPosition(*place);
}

bool SkillOperationJoyS::SkillIconDown(PointerEvent& event) {
  if (IsCooling()) return false;
  const Ref<Canvas> canvas = Canvas::Of(*cell->node);
  const float half = halfSkillRadius_ * (canvas ? canvas->PixelsPerUnit() : 1),
              width = float(GraphicsDevice::Current().Width());
  // Only the right and bottom edges push the stick back. With a width of 1000 and a half of 50, a
  // press at (980, 20) gives (-30, 30): 30 pixels to the left and 30 up.
  clipVector_ = {std::min(0.0f, width - half - event.position.x), std::max(0.0f, half - event.position.y)};
  LetAxesGo();  // a drag may have moved the axes during the cool-down
  IsEntry = activity_ = true;
  touchID_ = event.finger;
  if (cell->orientation) cell->orientation->node->SetActive(true);
  for (auto& part : {cell->orientation, cell->orientation_arrow})
    MoveUnder(part, cell->node->Get<Rect>(), event.position + clipVector_, event);
  return true;
}
bool SkillOperationJoyS::SkillIconDrag(PointerEvent& event) {
  const Ref<Rect> knob = cell->orientation_arrow;
  if (!knob || (activity_ && event.finger != touchID_)) return true;
  MoveUnder(knob, cell->orientation_main, event.position + clipVector_, event);
  Vec2 place = knob->AnchoredPosition();
  // Keeps the knob inside the circle. With a radius of 100, (150, 200) has length 250 and shrinks
  // to (60, 80), so the axes become 0.6 and 0.8.
  if (const float length = glm::length(place); length >= skillRadius_)
    knob->SetAnchoredPosition(place *= skillRadius_ / length);
  InputManager::UpdateAxis(InputManager::skillHorizontalAxisName, place.x / skillRadius_);
  InputManager::UpdateAxis(InputManager::skillVerticalAxisName, place.y / skillRadius_);
  return true;
}
bool SkillOperationJoyS::SkillIconUp(PointerEvent&) {
  ActivityUp();
  // ActivityUp returns early if no press is active, so the axes are cleared here as well.
  LetAxesGo();
  return true;
}
void SkillOperationJoyS::ActivityUp() {
  // Clears the flag while testing it, so a LetGo or OnLevel after Up does nothing more.
  if (!std::exchange(activity_, false)) return;
  IsEntry = false;
  if (cell && cell->orientation) cell->orientation->node->SetActive(false);
  LetAxesGo();
}

// ---- the cancel area

bool SkillOperationJoySCancel::SkillIconDown(PointerEvent& event) {
  // A finger lifted inside the area leaves this set, so each press has to clear it.
  enterCancel_ = false;
  if (!SkillOperationJoyS::SkillIconDown(event)) return false;
  if (cell->cancel) cell->cancel->node->SetActive(true);
  return true;
}
bool SkillOperationJoySCancel::SkillIconUp(PointerEvent& event) {
  return activity_ && SkillOperationJoyS::SkillIconUp(event);
}
void SkillOperationJoySCancel::ActivityUp() {
  // Has to come before the base version, which clears activity_; afterwards the area would stay
  // visible.
  if (activity_ && cell && cell->cancel) cell->cancel->node->SetActive(false);
  SkillOperationJoyS::ActivityUp();
}
// The single = is meant: it records that the finger is inside and yields true, but only during an
// active press.
bool SkillOperationJoySCancel::SkillCancelEnter(PointerEvent&) { return activity_ && (enterCancel_ = true); }
bool SkillOperationJoySCancel::SkillCancelExit(PointerEvent&) {
  enterCancel_ = false;
  return true;
}

// ---- aiming

bool SkillOperationAim::SkillIconDown(PointerEvent& event) {
  if (!SkillOperationJoySCancel::SkillIconDown(event)) return false;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!cfg || !player) return true;
  ShowMarkers();
  Ref<BaseEntity> target = player->Target();
  worldMoveDir_ = target ? DirectionTo(target->Position() - player->Position()) : player->Forward();
  // Places the marks at once instead of waiting for the next frame's update.
  OnUpdate();
  return true;
}
// Feeds the last direction back in, so the one chosen in SkillIconDown is the starting point of
// the first call.
void SkillOperationAim::Steer() { worldMoveDir_ = DualTouchUtils::GetWorldMoveDir(lastAngle_, worldMoveDir_); }
bool SkillOperationAim::SkillIconUp(PointerEvent& event) {
  // This ends the press and hides the marks, but the cancel flag and the last aim survive it and
  // can still be read below. LetGo goes through ActivityUp alone and so requests nothing.
  if (!SkillOperationJoySCancel::SkillIconUp(event)) return false;
  if (cfg && markers_ && !IsCancel()) Ask();
  return true;
}
void SkillOperationAim::ActivityUp() {
  SkillOperationJoySCancel::ActivityUp();
  markers_.Hide();
}
bool SkillOperationAim::SkillCancelEnter(PointerEvent& event) {
  if (!SkillOperationJoySCancel::SkillCancelEnter(event)) return false;
  markers_.Refuse(true);
  return true;
}
bool SkillOperationAim::SkillCancelExit(PointerEvent& event) {
  markers_.Refuse(false);
  return SkillOperationJoySCancel::SkillCancelExit(event);
}
void SkillOperationAim::OnLevel() {
  SkillOperationJoySCancel::OnLevel();
  markers_.End();
  // Until OnInit supplies another row, a press shows the stick without marks, and lifting the
  // finger requests nothing.
  cfg = nullptr;
}

// ---- aiming at a point

void SkillOperationJoySCancelPosition::OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) {
  SkillOperationAim::OnInit(button, row);
  if (row) markers_.Make(row->ID, row->ShapeX / 5, AimMarkers::ScaleOf(*row));
}
void SkillOperationJoySCancelPosition::ShowMarkers() { markers_.Show(AimMarkers::Circle, AimMarkers::MarkOf(*cfg)); }
// Scales the way so that OnUpdate's multiplication by ShapeX undoes it: with a ShapeX of 8, a
// target 4 away gives length 0.5, and 0.5 * 8 is 4 again.
Vec3 SkillOperationJoySCancelPosition::DirectionTo(Vec3 way) const { return cfg->ShapeX > 0 ? way / cfg->ShapeX : way; }
void SkillOperationJoySCancelPosition::OnUpdate() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!activity_ || !markers_ || !player) return;
  markers_.PlaceRing(player->Position());
  Steer();
  // Kept for Ask, which runs when the marks are already hidden.
  lastVector3_ = player->Position() + worldMoveDir_ * cfg->ShapeX;
  markers_.hit->SetPosition(lastVector3_);
}
void SkillOperationJoySCancelPosition::Ask() {
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillPosition,
      {cfg->ID, lastAngle_, MivoPoint{.x = lastVector3_.x, .y = lastVector3_.y, .z = lastVector3_.z}});
}

// ---- aiming in a direction

void SkillOperationJoySCancelRectangle::OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) {
  SkillOperationAim::OnInit(button, row);
  if (row) markers_.Make(row->ID, row->ShapeX / 5, Vec3(1));
}
void SkillOperationJoySCancelRectangle::ShowMarkers() {
  // Replaces only sizes of zero or below; 0.5 stays 0.5. A ChoiceSphereZ of 10 gives length 8, and
  // one of 2 gives 0 and therefore 1.
  const auto atLeast = [](float value) { return value > 0 ? value : 1; };
  const float width = atLeast(cfg->ChoiceSphereX), length = atLeast(cfg->ChoiceSphereZ - 2);
  markers_.Show(AimMarkers::Circle, AimMarkers::Strip, {this, [width, length](const Node& mark) {
    if (Ref<Node> unused = mark.Find("scale_control")) unused->SetActive(false);
    // Builds paths such as Blue/scale_control_Blue. Only this part, recognised by its s, is
    // stretched in length; the other two get the width alone.
    for (const std::string colour : {"Blue", "Red"})
      for (const std::string part : {"scale_control_", "jiantou03_", "jiantou01_start_"})
        if (Ref<Node> found = mark.Find(colour + "/" + part + colour))
          found->SetLocalScale({width, 1, part[0] == 's' ? length : 1});
  }});
}
void SkillOperationJoySCancelRectangle::OnUpdate() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!activity_ || !markers_ || !player) return;
  markers_.PlaceRing(player->Position());
  markers_.hit->SetPosition(markers_.release->Position());
  Steer();
  markers_.hit->SetLocalRotation(LookRotation(worldMoveDir_));
}
void SkillOperationJoySCancelRectangle::Ask() {
  Steer();
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillAngle, {cfg->ID, lastAngle_});
}
