#pragma once
#include "core/assets/asset_handle.h"
#include "effects/models/anchor.h"
#include "platform/audio/audio_source.h"
#include "tables/sounds.h"

// A sound that was played by AudioManager. Once it has ended it stays so: whoever still holds it and
// stops it changes nothing.
class AudioObject : public Object {
 public:
  int AudioID() const { return config_->ID; }
  bool IsLoop() const { return config_->Loop; }
  bool IsNpcTalk() const { return config_->AssetName.find("NpcTalk") != std::string::npos; }
  float CurrentAudioTime() const;  // the length of the whole sound in seconds; 0 until it has loaded
  bool Expired() const { return state_ == State::Expired; }

  void Stop();           // fades out, if the sound does
  void StopImmediate() { Enter(State::Expired); }

 private:
  friend class AudioManager;
  enum class State { Initial, FadeIn, Playing, FadeOut, Expired };

  // What is kept for the next sound of the same id.
  struct Body : Object {
    Body(Ref<Node> parent, const AudioCfg& config);
    ~Body() override;
    bool Load();  // true once the clip is there, or missing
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
  Ref<Body> body_;  // none once it has been given back
  Anchor anchor_;
  State state_ = State::Initial;
  int elapsed_ = 0;  // milliseconds in this state
};
