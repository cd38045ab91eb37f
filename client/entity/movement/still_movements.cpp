#include "entity/movement/still_movements.h"

#include "core/helpers/layer.h"
#include "core/managers.h"
#include "entity/movement/mount_movement.h"
#include "entity/movement/wire_point.h"
#include "entity/base/base_entity.h"
#include "entity/registry/entity_manager.h"
#include "records/moving.h"

REGISTER(EntityPickMovement);
REGISTER(EntityFishMovement);
REGISTER(EntityMarriageMovement);

// ---- gathering

void EntityPickMovement::OnEnter() { owner->PlaySkillActionPick(); }
void EntityPickMovement::OnExit() { owner->SetAnimationBool("pick", false); }
void EntityPickMovement::MoveTo(Vec3) {
  controller->SetMode(MovementMode::Run);
  if (owner->IsMainPlayer()) CallManager("HyperlinkManager", "CloseSlider");
}

// ---- fishing

void EntityFishMovement::OnEnter() {
  owner->SetAnimationBool("fish", true);
  owner->SetWeaponState(false);
  const std::string rod = std::to_string(rodModel_);
  rod_ = {"models/mdl_" + rod + ".bundle", rod};
}
void EntityFishMovement::OnExit() {
  owner->SetAnimationBool("fish", false);
  owner->SetWeaponState(true);
  if (m_model) Scene::Destroy(m_model);
  m_model = m_point = nullptr;
  rod_ = {};
}

void EntityFishMovement::Update() {
  if (rod_.IsLoading() && rod_.Arrives()) HoldRod();
  if (owner->IsMoving() || !m_model || !m_point) return;
  m_model->SetActive(owner->node->layer != Layer::HideLayer);
  m_model->SetRotation(m_point->Rotation());
  m_model->SetPosition(m_point->Position());
  owner->SetWeaponState(false);  // also for a weapon put on while fishing
  owner->SetAnimationBool("fish", true);
}
void EntityFishMovement::HoldRod() {
  Ref<NodeTemplate> rod = rod_.Get();
  m_point = owner->node->FindBelow("weapon_R_01");
  LogInfo(Format("模型加载{0}", {!rod}));
  if (!rod) return LogError("预设为空");
  if (!m_point) return LogError("绑点为空");
  m_model = rod->Copy(owner->node);
  m_model->SetLayerOfAll(owner->node->layer);
}

// ---- the wedding procession

void EntityMarriageMovement::OnEnter() {
  SetState();
  GetEntity();
}
void EntityMarriageMovement::OnExit() {
  if (IsGroom()) SitOn(*owner, 0);
  else owner->SetAnimationBool("pick", false);
  owner->UnbindAvatar();
  m_followEntity = nullptr;
  m_bindPoint = nullptr;
}

void EntityMarriageMovement::SetState() {
  m_sex = owner->netObject->Get(prop::Sex);
  if (IsGroom()) return SitOn(*owner, m_mountID);
  owner->SetAnimationBool("pick", true);
  owner->PlayDownAction();
}
void EntityMarriageMovement::GetEntity() {
  m_followEntity = EntityManager::FindEntityByConfigID(m_entityConfig);
  FindPoint();
}
void EntityMarriageMovement::FindPoint() {
  if (!m_followEntity || (m_bindPoint && m_bindPoint != m_followEntity->AvatarRoot())) return;
  if (m_sex == 1) m_bindPoint = m_followEntity->FindBindPoint("z_zuo");
  else if (m_sex == 0) m_bindPoint = m_followEntity->FindBindPoint("zuo_pepole");
}

void EntityMarriageMovement::Update() {
  if (!m_followEntity) return GetEntity();
  FindPoint();
  owner->SetPosition(m_followEntity->Position());
  owner->SetOrient(m_followEntity->Orient(), false);
  if (m_bindPoint) owner->BindAvatarTo(m_bindPoint, true, false);
  SetState();
}

bool EntityMarriageMovement::OnSerialize(QuickVarList& data) {
  const Vec3 at = owner->Position();
  const float orient = owner->Orient();
  for (float value : {at.x, at.y, at.z, orient}) data.AddFloat(value);
  data.AddBool(false);
  data.AddFloat(orient);
  return true;
}
void EntityMarriageMovement::OnDeserializeRelocate(const SomebodyIsPut& put) { Relocate(*owner, put); }
