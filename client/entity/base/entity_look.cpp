/*
 * Controls how the entity is drawn: layer, light, tint, flash, shadow and effects. SetAvatar
 * places the model and OnRendererChange collects its renderers, then gives new ones the state that
 * a ready entity already has. Tint and flash share a cache of the renderers' own materials, which
 * SearchMaterials fills on demand and DestroyCachedMaterials drops. Hiding moves the nodes to
 * another layer and takes the shadow away.
 */
#include "entity/base/entity_look.h"

#include "core/helpers/layer.h"
#include "core/helpers/transform_util.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/registry/entity_manager.h"
#include "platform/assets/resources.h"

Color Multiply(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
Color Multiply(const std::vector<Color>& colors) {
  // White is the neutral start: an empty list gives white, and so the material's own colour comes
  // back when the last tint is removed.
  Color product{1, 1, 1, 1};
  for (Color color : colors) product = Multiply(product, color);
  return product;
}

// ---- hiding and showing

void EntityLook::Hide() {
  // Calls are counted: after two calls of Hide, one Show leaves the count at 1 and the entity
  // hidden, and the second shows it.
  if (++hideCount_ > 0) SetVisible(false);
}
void EntityLook::Show() {
  if (--hideCount_ < 1) SetVisible(true);
}
void EntityLook::Vote(bool& isHidden, bool hides) {
  // isHidden remembers the last vote, and an equal one is dropped. Otherwise a repeated vote would
  // be counted twice in hideCount_.
  if (std::exchange(isHidden, hides) == hides) return;
  if (hides) {
    Hide();
  } else {
    Show();
  }
}

void EntityLook::SetVisible(bool visible) {
  // Without a model, later calls apply the current state.
  if (isVisible_ == visible || !avatarModel_ || !avatarReady_) return;
  isVisible_ = visible;
  ApplyLayer(visible ? entityLayer_ : Layer::HideLayer);
  if (visible) OnSetupShadowQuality();
  else ShadowMode(EntityShadowMode::None);
}

void EntityLook::SetLayer(int layer) {
  entityLayer_ = layer;
  ApplyLayer(layer);
}
void EntityLook::ApplyLayer(int layer) {
  node->layer = layer;
  if (renderers_.empty()) return;
  // The plane hangs below the entity's node and not below the avatar, so it isn't among
  // renderers_.
  if (fakeShadowPlane_ && fakeShadowPlane_->Child(0)) fakeShadowPlane_->Child(0)->layer = layer;
  for (auto& renderer : renderers_)
    if (renderer) renderer->node->layer = layer;
}

void EntityLook::SetAvatar(Ref<Node> model) {
  avatarModel_ = model;
  if (!model) return;
  model->SetParent(avatarRoot_);
  TransformUtil::ResetPRS(model);
  OnRendererChange();
}
void EntityLook::OnRendererChange() {
  // Comes before the new search, because it gives the old renderers their materials back.
  DestroyCachedMaterials();
  renderers_ = avatarRoot_->GetAllBelow<Renderer>();
  if (!ready_) return;  // the set-up does the rest
  ApplyLayer(isVisible_ ? entityLayer_ : Layer::HideLayer);
  // Set here directly, since ShadowMode does nothing when the mode stays the same.
  for (auto& renderer : renderers_) renderer->castsShadow = shadowMode_ == EntityShadowMode::High;
  if (perObjectLighting_)
    for (auto& renderer : renderers_) Light(*renderer);
  if (!entityColorStack_.empty() && SearchMaterials()) Tint(Multiply(entityColorStack_));
}

void EntityLook::ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function) {
  for (auto& renderer : std::vector(renderers_))
    if (renderer && !function(renderer)) return;
}

// ---- light and colour

void EntityLook::EnablePerObjectLighting(Vec3 direction, Color color) {
  perObjectLighting_ = true;
  lightDir_ = direction;
  lightColor_ = color;
  for (auto& renderer : renderers_)
    if (renderer) Light(*renderer);
}
void EntityLook::DisablePerObjectLighting() {
  perObjectLighting_ = false;
  for (auto& renderer : renderers_)
    if (renderer) Light(*renderer);
}
void EntityLook::Light(Renderer& renderer) const {
  if (!perObjectLighting_ && !renderer.HasOwnMaterials()) return;
  Ref<Material> material = renderer.OwnMaterial();
  if (!material) return;
  if (!perObjectLighting_) {
    material->keywords.erase("PER_OBJECT_LIGHTING");
    return;
  }
  material->keywords.insert("PER_OBJECT_LIGHTING");
  material->SetVector("_CharacterLightDir2", Vec4(lightDir_, 0));
  material->SetColor("_CharacterLightColor2", lightColor_);
}

bool EntityLook::SearchMaterials() {
  // The colour is stored before it is tinted. Each tint then starts from it, so tints don't pile
  // up on earlier results.
  if (materialsCache_.empty())
    for (auto& renderer : renderers_)
      if (renderer)
        for (auto& material : renderer->OwnMaterials())
          materialsCache_.push_back({material, material->GetColor("_Color")});
  return !materialsCache_.empty();
}
void EntityLook::DestroyCachedMaterials() {
  if (std::exchange(materialsCache_, {}).empty()) return;
  for (auto& renderer : renderers_)
    if (renderer) renderer->SetMaterials(renderer->materials);
}

