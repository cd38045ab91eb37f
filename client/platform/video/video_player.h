#pragma once
#include "base/enum_names.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/component.h"
#include "platform/video/film.h"

ENUM(VideoEvent, Started, FinishedPlaying);

// Plays a film into a texture, and its sound through the AudioSource on the same node (added when
// there is none). A clip that is missing or damaged is told in the log and has finished at once, so
// that whoever waits for its end goes on.
class VideoPlayer : public Component {
 public:
  FIELD(Ref<VideoClip>, clip);
  FIELD(bool, startsByItself, true);  // at the end of its first frame; until then others may turn it off

  const Ref<Texture> texture = Texture::Make(1, 1);  // the same one for good: give it to an image
  CallbackList<Ref<VideoPlayer>, VideoEvent, int> events;  // with an error code: 1 for a film that cannot be played

  void Play();    // from the beginning, from this frame on; nothing when it plays already
  void Stop();    // without an event; the last picture stays. Hiding the node stops it too
  void Rewind();  // a playing film starts again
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
  Ref<AudioSource> speaker_;  // none for a silent film
  double time_ = 0;
};
