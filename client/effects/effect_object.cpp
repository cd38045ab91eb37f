/*
 * Runs one effect from its start to its end. Update waits for the model, calls the waiting
 * callbacks, and then lets MoveOn lead through delay, playing and fading out as the time of each
 * state runs out. LateUpdate places the body at the anchor and hides it along with its target.
 * Changes of visibility go through Show, which also keeps the manager's particle budget right.
 * Ending an effect marks it as expired; the manager takes the body away afterwards.
 */
#include "effects/effect_object.h"

#include "base/variant.h"
#include "core/helpers/layer.h"
#include "effects/effect_manager.h"
#include "effects/sounds/audio_manager.h"

EffectObject::Body::Body(Ref<Node> parent, const EffectCfg& config, int layer)
    : LoadedModel(std::to_string(config.ID), std::move(parent),
          Format(EffectManager::effectBundlePath, {LowerCase(config.AssetName)}), config.AssetName),
      id(config.ID),
      layer(layer) {
  node->layer = layer;
}

void EffectObject::Body::OnLoaded() {
  // Uses the node's present layer, not the original one, so that a change made during loading also
  // reaches the model.
  node->SetLayerOfAll(node->layer);
  fadeOut = model->Get<EffectFadeOut>();
  quality = model->Get<EffectQualitySwitcher>();
  particles = model->GetAllBelow<ParticleSystem>();
}

EffectObject::EffectObject(Row<EffectCfg> config, Ref<EffectSender> sender, Ref<Body> body, bool isOtherLayer)
    : config_(config),
      sender_(std::move(sender)),
      body_(std::move(body)),
      isOtherLayer_(isOtherLayer) {}

void EffectObject::Start(Anchor anchor) {
  anchor_ = std::move(anchor);
  // Matters for a reused body, whose model is already there. For a new one, Update sets the
  // quality after loading.
  if (body_->quality) body_->quality->SetQuality(quality_);
  // The position is set once even if the effect doesn't follow; it then stays where it started.
  Place(true, config_->InitFollowRotation, config_->FollowScale);
}

// ---- life of an effect

void EffectObject::Update() {
  if (!body_->node) {
    LogError(Format("EffectObject::UpdatePosition() error config id: {0}", {EffectID()}));
    return StopImmediate();
  }
  if (!IsLoaded()) {
    // If Load returns true and there is still no model, the effect ends.
    if (body_->Load() && !IsLoaded()) StopImmediate();
    if (body_->quality) body_->quality->SetQuality(quality_);
    // The time doesn't run during loading, so a slow load shortens neither the delay nor the
    // lifetime.
    return;
  }
  // The callback is taken out before the call, so it runs once even if it leads back here.
  if (OnLoad onLoad = std::exchange(onLoad_, {})) onLoad(this);
  if (auto onRenderers = std::exchange(onRenderers_, {})) ApplyOnRenderers(onRenderers);
  if (!body_) return;  // the callbacks have ended the scene

  elapsed_ += int(FrameClock::FrameTime() * 1000);
  switch (state_) {
    case State::Initial: MoveOn(); break;
    case State::Delay:
      if (elapsed_ > config_->Delay) MoveOn();
      break;
    case State::Playing:
      if (!IsLoop() && elapsed_ > config_->Lifetime) MoveOn();
      break;
    case State::FadeOut:
      if (elapsed_ > config_->FadeOutTime) MoveOn();
      break;
    case State::Expired: return;
  }
  // An effect that already fades out isn't cut off by this, because Stop leaves that state alone.
  if (anchor_.IsLost()) Stop();
}

void EffectObject::MoveOn() {
  // Each state counts from 0. With Delay 200, Lifetime 1000 and FadeOutTime 500, the effect waits
  // until more than 200 ms have passed, plays for over 1000 and fades for over 500.
  elapsed_ = 0;
  if (state_ == State::Initial && config_->Delay > 0) {
    state_ = State::Delay;
  } else if (state_ == State::Initial || state_ == State::Delay) {
    state_ = State::Playing;
    // Without this, Show would return early and the particles, unknown before loading, would be
    // missing from the budget.
    isShown_ = false;  // also if it was shown before its model had loaded
    Show(true);
    PlayCompanions(config_->OnBeginPlayArray);
    PlaySound();
  } else if (state_ == State::Playing) {
    if (config_->FadeOutTime > 0) state_ = State::FadeOut;
    else StopImmediate();
    PlayCompanions(config_->OnEndPlayArray);
    StopSound();
    // The body is still there even after StopImmediate, since the manager alone removes it.
    if (body_->fadeOut) body_->fadeOut->BeginFadeOut();
  } else {
    StopImmediate();
  }
}

