/*
 * Sets a player up, drives him in every frame and takes him down again. The skeleton and the
 * animator controller are loaded in routines; OnReady() then adds clothes, gear, mount and pet,
 * and for the main player the target search and the potions. OnReadyUpdate() runs the behaviour
 * tree first and then lets potions, mount, skill and footprints follow. The last part fills the
 * skill slots and listens to the records behind them.
 */
#include "entity/players/player_entity.h"

#include <limits>

#include "core/config/system_cfg.h"
#include "core/helpers/layer.h"
#include "core/managers.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/players/smart_base.h"
#include "entity/registry/entity_manager.h"
#include "platform/physics/collider.h"
#include "properties/fishing.h"
#include "records/equipment.h"
#include "records/skills.h"
#include "records/weddings.h"
#include "tables/roles.h"
#include "tables/scene_kind.h"
#include "tables/tricks.h"

REGISTER(PlayerEntity);

Vec3 PlayerEntity::CameraAimPosition() const {
  return mountEntity_ ? mountEntity_->Position() : BaseEntity::CameraAimPosition();
}

void PlayerEntity::RushTo(Vec3 point) {
  if (CurMovementMode() != MovementMode::Run) return;
  SetMovementMode(MovementMode::Rush);
  MoveTo(point);
}

// ---- set-up

Routine PlayerEntity::OnSetupAvatar() {
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(Prop("RoleKey"));
  if (!role) co_return LogWarning(Format("there is no role {0}", {Prop("RoleKey")}));
  auto load =
      Load<NodeTemplate>("models/skeleton_" + LowerCase(role->ShowBone) + ".bundle", role->ShowBone + "_skeleton");
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  avatarModel_ = CopyFigure(load);
  // Without a skeleton there is nothing to dress, so the routine ends before SetAvatar().
  if (!avatarModel_) co_return;
  // This names the skins that Dress() waits for. The avatar is handed over only after that, so
  // that it arrives dressed.
  OnBodyChange();
  Routine dress = Dress();
  co_await std::move(dress);
  SetAvatar(avatarModel_);
}

void PlayerEntity::OnSetupLayer() { SetLayer(Layer::Player); }

std::string PlayerEntity::ControllerName() {
  // The first that applies wins: the controller named in the properties, that of the role while
  // Faction is below 1, then that of the fighting style. An empty result means that there is none
  // to load.
  if (const std::string own = netObject->Get(prop::Controller); !own.empty()) return ForItsSex(own);
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(Prop("RoleKey"));
  if (role && Prop("Faction") < 1) return role->Controller;
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(Prop("Faction"));
  return style ? ForItsSex(style->Controller) : "";
}

Routine PlayerEntity::OnSetupController() {
  while (controller_ != ControllerName()) {  // it may change while the old one is loading
    // controller_ is set before the wait, so a second call that wants the same name has nothing to
    // do. Suppose the name changes from A to B while A is loading: if another call has set
    // controller_ to B, this one drops A below. If there was no such call, A is put on and the
    // loop goes round once more for B.
    const std::string wanted = controller_ = ControllerName();
    if (wanted.empty()) break;
    auto load = Load<AnimatorController>("controllers/" + LowerCase(wanted) + ".bundle", wanted);
    Routine arrival = Arrival(load);
    co_await std::move(arrival);
    if (wanted != controller_) co_return;  // a later call loads the other one
    DestroyAnimatorController();
    SetAnimatorController(load->GetAsset<AnimatorController>());
    ShowSkillsAnew();
  }
}

void PlayerEntity::OnSetupMovementMode() {
  for (auto mode : {MovementMode::Run, MovementMode::Rush, MovementMode::ServerAction}) EnableMovementMode(mode);
  SetMovementMode(MovementMode::Run);
  // Not for models in panels, which aren't on a map.
  if (!NetObjectManager::IsClientObject(ID())) EnableNavmeshSnapping();
}

void PlayerEntity::OnReady() {
  BaseEntity::OnReady();
  DisableAnimationCulling();  // so that steps are heard from behind the camera
  WearClothes();  // clothes and controller may have changed during the set-up
  SetupController();
  SetupFootStep();
  EquipWeapon(Worn("FashionWeapon", "Weapon"));
  EquipWing(Worn("FashionWing", "Wing"));
  PlaySkillEffect();
  if (Prop("MountFacadeState") > 0 && !IsDead()) CreateMount(Prop("MountFacadeCfgId"));
  CreatePetEntity(Prop("CutePet"));
  // This comes after CreatePetEntity(), so that the pet which was just made goes away again on the
  // wedding road.
  if (IsOnWeddingRoad(netObject)) {
    SetMovementMode(MovementMode::Marriage);
    DestroyPetEntity();
  }
  if (netObject->Get(prop::StartGoFishingTime) > 0 && !IsMoving()) SetMovementMode(MovementMode::Fish);
  SetFightState(false);
  if (IsMainPlayer()) BecomeMainPlayer();
  isContributioning_ = Prop("TransmitState") > 0;
  if (isContributioning_) StartRoutine(ShowContribution());
  if (IsFacadeClone()) SetLayer(Layer::FacadeLayer);
}

