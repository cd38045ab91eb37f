#include "hud/skills/panel_operations.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "entity/registry/entity_manager.h"
#include "hud/skills/dual_touch_utils.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "play/input/input_manager.h"
#include "records/fights.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "ui/panels/ui_base.h"

using enum BehaviorBufferType;

// ---- all skill buttons

Ref<SkillUIOperationBase> SkillUIOperationBase::CreateSkillOperation(Row<SkillMainCfg>) {
  return New<SkillUIOperationClick>();
}

void SkillUIOperationBase::InitOperation(Ref<BaseEntity> caster, Ref<UIBase> panel, Ref<Node> button) {
  owner = caster;
  ui = panel;
  skillTarget = button;
  skillEventExpand = button->Get<UIEventExpandItem>();
  SetPhoto({button, "direction_ico"}, GetCommonSkillName());
}
void SkillUIOperationBase::InitOperation(
    Ref<BaseEntity> caster, Ref<UIBase> panel, Ref<Node> button, Row<SkillMainCfg> row, bool isLocked) {
  InitOperation(caster, panel, button);
  cfg = row;
  skillID = row ? row->ID : -1;
  Ref<Node> cooling = button->Find("CD");
  if (!cooling) cooling = button->Find("direction_ico");
  cdImage = cooling ? cooling->Get<Image>() : nullptr;
  SetActive({button, "lock_Button"}, isLocked);
  SetPhoto({button, "direction_ico"}, GetSkillIconName(*button));
}
std::string SkillUIOperationBase::GetSkillIconName(const Node& button) const {
  if (button.name.find("skill_") == std::string::npos) return "";
  const int slot = ParseInt(std::string_view(button.name).substr(button.name.find('_') + 1));
  return SkillIcon(SkillBar::At(owner->netObject, slot - 1));
}

void SkillUIOperationBase::OnEntry() {
  owner->netObject->RegisterRecordChange(CoolDowns::Record, {this, &SkillUIOperationBase::OnCooldown});
}
void SkillUIOperationBase::Expand(UIEventExpandEnum kind, std::initializer_list<PointerKind> kinds) {
  if (skillEventExpand) expansion = skillEventExpand->ChangeToEventType(kind);
  Ref<EventTrigger> trigger = skillTarget->GetOrAdd<EventTrigger>();
  for (PointerKind taken : kinds_ = kinds) trigger->Add(taken, {this, &SkillUIOperationBase::OnTouch});
}
void SkillUIOperationBase::OnLevel() {
  if (skillEventExpand) skillEventExpand->OnLevel();
  expansion = nullptr;
  if (owner) owner->netObject->UnregisterRecordChange(CoolDowns::Record, {this, &SkillUIOperationBase::OnCooldown});
  if (Ref<EventTrigger> trigger = skillTarget ? skillTarget->Get<EventTrigger>() : nullptr)
    for (PointerKind taken : std::exchange(kinds_, {})) trigger->Remove(taken, {this, &SkillUIOperationBase::OnTouch});
}

void SkillUIOperationBase::OnCooldown(
    Ref<NetObject> object, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  const auto its = cfg ? CoolDowns::Find(object, cfg->CoolDownCategory) : FoundRow<CoolDowns>();
  if (!its) return;
  cooldownStart = its->start;
  cooldownEnd = its->end;
}
void SkillUIOperationBase::OnUpdate() {
  if (!cfg || !cdImage) return;
  const int64_t now = ServerTimeManager::GetServerTime();
  const bool isCooling = cooldownStart < cooldownEnd && now >= cooldownStart && now <= cooldownEnd;
  SetActive(cdImage, isCooling);
  if (isCooling) cdImage->fillAmount = 1 - float(now - cooldownStart) / float(cooldownEnd - cooldownStart);
}

// ---- taps

void SkillUIOperationClick::OnEntry() {
  SkillUIOperationBase::OnEntry();
  Expand(UIEventExpandEnum::Click, {PointerKind::Up});
}
void SkillUIOperationClick::OnTouch(PointerKind, PointerEvent&) {
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {skillID});
}

