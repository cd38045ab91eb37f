/*
 * Builds and updates an entity from its row in the npc table and its server properties. The set-up
 * routines load the model, its clothes and its animations over several frames, and OnReady adds
 * the effects of the clothes. Afterwards OnPropertyChange passes changes on to the panel above the
 * head, and changes of the attack or the combo record mark the skill actions as changed. A missing
 * table row is allowed throughout.
 */
#include "entity/npcs/npc_entity.h"

#include "core/helpers/convert.h"
#include "core/helpers/layer.h"
#include "core/texts/language.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/npcs/npc_kind.h"
#include "entity/plates/model_top_panel.h"
#include "tables/equipment.h"
#include "tables/npcs.h"
#include "tables/roles.h"

REGISTER(NpcEntity);

Row<NpcCfg> NpcEntity::Config() const { return FindNpc(ConfigID()); }
bool NpcEntity::IsNeutrality() const { return BaseEntityUtil::IsFuncnpcNpc(this); }

// ---- set-up

// The model name "heron_boy,3" means a skeleton with the clothes from the table row, and head 3.
Routine NpcEntity::OnSetupAvatar() {
  const std::string wanted = netObject->Get(prop::ModelName);
  const std::string name(Split(wanted, ',').front());
  if (name.empty()) co_return;
  auto row = Config();
  // Both models must be set for the bare skeleton to be loaded. "heron_boy" then comes from
  // models/skeleton_heron_boy.bundle as heron_boy_skeleton, otherwise from
  // models/mdl_heron_boy.bundle as heron_boy.
  const bool isDressed = row && row->WingModel > 0 && row->EquipModel > 0;
  const std::string file = LowerCase(name) + ".bundle";
  auto load = isDressed ? Load<NodeTemplate>("models/skeleton_" + file, name + "_skeleton")
                        : Load<NodeTemplate>("models/mdl_" + file, name);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  avatarModel_ = CopyFigure(load);
  if (!avatarModel_) co_return;
  ChooseSkin();
  // Taken before any clothes are put on, while the renderer found is still the model's own.
  const Ref<SkinnedRenderer> own = avatarModel_->GetBelow<SkinnedRenderer>();
  bool isChanged = false;
  // Puts on body and head as they arrive, in either order. The second check saves a frame of
  // waiting once both are done.
  while (body_.IsLoading() || head_.IsLoading()) {
    isChanged |= body_.PutOn(avatarModel_);
    head_.PutOn(avatarModel_);
    if (body_.IsLoading() || head_.IsLoading()) co_await NextFrame();
  }
  // Depends on the body alone: if only a head was put on, the model keeps its own renderer.
  if (isChanged && own) Scene::DestroyNow(own);  // replaced by the skin
  SetAvatar(avatarModel_);
  // Without a positive scale in the table, the size stays as it is.
  if (row && row->Scale > 0) node->SetLocalScale(Vec3(row->Scale));
}

void NpcEntity::ChooseSkin() {
  auto row = Config();
  auto clothes = row && row->EquipModel > 0 ? FindPiece(row->EquipModel) : nullptr;
  auto skin = clothes ? clothes->ClothSkins.find(1) : std::map<int, std::string>::const_iterator();
  // The test for clothes must come first, because without them the iterator belongs to no map.
  if (!clothes || skin == clothes->ClothSkins.end()) return;
  body_.Want(skin->second);
  const std::string model = netObject->Get(prop::ModelName);
  const auto parts = Split(model, ',');
  if (parts.size() < 2) return;  // keeps its own head
  // The clothes' own head goes before the one in the model name. For "heron_boy,3" and clothes
  // without a head, row 3 is looked up. If there is no such row, HeadSkinID itself is used.
  auto head = ConfigManager::Get<ChangeHeadCfgLoader>()->GetChangeHeadCfgById(
      ParseInt(clothes->HeadSkinID.empty() ? parts[1] : clothes->HeadSkinID));
  head_.Want(head ? head->MeshRes : clothes->HeadSkinID);
}

Routine NpcEntity::OnSetupController() {
  const std::string controller = netObject->Get(prop::Controller);
  if (controller.empty()) co_return;
  auto load = Load<AnimatorController>("controllers/" + LowerCase(controller) + ".bundle", controller);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  SetAnimatorController(load->GetAsset<AnimatorController>());
}