void EffectObject::Stop() {
  // While playing, this starts the fade, or ends the effect if FadeOutTime is 0. Before playing
  // there is nothing to fade, so it ends at once.
  if (state_ == State::Playing) MoveOn();
  else if (state_ != State::FadeOut) StopImmediate();
  StopCompanions(&EffectObject::Stop);
}

void EffectObject::StopImmediate() {
  state_ = State::Expired;
  Show(false);
  StopSound();
  StopCompanions(&EffectObject::StopImmediate);
  companions_.clear();
}

void EffectObject::StopCompanions(void (EffectObject::*stop)()) {
  // Walks a copy, so that companions_ may change while the companions are being stopped.
  for (auto& companion : std::vector(companions_)) ((*companion).*stop)();
}

void EffectObject::PlayCompanions(const std::vector<int>& ids) {
  for (int id : ids) {
    // Uses target_ and not the anchor's node, so that each companion looks for its own bind point
    // from the same start.
    Ref<EffectObject> companion = target_ ? EffectManager::Play(id, sender_, target_)
                                          : EffectManager::Play(id, sender_, anchor_.Position(), anchor_.Rotation());
    // Other companions end by their own lifetime. Looping ones must be kept, or nothing here could
    // stop them.
    if (companion && companion->IsLoop()) companions_.push_back(companion);
  }
}

void EffectObject::PlaySound() {
  if (sound_ || !config_->Audio) return;
  sound_ = anchor_.GetNode() ? AudioManager::PlayAudio(config_->Audio, anchor_.GetNode())
                             : AudioManager::PlayAudio(config_->Audio, anchor_.Position());
}
void EffectObject::StopSound() {  // short sounds play to their end
  if (sound_ && sound_->IsLoop()) sound_->Stop();
  sound_ = nullptr;
}

// ---- position and visibility

void EffectObject::LateUpdate() {
  if (Expired() || !body_->node) return;
  // Also runs during loading and delay, so a following effect is in the right place when it
  // appears.
  Place(config_->FollowPosition, config_->FollowRotation, config_->FollowScale);
  if (!IsSeen() || isHiddenOnRequest_) return;
  const Ref<Node>& bound = anchor_.GetNode();
  // Called every frame while the effect is seen, which is cheap: Show returns if nothing changes.
  // Without a bound node or a target, that condition counts as met.
  Show((!bound || bound->IsActive()) && (!target_ || target_->layer != Layer::HideLayer));
}

void EffectObject::Place(bool position, bool rotation, bool scale) {
  if (position) body_->node->SetPosition(anchor_.Position(config_->LocalPositionVec3));
  if (rotation) body_->node->SetRotation(anchor_.Rotation(FromEuler(config_->LocalRotationVec3)));
  if (scale) body_->node->SetLocalScale(anchor_.Scale(config_->LocalScaleVec3));
}

void EffectObject::Show(bool shown) {
  if (std::exchange(isShown_, shown) == shown || !body_) return;
  // A reused model may still have its fading tweens running from the last use, so they are
  // switched off before it becomes active.
  if (shown && body_->fadeOut) body_->fadeOut->EnableFadeOut();
  if (body_->node) body_->node->SetActive(shown);
  if (config_->Priority == int(EffectPriority::High)) return;
  if (Ref<EffectManager> manager = EffectManager::Instance()) {
    if (shown) {
      manager->AddParticles(*body_);
    } else {
      manager->RemoveParticles(*body_);
    }
  }
}

void EffectObject::SetEffectState(bool show) {
  // Remembered so that LateUpdate doesn't show the effect again in the same frame.
  isHiddenOnRequest_ = !show;
  if (!Expired()) Show(show);
}

void EffectObject::SetLayerName(std::string_view layer, bool reset) {
  // The mask keeps the number from 0 to 31; -1 would become 31.
  if (Ref<Node> root = Root()) root->SetLayerOfAll(reset ? body_->layer : LayerNumber(layer) & 31);
}

void EffectObject::ApplyOnRenderers(Callback<bool(Ref<Renderer>)> callback) {
  if (Expired()) return;
  if (!IsLoaded()) {
    // The first callback keeps the place, and later ones are dropped until it has run.
    if (!onRenderers_) onRenderers_ = std::move(callback);
    return;
  }
  for (auto& renderer : Model()->GetAllBelow<Renderer>())
    if (!callback(renderer)) return;
}
