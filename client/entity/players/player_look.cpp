/*
 * Turns a player's properties into what is seen of him. Body and head take two steps:
 * OnBodyChange() picks the skins, and Dress() puts them on as they finish loading. shader_ holds
 * the shader in use and is shared by Dress(), the rim behind obstacles and the skills, so all of
 * them change it through ChangePlayerShader(). Weapons are left to weapons_, while wings, clothes,
 * skills and footprints are effects that are kept so that they can be stopped. New gear gets the
 * present visibility or shadow again after it is put on.
 */
#include "core/helpers/convert.h"
#include "core/helpers/layer.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/players/player_entity.h"
#include "platform/physics/physics.h"
#include "records/equipment.h"
#include "records/skills.h"
#include "tables/companions.h"
#include "tables/equipment.h"
#include "tables/roles.h"
#include "tables/skills.h"

// The gear and clothes that players wear.

static Row<EquipMainCfg> Equipment(int id) { return id > 0 ? FindPiece(id) : nullptr; }
static Row<RoleKeyCfg> RoleOf(const PlayerEntity& player) {
  return ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player.netObject->Get(prop::RoleKey));
}
// With a fashion item 52 and a worn piece 31 this gives 52; with a fashion item 0 it gives 31.
int PlayerEntity::Worn(std::string_view fashion, std::string_view own) const {
  return Prop(fashion) >= 1 ? Prop(fashion) : Prop(own);
}

// ---- body and head

void PlayerEntity::OnBodyChange() {
  auto role = RoleOf(*this);
  if (!role) return;
  auto heads = ConfigManager::Get<ChangeHeadCfgLoader>();
  auto head = heads->GetChangeHeadCfgById(Prop("Head"));
  // A head that isn't in the table is replaced by the first one in the role's list: "12,15" gives
  // 12.
  if (!head) head = heads->GetChangeHeadCfgById(ParseInt(Split(role->ShowHead, ',').front()));
  std::string bodySkin = role->BornBody, headSkin = head ? head->MeshRes : "", effects;
  // Clothes come last because they win over the role's body and the chosen head. They replace the
  // body only if they have a skin for this sex, and the head only if they name one.
  if (auto cloth = Equipment(Worn("FashionCloth", "Body"))) {
    if (auto found = cloth->ClothSkins.find(role->Sex); found != cloth->ClothSkins.end()) bodySkin = found->second;
    if (!cloth->HeadSkinID.empty()) headSkin = cloth->HeadSkinID;
    effects = cloth->ClothEffects;
  }
  body_.Want(bodySkin);
  head_.Want(headSkin);
  // The effects are restarted only when their list differs, so a mere change of the head leaves
  // them running.
  if (std::exchange(clothEffectList_, effects) == effects) return;
  clothEffects_.StopImmediate();
  clothEffects_.Play(effects, ',', this, avatarRoot_, EffectSet::Keep::All, 5);
}

void PlayerEntity::WearClothes() {
  OnBodyChange();
  if (IsShown()) StartRoutine(Dress());
}

// Puts on body and head when they are loaded.
Routine PlayerEntity::Dress() {
  if (body_.IsLoading() || head_.IsLoading()) co_await WaitForTurn();
  while (body_.IsLoading() || head_.IsLoading()) {
    bool changed = body_.PutOn(avatarModel_);
    // Joined with |= so that the head gets its turn even if the body has just changed; || would
    // skip the call.
    changed |= head_.PutOn(avatarModel_);
    if (changed && avatarReady_) {
      OnRendererChange();
      // The new renderers don't have the current shader yet. ChangePlayerShader() does nothing if
      // shader_ already has the wanted name, so shader_ is first set back to the default and the
      // former shader is then applied to all renderers. If it was the default, nothing needs to be
      // done.
      if (std::string shader = std::exchange(shader_, "Rivi03/Player"); shader != shader_) ChangePlayerShader(shader);
    }
    if (body_.IsLoading() || head_.IsLoading()) co_await NextFrame();
  }
}

void PlayerEntity::ChangePlayerShader(const std::string& shader) {
  // The materials are only touched when the name differs, which lets UpdatePlayerMaterial() call
  // this in every frame.
  if (std::exchange(shader_, shader) == shader) return;
  for (auto& renderer : renderers_)
    if (renderer)
      for (auto& material : renderer->OwnMaterials()) material->shader = shader;
}

