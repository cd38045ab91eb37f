#pragma once
#include <memory>

#include "platform/audio/sound_stream.h"
#include "platform/draw/texture.h"
#include "platform/video/video_clip.h"

// Decodes a film once from start to end, as far as it is needed. Throws std::runtime_error if the film can't be read.
class Film : public Object {
 public:
  explicit Film(Ref<VideoClip> clip);
  ~Film() override;

  // Writes the picture for that time to `texture`, if it has changed. False after the last picture.
  bool Show(double seconds, Texture& texture);
  Ref<SoundStream> Sound();  // none if the film has no sound

 private:
  struct Parts;
  struct SoundTrack;
  std::unique_ptr<Parts> parts_;
};
