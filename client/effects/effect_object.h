#pragma once
#include "effects/effect_parts.h"
#include "effects/effect_sender.h"
#include "effects/models/anchor.h"
#include "effects/models/loaded_model.h"
#include "effects/sounds/audio_object.h"

// An effect played by EffectManager. It can be stopped, hidden or recoloured. An expired effect is never used again:
// calls do nothing, and its nodes read as none.
class EffectObject : public Object {
 public:
  int EffectID() const { return config_->ID; }
  const EffectCfg& Config() const { return *config_; }
  Ref<EffectSender> Sender() const { return sender_; }  // lasting
  bool IsLoop() const { return config_->Lifetime < 1; }
  bool IsLoaded() const { return bool(Model()); }
  bool Expired() const { return state_ == State::Expired; }
  bool IsOtherLayer() const { return isOtherLayer_; }
  Ref<Node> Root() const { return body_ ? body_->node : nullptr; }    // the effect's own node
  Ref<Node> Model() const { return body_ ? body_->model : nullptr; }  // the model below Root, once it has loaded

  void Stop();           // fades it out if the effect supports that
  void StopImmediate();  // both functions also stop looping effects that this one has started

  // Calls `callback` for each renderer until it returns false. Does so now, or when the model has loaded. Only one
  // callback can wait.
  void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> callback);
  // For the whole effect; `reset` restores the original layer.
  void SetLayerName(std::string_view layer, bool reset = false);
  void SetEffectState(bool show);  // a hidden effect continues, but isn't visible

 private:
  friend class EffectManager;
  enum class State { Initial, Delay, Playing, FadeOut, Expired };

  // The part that is kept for the next effect with the same ID.
  struct Body : LoadedModel {
    Body(Ref<Node> parent, const EffectCfg& config, int layer);
    void OnLoaded() override;
    const int id, layer;
    Ref<EffectFadeOut> fadeOut;
    Ref<EffectQualitySwitcher> quality;
    std::vector<Ref<ParticleSystem>> particles;
    int counted = 0;  // how many of them are counted in the manager's budget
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
  Ref<Body> body_;  // none after it has been given back
  bool isOtherLayer_, isShown_ = false, isHiddenOnRequest_ = false;
  Anchor anchor_;
  Ref<Node> target_;  // the node on which it was played; the anchor may be a node below
  EffectRuntimeQuality quality_ = EffectRuntimeQuality::High;
  State state_ = State::Initial;
  int elapsed_ = 0;   // milliseconds in the current state
  OnLoad onLoad_;
  Callback<bool(Ref<Renderer>)> onRenderers_;
  Ref<AudioObject> sound_;
  std::vector<Ref<EffectObject>> companions_;  // looping effects that this one has started
};