void PlayerEntity::UpdatePlayerMaterial() {
  Ref<Camera> camera = Camera::Main();
  // A skill that hides the player goes first, as the choice below would make him visible again.
  // OnEndSkill() ends this by setting another shader.
  if (!camera || shader_ == GraphicsQualityManager::PlayerHideShader) return;
  constexpr float eaves = 2.5f;  // roofs and tree tops are wider than their base
  const unsigned solids = Layer::Make({Layer::LargeBuild, Layer::MiddleBuild, Layer::SmallBuild, Layer::Furniture});
  // way keeps its full length, and that length is also the distance to search, so things beyond
  // the camera don't count.
  const Vec3 chest = Position() + Vec3(0, 1, 0), way = camera->node->Position() - chest;
  // Only the thin ray tests the terrain. The sphere has a radius of 2.5 and starts 1 above the
  // player's position, so it reaches 1.5 below it and would touch the ground he stands on, which
  // would show the rim all the time.
  const bool isCovered = Physics::SweepSphere(chest, eaves, way, glm::length(way), solids) ||
      Physics::Ray(chest, way, glm::length(way), solids | LayerMask(Layer::Terrain));
  ChangePlayerShader(isCovered ? "Custom/MyShader-Rim-RimShader" : "Rivi03/Player");
}

// ---- weapons and wings

void PlayerEntity::EquipWeapon(int equipment) {
  auto row = Equipment(equipment);
  if (!row) return UnequipWeapon();
  auto role = RoleOf(*this);
  auto born = role ? Equipment(ParseInt(role->ShowWeapon)) : nullptr;
  // Reaching the maximum is enough: level 10 with a MaxPartValue of 10 is at its best.
  const bool atBest = netObject->GetPropBool(prop::ShowWeaponMaxEffect) || WeaponLevel() >= row->MaxPartValue;
  weapons_.Wear(*row, born ? &*born : nullptr, atBest);
  // Applies isArmed_ to the weapon just put on; otherwise one that is changed during a ride could
  // appear although weapons are hidden then.
  ShowWeapons();
}

int PlayerEntity::WeaponLevel() const { return PartLevels::Of(netObject)[0].level; }
void PlayerEntity::OnPartLevelChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int changed, int column, const Variant&) {
  constexpr int weapon = 1;
  // The kind of change is tested before the row is read, since after other changes, such as a
  // removal, the row need not exist.
  if (change != NetObjectRecordChangeTypes::SetValue || column != PartLevels::Column(&PartLevels::level) ||
      PartLevels::Of(netObject)[changed].part != weapon)
    return;
  auto row = Equipment(Worn("FashionWeapon", "Weapon"));
  const bool hasBest = row && (row->LeftMaxEffectID >= 1 || row->RightMaxEffectID >= 1);
  // Only the step that reaches the maximum puts the weapon on anew. With a MaxPartValue of 10 that
  // is the change from 9 to 10; a later 11 changes nothing in its look.
  if (hasBest && WeaponLevel() == row->MaxPartValue) EquipWeapon(row->ID);
}

void PlayerEntity::EquipWing(int equipment) {
  UnequipWing();
  auto row = Equipment(equipment);
  // An ID that isn't a piece of equipment is looked up among the common models, which can name
  // wing effects too.
  auto grown = row ? nullptr : ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(equipment);
  if (!row && !grown) return;
  auto role = RoleOf(*this);
  if (const int model = ShownEffect(row ? row->WingEffects : grown->WingEffects, role ? ParseInt(role->BornWing) : 0))
    equippedWing_ = EffectManager::Play(model, this, Ref<Node>(node));
  SetWingShadow();
}
void PlayerEntity::SetWingAnimState(bool runs) {
  Ref<Node> wing = equippedWing_ ? equippedWing_->Model() : nullptr;
  if (Ref<Animator> animator = wing ? wing->GetBelow<Animator>() : nullptr) animator->SetBool("run", runs);
}

Ref<Node> PlayerEntity::FindBindPoint(std::string_view name) {
  // The skeleton goes before the weapons if both have a node of that name. An unknown name gives
  // the avatar's root, so that an effect still appears on the player.
  Ref<Node> found = FindBindPointTransform(name);
  if (!found) found = weapons_.FindBindPoint(name);
  return found ? found : avatarRoot_;
}
void PlayerEntity::ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function) {
  BaseEntity::ApplyOnRenderers(function);
  weapons_.ForEachRenderer(function);
}

