#pragma once
#include "core/assets/asset_handle.h"
#include "effects/models/anchor.h"
#include "platform/audio/audio_source.h"
#include "tables/sounds.h"

// A sound played by AudioManager. After its end it is never used again, and calls do nothing.
class AudioObject : public Object {
 public:
  int AudioID() const { return config_->ID; }
  bool IsLoop() const { return config_->Loop; }
  bool IsNpcTalk() const { return config_->AssetName.find("NpcTalk") != std::string::npos; }
  float CurrentAudioTime() const;  // the length of the whole sound in seconds; 0 until it has loaded
  bool Expired() const { return state_ == State::Expired; }

  void Stop();           // fades it out if the sound supports that
  void StopImmediate() { Enter(State::Expired); }

 private:
  friend class AudioManager;
  enum class State { Initial, FadeIn, Playing, FadeOut, Expired };

  // The part that is kept for the next sound with the same ID.
  struct Body : Object {
    Body(Ref<Node> parent, const AudioCfg& config);
    ~Body() override;
    bool Load();  // returns true when the clip has loaded or is missing
    const int id;
    Ref<Node> node;
    Ref<AudioSource> source;
    AssetHandle<AudioClip> clip;
  };

  AudioObject(Row<AudioCfg> config, Ref<Body> body, Anchor anchor);
  void Update();
  void Enter(State state);
  void MoveOn();

  Row<AudioCfg> config_;
  Ref<Body> body_;  // none after it has been given back
  Anchor anchor_;
  State state_ = State::Initial;
  int elapsed_ = 0;  // milliseconds in the current state
};
