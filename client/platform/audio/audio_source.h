#pragma once
#include <memory>

#include "platform/audio/audio_clip.h"
#include "platform/scene/component.h"

class Voice;

// Plays one sound at a time, from the place of its node. All fields may change while it plays.
class AudioSource : public Component {
 public:
  AudioSource();
  ~AudioSource() override;

  FIELD(Ref<AudioClip>, clip);
  FIELD(float, volume, 1.0f);  // 0 to 1
  FIELD(float, pitch, 1.0f);   // 2 is an octave higher and twice as fast
  FIELD(bool, loop, false);
  FIELD(std::string, group, "Default");  // see audio_mixer.h
  FIELD(bool, playsWhenShown, true);     // from the beginning, each time the node is shown
  // With `hasPlace`, the sound comes from the node's direction and is silent beyond `farDistance`. Otherwise it is
  // equally loud everywhere.
  FIELD(bool, hasPlace, false);
  FIELD(float, nearDistance, 3.0f);  // metres; up to here the sound has full volume
  FIELD(float, farDistance, 40.0f);

  void Play();  // from the beginning; does nothing without a clip or on a hidden node
  void PlayStream(Ref<SoundStream> stream);  // plays the stream instead of the clip
  void Stop();  // hiding the node also stops it
  bool IsPlaying() const { return voice_ != nullptr; }
  double Time() const;      // position in the clip or stream, in seconds
  double TimeLeft() const;  // until the clip ends, at the current pitch; 0 if nothing plays

  static void FollowAll();  // called by Audio::Step; updates place, volume and pitch of all sounds
  static void StopAll();

 private:
  void OnEnable() override;
  void OnDisable() override;
  void Start(std::unique_ptr<Voice> voice);
  void Apply();
  std::unique_ptr<Voice> voice_;
};