void EntityLook::SetColor(Color color) {
  entityColorStack_.push_back(color);
  if (SearchMaterials()) Tint(Multiply(entityColorStack_));
}
void EntityLook::UnsetColor(Color color) {
  // Removes one equal entry: if two buffs gave the same colour, the other one still tints.
  if (auto found = std::ranges::find(entityColorStack_, color); found != entityColorStack_.end())
    entityColorStack_.erase(found);
  if (SearchMaterials()) Tint(Multiply(entityColorStack_));
}
void EntityLook::Tint(Color tint) {
  for (auto& [material, own] : materialsCache_) material->SetColor("_Color", Multiply(tint, own));
}

static constexpr float FLASH_TIME = 0.5f;
void EntityLook::Flash(Color color) {
  if (!SearchMaterials()) return;
  for (auto& tinted : materialsCache_) {
    tinted.material->SetColor("_FlashColor", color);
    tinted.material->SetFloat("_FlashIntensity", 1);
  }
  flashRemain_ = FLASH_TIME;
}
void EntityLook::UpdateFlashColor() {
  if (flashRemain_ <= 0 || materialsCache_.empty()) return;
  // Stops at exactly 0, so that the last step writes an intensity of 0; a negative rest would
  // square to a glow that stays. Halfway, at 0.25 s, the intensity is 0.5 * 0.5 = 0.25.
  flashRemain_ = std::max(0.0f, flashRemain_ - FrameClock::FrameTime());
  const float left = flashRemain_ / FLASH_TIME;
  for (auto& tinted : materialsCache_) tinted.material->SetFloat("_FlashIntensity", left * left);
}

// ---- shadow

EntityShadowMode EntityLook::BestShadow(bool always) const {
  if (!GraphicsQualityManager::RealtimeShadowEnabled()) return EntityShadowMode::Low;
  // An entity that is being set up has no shadow yet.
  const bool hasOne = Ready() && shadowMode_ == EntityShadowMode::High;
  // A ready entity keeps the real shadow it has. CanSetRealShadow is asked only if neither that
  // nor `always` decides.
  const bool isGranted = always || hasOne || EntityManager::CanSetRealShadow();
  return isGranted ? EntityShadowMode::High : EntityShadowMode::Low;
}

void EntityLook::ShadowMode(EntityShadowMode mode) {
  if (std::exchange(shadowMode_, mode) == mode) return;
  const bool casts = mode == EntityShadowMode::High, spot = mode == EntityShadowMode::Low;
  const Callback<bool(Ref<Renderer>)> set{this, [casts](Ref<Renderer> renderer) {
    renderer->castsShadow = casts;
    return true;
  }};
  ApplyOnRenderers(set);
  // The plane is made when the mode is first Low, and after that only switched on and off.
  if (spot && !fakeShadowPlane_) {
    Ref<NodeTemplate> plane = Resources::Load<NodeTemplate>("System/fake_shadow");
    if (!plane) return;
    const float radius = netObject->GetPropFloat("ShadowRadius");
    fakeShadowPlane_ = plane->Copy(node);
    fakeShadowPlane_->SetLocalPosition({0, 0.05f, 0});
    // A ShadowRadius of 2 gives a scale of (2, 1, 2); at 0 or less it is (1.5, 1, 1.5).
    fakeShadowPlane_->SetLocalScale(radius > 0 ? Vec3(radius, 1, radius) : Vec3(1.5f, 1, 1.5f));
    fakeShadowPlane_->Child(0)->layer = node->layer;
  }
  if (fakeShadowPlane_) fakeShadowPlane_->SetActive(spot);
}

// ---- effects

Routine EntityLook::PlayEntityEffects() {
  co_await NextFrame();
  // Stopped first, so that a repeated call doesn't show looping effects twice.
  entityEffects_.Stop();
  entityEffects_.Play(netObject->GetPropString("Effect"), ';', this, Ref<Node>(node));
}
void EntityLook::PlayDeadEffect(int effect) {
  if (effect > 0) EffectManager::Play(effect, this, Position(), Quat(1, 0, 0, 0));
}

void EntityLook::AddBufferEffect(int buffer, std::string_view effects) {
  // The key is the slot from AddBuffer, not the buff's number. A second list for the same slot
  // joins the first, and RemoveBufferEffect stops both.
  bufferEffect_[buffer].Play(effects, ';', this, Ref<Node>(node));
}
void EntityLook::RemoveBufferEffect(int buffer) {
  if (auto found = bufferEffect_.extract(buffer)) found.mapped().Stop();
}
void EntityLook::ClearBufferEffect() {
  for (auto& [buffer, effects] : std::exchange(bufferEffect_, {})) EffectSet(effects).Stop();
}
void EntityLook::ChangeBufferState(bool show) {
  for (auto& [buffer, effects] : bufferEffect_) effects.Show(show);
}
