#pragma once
#include <memory>

#include "platform/audio/audio_clip.h"
#include "platform/scene/component.h"

class Voice;

// Plays one sound at a time, at the place of its node. Everything may be changed while it plays.
class AudioSource : public Component {
 public:
  AudioSource();
  ~AudioSource() override;

  FIELD(Ref<AudioClip>, clip);
  FIELD(float, volume, 1.0f);  // 0 to 1
  FIELD(float, pitch, 1.0f);   // 2 is an octave up, and twice as fast
  FIELD(bool, loop, false);
  FIELD(std::string, group, "Default");  // see audio_mixer.h
  FIELD(bool, playsWhenShown, true);     // from the beginning, whenever the node is shown
  // A sound with a place comes from its side and is silent at the far distance. Without one it is
  // heard the same everywhere.
  FIELD(bool, hasPlace, false);
  FIELD(float, nearDistance, 3.0f);  // metres; full volume up to here
  FIELD(float, farDistance, 40.0f);

  void Play();  // from the beginning; nothing without a clip or on a hidden node
  void PlayStream(Ref<SoundStream> stream);  // instead of the clip
  void Stop();  // hiding the node stops it too
  bool IsPlaying() const { return voice_ != nullptr; }
  double Time() const;      // of the clip or stream, in seconds from its beginning
  double TimeLeft() const;  // until the clip ends, at the present pitch; 0 when nothing plays

  static void FollowAll();  // by Audio::Step: brings what is heard up to date
  static void StopAll();

 private:
  void OnEnable() override;
  void OnDisable() override;
  void Start(std::unique_ptr<Voice> voice);
  void Apply();
  std::unique_ptr<Voice> voice_;
};
