/*
 * Starts effects, updates them and keeps their models for reuse. Both forms of Play lead to Begin,
 * where Fetch checks the table, the bundle and the limit and finds an idle body or makes one.
 * OnUpdate then moves the effects on and gives the bodies of expired ones back to a pool. An
 * effect that has been stopped therefore keeps its body, and its place in unimportant_, until an
 * update takes it back. Leaving the scene drops the effects and both pools.
 */
#include "effects/effect_manager.h"

#include "core/helpers/layer.h"

REGISTER(EffectManager);

static constexpr int fullBudget = 76;  // the most particle systems of unimportant effects

void EffectManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &EffectManager::Clear});
}


Ref<EffectObject> EffectManager::Play(
    int id, Ref<EffectSender> sender, Vec3 position, Quat rotation, OnLoad onLoad, Quality quality) {
  return Instance()->Begin(id, std::move(sender), {position, rotation}, nullptr, std::move(onLoad), quality);
}

// Returns the node to which the effect is attached.
static Ref<Node> Bound(const EffectCfg& config, const Ref<Node>& target) {
  // The search goes from a node below the target to the entity's own bind point, and falls back to
  // the target, so a wrong name still gives a usable node.
  if (config.BindPoint.empty()) return target;
  if (Ref<Node> found = target->FindBelow(config.BindPoint)) return found;
  Ref<EffectSender> entity = target->Get<EffectSender>();
  Ref<Node> known = entity ? entity->FindBindPoint(config.BindPoint) : nullptr;
  return known ? known : target;
}

Ref<EffectObject> EffectManager::Play(
    int id, Ref<EffectSender> sender, Ref<Node> target, OnLoad onLoad, Quality quality) {
  Row<EffectCfg> config = ConfigManager::Get<EffectCfgLoader>()->GetConfig(id);
  // Without a row the anchor stays empty, which does no harm: Fetch finds no row either, and Begin
  // returns before it uses the anchor.
  Anchor anchor = config ? Anchor(Bound(*config, target)) : Anchor();
  return Instance()->Begin(id, std::move(sender), anchor, target, std::move(onLoad), quality);
}

Ref<EffectObject> EffectManager::Begin(
    int id, Ref<EffectSender> sender, Anchor anchor, Ref<Node> target, OnLoad onLoad, Quality quality) {
  Ref<EffectObject> effect = Fetch(id, sender);
  if (!effect) return nullptr;
  (updating_ ? pending_ : active_).push_back(effect);
  // An effect started during an update waits in pending_, so its own first update comes in a later
  // frame. The quality must be set before Start, which passes it to a reused model.
  effect->target_ = std::move(target);
  effect->onLoad_ = std::move(onLoad);
  effect->quality_ = quality;
  effect->Start(std::move(anchor));
  return effect;
}

Ref<EffectObject> EffectManager::Fetch(int id, const Ref<EffectSender>& sender) {
  Row<EffectCfg> config = ConfigManager::Get<EffectCfgLoader>()->GetConfig(id);
  if (!config) return LogError(Format("Failed to find config of effect {0}", {id})), nullptr;
  if (!AssetLoadManager::AssetBundleFileExists(Format(effectBundlePath, {LowerCase(config->AssetName)})))
    return nullptr;
  const bool counts = config->Priority != int(EffectPriority::High);
  // With a limit of 50 and 50 counted, a Low effect is refused. One between Low and High first
  // stops a Low one; if there is none to stop, it plays just for the main player. The count may
  // pass the limit for a while, because the stopped effect is subtracted when it is taken back.
  if (counts && unimportant_ >= maxCount_) {
    if (config->Priority == int(EffectPriority::Low)) return nullptr;
    if (!StopUnimportant() && !(sender && sender->IsMainPlayer())) return nullptr;
  }
  const bool other = sender && sender->IsFacadeClone();
  const int layer = other ? Layer::FacadeLayer : Layer::Effect;
  auto fits = [&](const EffectObject::Body& idle) { return idle.id == id && idle.node; };
  Ref<EffectObject::Body> body = (other ? otherLayerPool_ : pool_).Take(fits);
  // An earlier user may have changed the layers through SetLayerName, so a reused body gets its
  // layer again.
  if (body) body->node->SetLayerOfAll(layer);
  else body = New<EffectObject::Body>(Ref<Node>(node), *config, layer);
  // Adds 1, or 0 for priority High. TakeBack subtracts by the same test, so the two must stay
  // alike.
  unimportant_ += counts;
  return Adopt(new EffectObject(config, sender, body, other));
}