void PlayerEntity::BecomeMainPlayer() {
  // Where IsFBScene() holds, a target may be at any distance; elsewhere the global settings limit
  // it.
  selectTargetDistance = IsFBScene()
      ? std::numeric_limits<float>::max()
      : float(ParseDouble(ConfigManager::Get<GlobalCfgLoader>()->GetValue("AutoHangUp", "DetectScope"), 20));
  // So that the world's trigger volumes notice the player.
  node->GetOrAdd<CapsuleCollider>()->SetCapsule({0, Height / 2, 0}, Radius, Height);
  CallManager("GuideManager", "RunGuide", {Ref<BaseEntity>(this), Prop("GuideID")});
  InitTarget();
  drugs_.emplace();
  UpdateHPWarning();
}

// ---- every frame

void PlayerEntity::OnReadyUpdate() {
  if (!Target()) InitTarget();  // the target may have appeared after the player
  // The counter runs from 1 to 11 and starts again at 0, so the main player's attack target is
  // updated in every eleventh frame only.
  if (IsMainPlayer() && ++updateTargetCount_ == 11) {
    updateTargetCount_ = 0;
    UpdateAttackTarget(false);
  }
  if (Ref<SmartBase> tree = currentSmart_) {
    Ref(smartArgs_)->Owner = this;
    tree->OnExecute(*Ref(smartArgs_));
  }
  // OnStartSkill() sets lastSkillStart_, so each skill starts the five seconds anew: after a skill
  // at 12 the state lasts until the clock has passed 17.
  if (isFightState_ && FrameClock::Now() - lastSkillStart_ > 5) SetFightState(false);
  if (drugs_) drugs_->Update(*this);
  UpdateMovementMode();
  UpdateSkill();
  LeaveTrail();
  if (IsMainPlayer()) UpdatePlayerMaterial();
  if (DodgeFly && CurMovementMode() != MovementMode::ServerAction) {  // the flight was interrupted
    // Clearing the flag makes this happen once for each flight; otherwise every later frame would
    // force the player back to Run.
    DodgeFly = false;
    StopActionMove();
    SetMovementMode(MovementMode::Run);
  }
}

void PlayerEntity::OnRemove() {
  // The effects, the mount and the pet are objects of their own and are given up while the player
  // still works: DestroyMount() still changes his movement mode and his seat. The base class
  // therefore comes last.
  EffectManager::Stop(warningEffectObject_);
  EffectManager::Stop(contributionEffect_);
  EffectManager::Stop(equippedWing_);
  skillEffects_.StopImmediate();
  clothEffects_.StopImmediate();
  for (auto& effect : trail_) effect->Stop();
  UnequipWeapon();
  DestroyMount();
  DestroyPetEntity();
  BaseEntity::OnRemove();
}

// ---- skills: those of the fighting style, and those on the skill bar

void PlayerEntity::InitSkillIndex() {
  const int style = Prop("Faction");
  auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  if (!row) return;
  for (int slot = 0; int skill : row->AttackList) SetNormalSkillIndex(slot++, skill);
  constexpr int shownAtCreation = 2000;
  // This style takes its skills from the table instead of the skill bar, at most the first four
  // and fewer if the table has fewer.
  if (style == shownAtCreation) {
    if (auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style))
      for (int slot = 0; slot < 4 && slot < int(skills->size()); ++slot)
        SetSkillIndex(slot, skills->at(size_t(slot)).SkillID);
    return;
  }
  for (const SkillBar& bar : SkillBar::Of(netObject))
    for (int slot = 0; int skill : bar.skill) {
      // An empty place is skipped but still counted, so that each skill keeps its slot: 11, 0, 13
      // fill slots 0 and 2.
      if (skill > 0) SetSkillIndex(slot, skill);
      ++slot;
    }
}

void PlayerEntity::SetupSkillActions() {
  SetSkillActionRecordChange(true);
  netObject->RegisterRecordChange(SkillBar::Record, {this, &PlayerEntity::OnShortcutChange});
  netObject->RegisterRecordChange(PartLevels::Record, {this, &PlayerEntity::OnPartLevelChange});
}
void PlayerEntity::UnsetupSkillActions() {
  BaseEntity::UnsetupSkillActions();
  // Both records must be released with the same method that SetupSkillActions() registered, or
  // they would go on calling this player.
  netObject->UnregisterRecordChange(SkillBar::Record, {this, &PlayerEntity::OnShortcutChange});
  netObject->UnregisterRecordChange(PartLevels::Record, {this, &PlayerEntity::OnPartLevelChange});
}
void PlayerEntity::OnShortcutChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  SetSkillActionRecordChange(true);
  // These effects belong to the skills on the bar, so they are built anew when the bar changes.
  PlaySkillEffect();
}
