/*
 * Turns touches on a skill button into combat requests and draws the button's cool-down.
 * InitOperation ties an operation to an entity and a button; OnEntry then picks an expansion,
 * whose forwarded events OnTouch takes from the button. The sticks write the skill axes first and
 * get their direction from DualTouchUtils afterwards, in the frame update or when the finger
 * lifts. Requests go to BehaviorBufferManager, except for the turns of a running skill, which go
 * out through Send. OnLevel has to follow OnEntry, since it takes back the registrations.
 */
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

// GetCommonSkillName is virtual, so the icon depends on the derived class. The normal attack takes
// it from its skill list, which must therefore be set before this call, or the icon is "none".
void SkillUIOperationBase::InitOperation(Ref<BaseEntity> caster, Ref<UIBase> panel, Ref<Node> button) {
  owner_ = caster;
  ui = panel;
  skillTarget_ = button;
  skillEventExpand_ = button->Get<UIEventExpandItem>();
  SetPhoto({button, "direction_ico"}, GetCommonSkillName());
}
void SkillUIOperationBase::InitOperation(
    Ref<BaseEntity> caster, Ref<UIBase> panel, Ref<Node> button, Row<SkillMainCfg> row, bool isLocked) {
  InitOperation(caster, panel, button);
  cfg_ = row;
  skillID_ = row ? row->ID : -1;
  Ref<Node> cooling = button->Find("CD");
  if (!cooling) cooling = button->Find("direction_ico");
  cdImage_ = cooling ? cooling->Get<Image>() : nullptr;
  SetActive({button, "lock_Button"}, isLocked);
  SetPhoto({button, "direction_ico"}, GetSkillIconName(*button));
}
std::string SkillUIOperationBase::GetSkillIconName(const Node& button) const {
  if (button.name.find("skill_") == std::string::npos) return "";
  // For "skill_3" the text after the first underscore is "3", so the lookup uses index 2. An
  // underscore before "skill_" would break the parsing.
  const int slot = ParseInt(std::string_view(button.name).substr(button.name.find('_') + 1));
  return SkillIcon(SkillBar::At(owner_->netObject, slot - 1));
}

void SkillUIOperationBase::OnEntry() {
  owner_->netObject->RegisterRecordChange(CoolDowns::Record, {this, &SkillUIOperationBase::OnCooldown});
}
// The expansion decides which events reach the button, and the trigger on the button hands them to
// OnTouch. The kinds are kept in kinds_ so that OnLevel removes just these handlers; it empties
// the list, which leaves a second OnLevel nothing to remove.
void SkillUIOperationBase::Expand(UIEventExpandEnum kind, std::initializer_list<PointerKind> kinds) {
  if (skillEventExpand_) expansion_ = skillEventExpand_->ChangeToEventType(kind);
  Ref<EventTrigger> trigger = skillTarget_->GetOrAdd<EventTrigger>();
  for (PointerKind taken : kinds_ = kinds) trigger->Add(taken, {this, &SkillUIOperationBase::OnTouch});
}
void SkillUIOperationBase::OnLevel() {
  if (skillEventExpand_) skillEventExpand_->OnLevel();
  expansion_ = nullptr;
  if (owner_) owner_->netObject->UnregisterRecordChange(CoolDowns::Record, {this, &SkillUIOperationBase::OnCooldown});
  if (Ref<EventTrigger> trigger = skillTarget_ ? skillTarget_->Get<EventTrigger>() : nullptr)
    for (PointerKind taken : std::exchange(kinds_, {})) trigger->Remove(taken, {this, &SkillUIOperationBase::OnTouch});
}

void SkillUIOperationBase::OnCooldown(
    Ref<NetObject> object, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  const auto its = cfg_ ? CoolDowns::Find(object, cfg_->CoolDownCategory) : FoundRow<CoolDowns>();
  if (!its) return;
  cooldownStart_ = its->start;
  cooldownEnd_ = its->end;
}
void SkillUIOperationBase::OnUpdate() {
  if (!cfg_ || !cdImage_) return;
  const int64_t now = ServerTimeManager::GetServerTime();
  // Testing that the start is before the end also keeps the division below from dividing by zero.
  // With start 1000, end 5000 and now 2000 the fill is 0.75.
  const bool isCooling = cooldownStart_ < cooldownEnd_ && now >= cooldownStart_ && now <= cooldownEnd_;
  SetActive(cdImage_, isCooling);
  if (isCooling) cdImage_->fillAmount = 1 - float(now - cooldownStart_) / float(cooldownEnd_ - cooldownStart_);
}

