#pragma once
#include <memory>

#include "platform/audio/sound_stream.h"
#include "platform/draw/texture.h"
#include "platform/video/video_clip.h"

// A film being played, read once from its beginning to its end, as far as it is asked for. One that cannot
// be read throws std::runtime_error.
class Film : public Object {
 public:
  explicit Film(Ref<VideoClip> clip);
  ~Film() override;

  // Writes the picture due at that time, if it is another one than before. False after the last one.
  bool Show(double seconds, Texture& texture);
  Ref<SoundStream> Sound();  // none for a silent film

 private:
  struct Parts;
  struct SoundTrack;
  std::unique_ptr<Parts> parts_;
};