std::string SkillUIOperationMultiClick::GetCommonSkillName() const {
  return multiList.empty() ? "none" : SkillIcon(multiList.front());
}
void SkillUIOperationMultiClick::OnEntry() {
  SkillUIOperationBase::OnEntry();
  activate = false;
  Expand(UIEventExpandEnum::HoldPress, {PointerKind::Up, PointerKind::Down, PointerKind::Click});
}
void SkillUIOperationMultiClick::OnLevel() {
  SkillUIOperationBase::OnLevel();
  activate = false;
}
void SkillUIOperationMultiClick::OnTouch(PointerKind kind, PointerEvent&) {
  if (kind == PointerKind::Click) {
    enterTime = FrameClock::Now();
    TryAttack();
  } else activate = kind == PointerKind::Down && !multiList.empty();
}
void SkillUIOperationMultiClick::OnUpdate() {
  SkillUIOperationBase::OnUpdate();
  if (activate) TryAttack();
}
void SkillUIOperationMultiClick::TryAttack() {
  if (!owner || FrameClock::Now() - enterTime < 0.5) return;
  enterTime = FrameClock::Now();
  if (owner->Target()) BehaviorBufferManager::FightBack();
  else BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeNormalSkill);
}

// ---- sticks

static void Steer(const PointerEvent& event) {
  InputManager::UpdateAxis(InputManager::skillHorizontalAxisName, event.delta.x);
  InputManager::UpdateAxis(InputManager::skillVerticalAxisName, event.delta.y);
}
void SkillUIOperationJoyStick::OnEntry() {
  SkillUIOperationBase::OnEntry();
  Expand(UIEventExpandEnum::JoyStickAndCancel,
      {PointerKind::Up, PointerKind::Down, PointerKind::Drag, PointerKind::Cancel});
}
void SkillUIOperationJoyStick::OnTouch(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::Down) {
    Steer(event);
    return OnMouseDownEvent(event);
  }
  if (kind == PointerKind::Drag) {
    Steer(event);
    return OnMouseDragEvent(event);
  }
  if (kind == PointerKind::Up) return OnMouseUpEvent(event);
  OnMouseCancelEvent(event);
}

void SkillUIOperationAim::OnEntry() {
  SkillUIOperationJoyStick::OnEntry();
  if (cfg) markers.Make(skillID, cfg->ShapeX, MarkScale());
}
void SkillUIOperationAim::OnLevel() {
  SkillUIOperationJoyStick::OnLevel();
  markers.End();
}
void SkillUIOperationAim::OnMouseDownEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseDownEvent(event);
  if (cfg) ShowMarkers();
}
void SkillUIOperationAim::OnMouseCancelEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseCancelEvent(event);
  markers.Hide();
}
void SkillUIOperationAim::OnMouseUpEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseUpEvent(event);
  markers.Hide();
  Ask();
}
void SkillUIOperationAim::OnUpdate() {
  SkillUIOperationJoyStick::OnUpdate();
  if (!isPressed_ || !markers || !cfg || !owner) return;
  markers.PlaceRing(owner->Position());
  Aim();
}

static constexpr int panelCircle = 3100001;
Vec3 SkillUIOperationPosition::MarkScale() const {
  constexpr int box = 3;
  const bool isKnown = cfg->ChoiceShape >= 0 && cfg->ChoiceShape <= box;
  return isKnown ? Vec3(cfg->ChoiceSphereX, 1, cfg->ChoiceShape == box ? cfg->ChoiceSphereZ : cfg->ChoiceSphereX)
                 : Vec3(1);
}
void SkillUIOperationPosition::ShowMarkers() {
  const int mark = AimMarkers::MarkOf(*cfg);
  markers.Show(panelCircle, mark == AimMarkers::Circle ? panelCircle : mark);
}
void SkillUIOperationPosition::Aim() {
  lastVector3 = owner->Position() + DualTouchUtils::GetWorldMoveDir(lastAngle, Vec3(0)) * cfg->ShapeX;
  markers.hit->SetPosition(lastVector3);
}
void SkillUIOperationPosition::Ask() {
  if (!cfg || !owner) return;
  const Vec3 way = DualTouchUtils::GetWorldMoveDir(lastAngle, Vec3(0));
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->SetOrient(way, true);
  lastVector3 = owner->Position() + way * cfg->ShapeX;
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillPosition,
      {skillID, lastAngle, MivoPoint{.x = lastVector3.x, .y = lastVector3.y, .z = lastVector3.z}});
}