// ---- taps

void SkillUIOperationClick::OnEntry() {
  SkillUIOperationBase::OnEntry();
  // The Click expansion forwards a click as an Up, so Up is the event to listen for.
  Expand(UIEventExpandEnum::Click, {PointerKind::Up});
}
void SkillUIOperationClick::OnTouch(PointerKind, PointerEvent&) {
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {skillID_});
}

std::string SkillUIOperationMultiClick::GetCommonSkillName() const {
  return multiList_.empty() ? "none" : SkillIcon(multiList_.front());
}
void SkillUIOperationMultiClick::OnEntry() {
  SkillUIOperationBase::OnEntry();
  activate_ = false;
  Expand(UIEventExpandEnum::HoldPress, {PointerKind::Up, PointerKind::Down, PointerKind::Click});
}
void SkillUIOperationMultiClick::OnLevel() {
  SkillUIOperationBase::OnLevel();
  activate_ = false;
}
void SkillUIOperationMultiClick::OnTouch(PointerKind kind, PointerEvent&) {
  if (kind == PointerKind::Click) {
    enterTime_ = FrameClock::Now();
    TryAttack();
  } else activate_ = kind == PointerKind::Down && !multiList_.empty();
}
void SkillUIOperationMultiClick::OnUpdate() {
  SkillUIOperationBase::OnUpdate();
  if (activate_) TryAttack();
}
void SkillUIOperationMultiClick::TryAttack() {
  // Strikes are at least half a second apart: after one at 3.0 the next can come at 3.5.
  // enterTime_ starts at -10, so the first strike needn't wait even if the clock is near 0.
  if (!owner_ || FrameClock::Now() - enterTime_ < 0.5) return;
  enterTime_ = FrameClock::Now();
  if (owner_->Target()) BehaviorBufferManager::FightBack();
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
// The axes are written before the handler runs, so that it finds the new stick position. OnEntry
// asks for four kinds, so what is left at the end is a Cancel.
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
  if (cfg_) markers_.Make(skillID_, cfg_->ShapeX, MarkScale());
}
void SkillUIOperationAim::OnLevel() {
  SkillUIOperationJoyStick::OnLevel();
  markers_.End();
}
void SkillUIOperationAim::OnMouseDownEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseDownEvent(event);
  if (cfg_) ShowMarkers();
}
void SkillUIOperationAim::OnMouseCancelEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseCancelEvent(event);
  markers_.Hide();
}
void SkillUIOperationAim::OnMouseUpEvent(PointerEvent& event) {
  SkillUIOperationJoyStick::OnMouseUpEvent(event);
  markers_.Hide();
  Ask();
}
void SkillUIOperationAim::OnUpdate() {
  SkillUIOperationJoyStick::OnUpdate();
  if (!isPressed_ || !markers_ || !cfg_ || !owner_) return;
  markers_.PlaceRing(owner_->Position());
  Aim();
}

static constexpr int panelCircle = 3100001;
Vec3 SkillUIOperationPosition::MarkScale() const {
  constexpr int box = 3;
  // A box has its own depth; the other known shapes use ChoiceSphereX both ways. With
  // ChoiceSphereX 4 and ChoiceSphereZ 6, shape 3 gives (4, 1, 6) and shape 1 gives (4, 1, 4). A
  // shape outside 0 to 3 keeps scale 1.
  const bool isKnown = cfg_->ChoiceShape >= 0 && cfg_->ChoiceShape <= box;
  return isKnown ? Vec3(cfg_->ChoiceSphereX, 1, cfg_->ChoiceShape == box ? cfg_->ChoiceSphereZ : cfg_->ChoiceSphereX)
                 : Vec3(1);
}
void SkillUIOperationPosition::ShowMarkers() {
  const int mark = AimMarkers::MarkOf(*cfg_);
  markers_.Show(panelCircle, mark == AimMarkers::Circle ? panelCircle : mark);
}
void SkillUIOperationPosition::Aim() {
  lastVector3_ = owner_->Position() + DualTouchUtils::GetWorldMoveDir(lastAngle_, Vec3(0)) * cfg_->ShapeX;
  markers_.hit->SetPosition(lastVector3_);
}
void SkillUIOperationPosition::Ask() {
  if (!cfg_ || !owner_) return;
  // Works the direction out afresh, because the stick may have moved since OnUpdate last called
  // Aim.
  const Vec3 way = DualTouchUtils::GetWorldMoveDir(lastAngle_, Vec3(0));
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->SetOrient(way, true);
  lastVector3_ = owner_->Position() + way * cfg_->ShapeX;
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillPosition,
      {skillID_, lastAngle_, MivoPoint{.x = lastVector3_.x, .y = lastVector3_.y, .z = lastVector3_.z}});
}