void NpcEntity::OnSetupLayer() { SetLayer(IsFacadeClone() ? Layer::FacadeLayer : Layer::NPC); }
void NpcEntity::OnSetupMovementMode() {
  for (auto mode : {MovementMode::Run, MovementMode::ServerAction}) EnableMovementMode(mode);
  SetMovementMode(MovementMode::Run);
}
void NpcEntity::OnSetupShadowQuality() {
  const bool wants =
      netObject->GetPropBool("ForceRealShadow") || GraphicsQualityManager::Quality() == GraphicsQuality::SkyHigh;
  ShadowMode(wants ? BestShadow(false) : EntityShadowMode::Low);
}
void NpcEntity::OnReady() {
  BaseEntity::OnReady();
  auto row = Config();
  auto clothes = row && row->EquipModel > 0 ? FindPiece(row->EquipModel) : nullptr;
  if (clothes && !clothes->ClothSkins.empty())
    clothEffects_.Play(clothes->ClothEffects, ',', this, avatarRoot_, EffectSet::Keep::All, 5);
}
void NpcEntity::OnRemove() {
  clothEffects_.StopImmediate();
  BaseEntity::OnRemove();
}

// ---- changes of properties

void NpcEntity::OnPropertyChange(const std::string& name, const Variant& now) {
  BaseEntity::OnPropertyChange(name, now);
  // True if the changed property is one of the given names.
  auto is = [&](auto... names) { return ((name == names) || ...); };
  // The state now, for changes of other properties that matter only for an escorted cart.
  const int escort = netObject->Get(prop::EscortState);

  if (is("AttackID")) {
    SetSkillActionRecordChange(true);
  } else if (is("EscortState")) {
    if (now.GetInt() == 1) ModelTopPanel::Tell(&ModelTopPanel::AddCarNpcName, this);
    if (now.GetInt() == 2) {
      ModelTopPanel::Tell(&ModelTopPanel::ChangeCarState, this);
      SetAnimationBool("escort", true);
    }
  } else if (is("Camp")) {
    ModelTopPanel::Tell(&ModelTopPanel::ChangeCamp, this);
  } else if (is("CantBeAttack", "GuildGuid", "PKArea", "TeamID", "ITRO") && escort >= 1) {
    ModelTopPanel::Tell(&ModelTopPanel::ChangeCarState, this);
    // Only the player named as the cart's Master gets the message, and only in state 1.
    if (is("CantBeAttack") && escort == 1 && MainPlayer() &&
        netObject->Get(prop::Master) == MainPlayer()->Get(prop::Name))
      GameItemUtil::ShowSystemMessageByLanguage(now.GetInt() ? "system_92001001" : "system_92001002");
  } else if (is("HPRatio")) {
    ModelTopPanel::Tell(&ModelTopPanel::ChangeHP, this);
  }
}

void NpcEntity::RefreshDeadState(int dead) {
  if (dead < 1) {
    StopDeadAnimation();
  } else {
    // A routine, because the choice of animation waits for the next frame.
    StartRoutine(PlayDeath(dead));
  }
}
Routine NpcEntity::PlayDeath(int dead) {
  co_await NextFrame();
  auto row = Config();
  // With dead at 2 and BossType 0, nothing is played here. For a body thrown by DEAD_HITOUT,
  // EntityServerActionMovement plays the dead animation when it lands.
  if (!row || dead == 1 || row->BossType != 0) PlayDeadAnimation();  // some are thrown into the air instead
}

// ---- skills that the server has given it, in the order of the record

void NpcEntity::InitSkillIndex() {
  // The normal attack is set apart from the combo. Each combo row gives the skill in its column 1
  // the row's own number as index.
  SetNormalSkillIndex(0, netObject->Get(prop::AttackID));
  for (int row = 0; row < netObject->GetRecordRowNum("combo_skill_rec"); ++row)
    SetSkillIndex(row, GameConvert::IntConvert(netObject->GetRecordValue("combo_skill_rec", row, 1)));
}
void NpcEntity::SetupSkillActions() {
  SetSkillActionRecordChange(true);
  netObject->RegisterRecordChange("combo_skill_rec", {this, &NpcEntity::OnComboChange});
}
void NpcEntity::UnsetupSkillActions() {
  BaseEntity::UnsetupSkillActions();
  // Must name the same object and method as in SetupSkillActions to match that registration.
  netObject->UnregisterRecordChange("combo_skill_rec", {this, &NpcEntity::OnComboChange});
}