// Stops the oldest unimportant effect that would end by itself.
bool EffectManager::StopUnimportant() {
  for (auto& effect : active_) {
    // Expired effects stay in the list until the next update. Without skipping them, two calls in
    // one frame could pick the same effect and make room once.
    if (effect->IsLoop() || effect->config_->Priority != int(EffectPriority::Low) || effect->Expired()) continue;
    effect->StopImmediate();
    return true;
  }
  return false;
}

void EffectManager::Stop(Ref<EffectObject>& effect) {
  if (effect) effect->StopImmediate();
  effect = nullptr;
}

// ---- updates

void EffectManager::OnUpdate() {
  if (active_.empty()) return;
  updating_ = true;
  for (size_t i = 0; i < active_.size(); ++i) {  // by index, because a callback may end the scene
    // This reference keeps the effect alive if a callback ends the scene and Clear empties the
    // list during Update.
    Ref<EffectObject> effect = active_[i];
    Guarded([&] { effect->Update(); });
    if (effect->Expired()) TakeBack(*effect);
  }
  // Tests the body, not Expired: an effect that a later one stopped in this loop is expired but
  // still has its body. It must stay for the next update, or its body and its count would be lost.
  std::erase_if(active_, [](auto& effect) { return !effect->body_; });
  updating_ = false;
  active_.insert(active_.end(), pending_.rbegin(), pending_.rend());
  pending_.clear();
}

void EffectManager::OnLateUpdate() {
  for (auto& effect : active_) Guarded([&] { effect->LateUpdate(); });
}

void EffectManager::TakeBack(EffectObject& effect) {
  // Taking the body out first makes a second call return early, so unimportant_ drops once per
  // effect. After Clear there is no body, and the count stays 0.
  Ref<EffectObject::Body> body = std::exchange(effect.body_, nullptr);
  if (!body) return;
  unimportant_ -= effect.config_->Priority != int(EffectPriority::High);
  if (!body->node || body->HasEnded()) return;
  // Other code had moved it to another node.
  if (body->node->Parent() != Ref<Node>(node)) body->node->SetParent(Ref<Node>(node));
  (effect.IsOtherLayer() ? otherLayerPool_ : pool_).Put(body);
}

void EffectManager::Clear(GameEventTypes, QuickVarList&) {
  // The lists are emptied before the effects are stopped, which also ends a loop in OnUpdate that
  // is under way.
  for (auto* effects : {&active_, &pending_})
    for (auto& effect : std::exchange(*effects, {})) {
      effect->StopImmediate();
      // Without a body, TakeBack can't put anything into the cleared pools. The particle budget
      // needs no reset here, since StopImmediate hides the effect and so returns its share.
      effect->body_ = nullptr;
    }
  pool_.Clear();
  otherLayerPool_.Clear();
  unimportant_ = 0;
}

// ---- counting particle systems

void EffectManager::AddParticles(EffectObject::Body& body) {
  // An effect shown before it starts to play is shown again at that moment, and must not count
  // twice.
  if (body.counted) return;
  // The budget is tested before adding, so the last effect may exceed it: at 75, one with 10
  // systems is accepted and gives 85. After that, systems are stopped and counted stays 0, so that
  // RemoveParticles subtracts nothing for them.
  if (particleSystems_ < fullBudget) particleSystems_ += body.counted = int(body.particles.size());
  else
    for (auto& system : body.particles)
      if (system) system->Stop();
}
void EffectManager::RemoveParticles(EffectObject::Body& body) { particleSystems_ -= std::exchange(body.counted, 0); }

Ref<EffectObject> EffectManager::Find(int id) {
  for (auto& effect : Instance()->active_)
    if (effect->EffectID() == id) return effect;
  return nullptr;
}

int EffectManager::EffectCount() {
  auto& self = *Instance();
  // Expired effects that still wait to be taken back are left out here.
  return int(
      std::ranges::count_if(self.active_, [](auto& effect) { return !effect->Expired(); }) + self.pending_.size());
}

int EffectManager::MainPlayerEffectCount() {
  auto isMine = [](auto& effect) { return effect->sender_ && effect->sender_->IsMainPlayer(); };
  auto& self = *Instance();
  return int(std::ranges::count_if(self.active_, isMine) + std::ranges::count_if(self.pending_, isMine));
}
