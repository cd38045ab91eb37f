/*
 * Puts weapon models and their effects on a player and keeps their look in line with the owner.
 * Wear empties both hands and fills each through Hold; models load later, so layer, shadow, light
 * and attached effects are set in a callback. Calls that change visibility, layer or tint go
 * through both weapons and skip empty hands.
 */
#include "entity/players/worn_gear.h"

#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "tables/equipment.h"

// The bundle of `instead` isn't checked. For example, with 500 wanted and 400 instead, a missing
// bundle for 500 gives 400, but a missing row for 500 gives 0.
int ShownEffect(int wanted, int instead) {
  auto row = ConfigManager::Get<EffectCfgLoader>()->GetConfig(wanted);
  if (!row) return 0;
  const std::string bundle = Format(EffectManager::effectBundlePath, {LowerCase(row->AssetName)});
  return AssetLoadManager::AssetBundleFileExists(bundle) ? wanted : instead;
}

void WornGear::Wear(const EquipMainCfg& row, const EquipMainCfg* born, bool atBest) {
  Remove();
  // Without a `born` row the replacement is 0, so a hand whose model has no bundle stays empty.
  Hold(weapons_[0], row.LeftWeapon, born ? born->LeftWeapon : 0, row.LeftEffectID, atBest ? row.LeftMaxEffectID : 0);
  Hold(
      weapons_[1], row.RightWeapon, born ? born->RightWeapon : 0, row.RightEffectID, atBest ? row.RightMaxEffectID : 0);
}

void WornGear::Hold(Weapon& weapon, int model, int born, int effect, int bestEffect) {
  // Without a model there are no effects either, as they hang on the model's node.
  if ((model = ShownEffect(model, born)) == 0) return;
  // The pointer to the weapon stays valid until the callback runs, because the weapons lie in a
  // fixed array of this object.
  const EffectManager::OnLoad prepare{owner_, [this, weapon = &weapon, effect, bestEffect](Ref<EffectObject> loaded) {
    for (auto& renderer : loaded->Model()->GetAllBelow<Renderer>()) Prepare(*renderer);
    // An ID of 0 means no effect, as for the best effect when `atBest` is false.
    for (int id : {effect, bestEffect})
      if (id > 0) weapon->effects.Add(EffectManager::Play(id, owner_, loaded->Model()));
  }};
  weapon.model = EffectManager::Play(model, owner_, Ref<Node>(owner_->node), prepare);
}

void WornGear::Remove() {
  // Must come before the models are stopped. The list of tints isn't emptied, so buffs that still
  // last can tint the next weapon.
  Tint(Color());  // resets the tint, because the models will be reused
  for (Weapon& weapon : weapons_) {
    EffectManager::Stop(weapon.model);
    weapon.effects.StopImmediate();
  }
}

// ---- looking like the owner

void WornGear::Prepare(Renderer& renderer) {
  renderer.node->layer = owner_->IsFacadeClone() ? Layer::FacadeLayer : Layer::Weapon;
  renderer.castsShadow = owner_->ShadowMode() == EntityShadowMode::High;
  owner_->Light(renderer);
}
void WornGear::Refresh() {
  ForEachRenderer({owner_, [this](Ref<Renderer> renderer) {
    Prepare(*renderer);
    return true;
  }});
}
void WornGear::ForEachRenderer(Callback<bool(Ref<Renderer>)> function) {
  // Models that are still loading are skipped; they get their settings from Prepare when they're
  // loaded.
  for (Weapon& weapon : weapons_)
    if (weapon.model && weapon.model->IsLoaded()) weapon.model->ApplyOnRenderers(function);
}

void WornGear::Show(bool show) {
  for (Weapon& weapon : weapons_) {
    if (weapon.model) weapon.model->SetEffectState(show);
    weapon.effects.Show(show);
  }
}
void WornGear::SetLayer(std::string_view layer, bool reset) {
  for (Weapon& weapon : weapons_) {
    if (weapon.model) weapon.model->SetLayerName(layer, reset);
    weapon.effects.SetLayer(layer, reset);
  }
}

// The tints are kept as a list so that each can be taken back alone: if two buffs add the same
// colour and one ends, the other's entry remains.
void WornGear::AddTint(Color color) {
  tints_.push_back(color);
  ShowTints();
}
void WornGear::RemoveTint(Color color) {
  if (auto found = std::ranges::find(tints_, color); found != tints_.end()) tints_.erase(found);
  ShowTints();
}
void WornGear::Tint(Color color) {
  const Callback<bool(Ref<Renderer>)> tint{owner_, [color](Ref<Renderer> renderer) {
    for (auto& material : renderer->OwnMaterials()) material->SetColor("_Color", color);
    return true;
  }};
  for (Weapon& weapon : weapons_)
    if (weapon.model) weapon.model->ApplyOnRenderers(tint);
}

// Models come before effects, and the left hand before the right; the first match wins.
Ref<Node> WornGear::FindBindPoint(std::string_view name) {
  for (Weapon& weapon : weapons_)
    if (Ref<Node> model = weapon.model ? weapon.model->Model() : nullptr)
      if (Ref<Node> found = model->FindBelow(name)) return found;
  for (Weapon& weapon : weapons_)
    if (Ref<Node> found = weapon.effects.FindBelow(name)) return found;
  return nullptr;
}