void SkillUIOperationRectangle::ShowMarkers() {
  // A depth of 10 gives length 8. At 2 or below, the subtraction would leave zero or less, so 1 is
  // used. The lambda copies the value and may run after this method has returned.
  const float length = cfg_->ChoiceSphereZ > 2 ? cfg_->ChoiceSphereZ - 2 : 1;
  markers_.Show(panelCircle, AimMarkers::Strip, {this, [length](const Node& mark) {
    if (Ref<Node> scaled = mark.Find("scale_control")) scaled->SetLocalScale({1, 1, length});
    for (const char* unused : {"Blue", "Red"})
      if (Ref<Node> part = mark.Find(unused)) part->SetActive(false);
  }});
}
void SkillUIOperationRectangle::Aim() {
  const Vec3 way = DualTouchUtils::GetWorldMoveDir(lastAngle_, Vec3(0));
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->SetOrient(way, true);
  markers_.hit->SetPosition(markers_.release->Position());
  markers_.hit->SetLocalRotation(LookRotation(way));
}
void SkillUIOperationRectangle::Ask() {
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillAngle, {skillID_, lastAngle_});
}

// ---- turning

void SkillUIOperationRotate::OnEntry() {
  SkillUIOperationBase::OnEntry();
  if (cfg_) rotateSpeed_ = cfg_->AngularSpeed;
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
  // A Down while the skill runs asks for nothing. Otherwise the skill is requested, and if that
  // returns false the stick is hidden again; hideStickTarget is set first because ActivityUp
  // checks it.
  if (isUseSkill_ || BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {skillID_}) || !stick)
    return;
  stick->hideStickTarget = true;
  stick->ActivityUp();
}
void SkillUIOperationRotate::OnSkill(GameEventTypes event, QuickVarList& args) {
  if (const auto [skill] = ArgumentsAs<int>(args); skill != skillID_) return;
  isUseSkill_ = event == GameEventTypes::BeginSkill;
  if (Ref<UIEventExpandJoyStick> stick = Stick()) {
    // While the skill runs, the stick stays visible after the finger lifts, since ActivityUp then
    // hides nothing. The end of the skill hides it.
    stick->hideStickTarget = !isUseSkill_;
    stick->ActivityUp();
  }
  if (isUseSkill_) Turn(true);
}
void SkillUIOperationRotate::OnUpdate() {
  SkillUIOperationBase::OnUpdate();
  if (isUseSkill_) Turn(false);
}

// The shorter way round between two angles. For 3.0 and -3.0 the difference 6.0 wraps to about
// -0.28, so the result is 0.28 and not 6.
static float Between(float a, float b) { return std::abs(std::remainder(a - b, 2 * 3.14159265f)); }
void SkillUIOperationRotate::Turn(bool begins) {
  float aim = 0;
  DualTouchUtils::GetWorldMoveDir(aim, Vec3(0));
  const float now = owner_->Orient();
  // A new aim goes out at once if it is nearer than the last one sent; a farther one waits until
  // the character has come within 0.1 of the last. Facing 0 with 1.0 sent, an aim of 0.5 goes out,
  // but 2.0 waits.
  if (begins || std::abs(lastOrient_ - now) <= 0.1f || Between(lastOrient_, now) > Between(aim, now)) SendTurn(aim);
}
void SkillUIOperationRotate::SendTurn(float orient) {
  // lastOrient_ changes only on a send, so slow movement adds up: after 1.0, an aim of 1.004 is
  // dropped but 1.012 is sent.
  if (std::abs(lastOrient_ - orient) < 0.01f) return;
  lastOrient_ = orient;
  Send(TurnWithSkill{.orient = double(orient), .speed = double(rotateSpeed_)});
}