void SkillUIOperationRectangle::ShowMarkers() {
  const float length = cfg->ChoiceSphereZ > 2 ? cfg->ChoiceSphereZ - 2 : 1;
  markers.Show(panelCircle, AimMarkers::Strip, {this, [length](const Node& mark) {
    if (Ref<Node> scaled = mark.Find("scale_control")) scaled->SetLocalScale({1, 1, length});
    for (const char* unused : {"Blue", "Red"})
      if (Ref<Node> part = mark.Find(unused)) part->SetActive(false);
  }});
}
void SkillUIOperationRectangle::Aim() {
  const Vec3 way = DualTouchUtils::GetWorldMoveDir(lastAngle, Vec3(0));
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->SetOrient(way, true);
  markers.hit->SetPosition(markers.release->Position());
  markers.hit->SetLocalRotation(LookRotation(way));
}
void SkillUIOperationRectangle::Ask() {
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillAngle, {skillID, lastAngle});
}

// ---- turning

void SkillUIOperationRotate::OnEntry() {
  SkillUIOperationBase::OnEntry();
  if (cfg) rotateSpeed = cfg->AngularSpeed;
  Expand(UIEventExpandEnum::JoyStick, {PointerKind::Up, PointerKind::Down, PointerKind::Drag});
  for (auto event : {GameEventTypes::BeginSkill, GameEventTypes::EndSkill})
    GameEventManager::RegisterEvent(event, {this, &SkillUIOperationRotate::OnSkill});
}
void SkillUIOperationRotate::OnLevel() {
  SkillUIOperationBase::OnLevel();
  for (auto event : {GameEventTypes::BeginSkill, GameEventTypes::EndSkill})
    GameEventManager::UnregisterEvent(event, {this, &SkillUIOperationRotate::OnSkill});
}
void SkillUIOperationRotate::OnTouch(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::Drag) return Steer(event);
  Ref<UIEventExpandJoyStick> stick = Stick();
  if (kind == PointerKind::Up) {
    if (stick) stick->ResetIconPosition();
    return;
  }
  if (isUseSkill || BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {skillID}) || !stick) return;
  stick->hideStickTarget = true;
  stick->ActivityUp();
}
void SkillUIOperationRotate::OnSkill(GameEventTypes event, QuickVarList& args) {
  if (const auto [skill] = ArgumentsAs<int>(args); skill != skillID) return;
  isUseSkill = event == GameEventTypes::BeginSkill;
  if (Ref<UIEventExpandJoyStick> stick = Stick()) {
    stick->hideStickTarget = !isUseSkill;
    stick->ActivityUp();
  }
  if (isUseSkill) Turn(true);
}
void SkillUIOperationRotate::OnUpdate() {
  SkillUIOperationBase::OnUpdate();
  if (isUseSkill) Turn(false);
}

static float Between(float a, float b) { return std::abs(std::remainder(a - b, 2 * 3.14159265f)); }
void SkillUIOperationRotate::Turn(bool begins) {
  float aim = 0;
  DualTouchUtils::GetWorldMoveDir(aim, Vec3(0));
  const float now = owner->Orient();
  if (begins || std::abs(lastOrient - now) <= 0.1f || Between(lastOrient, now) > Between(aim, now)) SendTurn(aim);
}
void SkillUIOperationRotate::SendTurn(float orient) {
  if (std::abs(lastOrient - orient) < 0.01f) return;
  lastOrient = orient;
  Send(TurnWithSkill{.orient = double(orient), .speed = double(rotateSpeed)});
}
