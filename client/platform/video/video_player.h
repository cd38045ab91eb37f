#pragma once
#include "base/enum_names.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/component.h"
#include "platform/video/film.h"

ENUM(VideoEvent, Started, FinishedPlaying);

// Plays a film into a texture, and its sound through the AudioSource on the same node, which is added if needed. A
// missing or damaged clip is logged and ends at once, so that code waiting for the end goes on.
class VideoPlayer : public Component {
 public:
  FIELD(Ref<VideoClip>, clip);
  FIELD(bool, startsByItself, true);  // plays at the end of its first frame, unless code turns this off before

  const Ref<Texture> texture = Texture::Make(1, 1);  // stays the same; assign it to an image
  CallbackList<Ref<VideoPlayer>, VideoEvent, int> events;  // with an error code: 1 if the film can't be played

  void Play();    // from the start, beginning with this frame; does nothing if it plays already
  void Stop();    // sends no event and keeps the last picture; hiding the node also stops it
  void Rewind();  // restarts a playing film
  bool IsPlaying() const { return state_ != State::Idle; }

 private:
  void OnLateUpdate() override;
  void OnDisable() override { Stop(); }
  void Begin();
  void GoOn();
  void Finish(int error);

  enum class State { Idle, Asked, Playing } state_ = State::Idle;
  bool firstFrame_ = true;
  Ref<Film> film_;
  Ref<AudioSource> speaker_;  // none if the film has no sound
  double time_ = 0;
};
