#pragma once
#include "effects/effect_parts.h"
#include "effects/effect_sender.h"
#include "effects/models/anchor.h"
#include "effects/models/loaded_model.h"
#include "effects/sounds/audio_object.h"

// An effect that was played by EffectManager, to be stopped, hidden or recoloured. Once it has expired
// it stays so: whoever still holds it and stops it changes nothing, and its nodes read as none.
class EffectObject : public Object {
 public:
  int EffectID() const { return config_->ID; }
  const EffectCfg& Config() const { return *config_; }
  Ref<EffectSender> Sender() const { return sender_; }  // lasting
  bool IsLoop() const { return config_->Lifetime < 1; }
  bool IsLoaded() const { return bool(Model()); }
  bool Expired() const { return state_ == State::Expired; }
  bool IsOtherLayer() const { return isOtherLayer_; }
  Ref<Node> Root() const { return body_ ? body_->node : nullptr; }    // its own node
  Ref<Node> Model() const { return body_ ? body_->model : nullptr; }  // below it, once it has loaded

  void Stop();           // fades out, if the effect does
  void StopImmediate();  // both stop the looping effects that it has begun

  // Calls for one renderer after the other, until it answers false: now, or once the model has loaded.
  // Only one can wait.
  void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> callback);
  void SetLayerName(std::string_view layer, bool reset = false);  // all of it; reset: to where it belongs
  void SetEffectState(bool show);  // hidden, it plays on unseen

 private:
  friend class EffectManager;
  enum class State { Initial, Delay, Playing, FadeOut, Expired };

  // What is kept for the next effect of the same id.
  struct Body : LoadedModel {
    Body(Ref<Node> parent, const EffectCfg& config, int layer);
    void OnLoaded() override;
    const int id, layer;
    Ref<EffectFadeOut> fadeOut;
    Ref<EffectQualitySwitcher> quality;
    std::vector<Ref<ParticleSystem>> particles;
    int counted = 0;  // of them, in the manager's budget
  };
  using OnLoad = Callback<void(Ref<EffectObject>)>;

  EffectObject(Row<EffectCfg> config, Ref<EffectSender> sender, Ref<Body> body, bool isOtherLayer);
  void Start(Anchor anchor);
  void Update();
  void LateUpdate();
  void MoveOn();
  void Show(bool shown);
  void Place(bool position, bool rotation, bool scale);
  void PlayCompanions(const std::vector<int>& ids);
  void PlaySound();
  void StopSound();
  void StopCompanions(void (EffectObject::*stop)());
  bool IsSeen() const { return state_ == State::Playing || state_ == State::FadeOut; }

  Row<EffectCfg> config_;
  Ref<EffectSender> sender_;
  Ref<Body> body_;  // none once it has been given back
  bool isOtherLayer_, isShown_ = false, isHiddenOnRequest_ = false;
  Anchor anchor_;
  Ref<Node> target_;  // the node that it was played on; the anchor may be a node below
  EffectRuntimeQuality quality_ = EffectRuntimeQuality::High;
  State state_ = State::Initial;
  int elapsed_ = 0;   // milliseconds in this state
  OnLoad onLoad_;
  Callback<bool(Ref<Renderer>)> onRenderers_;
  Ref<AudioObject> sound_;
  std::vector<Ref<EffectObject>> companions_;  // those that loop
};