// ---- shadow

void PlayerEntity::OnSetupShadowQuality() {
  const bool always = IsMainPlayer() || GraphicsQualityManager::ForceHighQuality();
  if (mountEntity_) mountEntity_->RefreshShadowSettings();
  if (petEntity_) petEntity_->RefreshShadowSettings();
  // The first case that applies wins: the wish of a panel, then the main player, a general demand
  // for high quality or the SkyHigh setting. The wings are refreshed after this because
  // SetWingShadow() reads the mode chosen here.
  if (forceHighQuality_) ShadowMode(EntityShadowMode::High);
  else if (always || GraphicsQualityManager::Quality() == GraphicsQuality::SkyHigh) ShadowMode(BestShadow(always));
  else ShadowMode(EntityShadowMode::Low);
  weapons_.Refresh();
  SetWingShadow();
}
void PlayerEntity::SetWingShadow() {
  if (equippedWing_)
    equippedWing_->ApplyOnRenderers({this, [casts = ShadowMode() == EntityShadowMode::High](Ref<Renderer> renderer) {
      renderer->castsShadow = casts;
      return true;
    }});
}
void PlayerEntity::ForceHighQuality(bool force) {
  forceHighQuality_ = force;
  // Before the player is ready the flag is only stored. Taking it back doesn't change the shadow
  // at once either; that waits for the next OnSetupShadowQuality().
  if (force && ready_) OnSetupShadowQuality();
}

// ---- effects of skills and footprints

void PlayerEntity::PlaySkillEffect() {
  skillEffects_.StopImmediate();
  auto skills = ConfigManager::Get<SkillMainCfgLoader>();
  // Only the skills in the first three slots of the bar show a lasting effect.
  for (int slot = 0; slot < 3; ++slot)
    if (auto skill = skills->GetValue(SkillBar::At(netObject, slot)); skill && skill->SkillEffect)
      skillEffects_.Add(EffectManager::Play(skill->SkillEffect, this, Ref<Node>(node)));
}

void PlayerEntity::LeaveTrail() {
  if (FrameClock::Now() - trailTime_ < 0.3 || !IsMainPlayer() || Prop("IsShowFashion") >= 1 ||
      Prop("MountFacadeState") >= 1)
    return;
  auto fashion = Equipment(Prop("FashionFoot"));
  if (!fashion) return;
  // The oldest print goes before a new one is added, so there are never more than six.
  if (trail_.size() > 5) {
    trail_.front()->Stop();
    trail_.pop_front();
  }
  // Standing still leaves no print and doesn't touch trailTime_, so the first step after a rest of
  // 0.3 seconds or more leaves one at once.
  if (trailPosition_ == Position()) return;
  trailTime_ = FrameClock::Now();
  trailPosition_ = Position();
  if (auto effect =
          EffectManager::Play(ParseInt(fashion->ClothEffects), this, Position() + Vec3(0, 0.2f, 0), Rotation()))
    trail_.push_back(effect);
}

void PlayerEntity::OnStartSkill() {
  // This comes before the test of the row, so that a skill without one also prolongs the fight
  // state.
  lastSkillStart_ = FrameClock::Now();
  if (Prop("FightState") == 1) SetFightState(true);
  const Row<SkillMainCfg>& row = CurrentSkill().skillMain;
  if (!row) return;
  // The colour is kept because OnEndSkill() has to take away exactly the tint that was added here.
  if (!row->WeaponColor.empty()) SetWeaponColor(skillWeaponColor_ = GameConvert::ColorConvert(row->WeaponColor, ','));
  if (row->HideSelf == 1) ChangePlayerShader(GraphicsQualityManager::PlayerHideShader);
}
void PlayerEntity::OnEndSkill() {
  if (!CurrentSkill().skillMain->WeaponColor.empty()) UnsetWeaponColor(skillWeaponColor_);
  // This also ends the hiding that OnStartSkill() may have begun. For the main player
  // UpdatePlayerMaterial() then chooses between rim and default again.
  ChangePlayerShader(GraphicsQualityManager::PlayerRimShader);
}
