#pragma once
#include <array>
#include <deque>
#include <vector>

#include "platform/audio/audio_clip.h"

void OpenSound();  // the sound card, if it is not open yet; see audio.cpp

// One sound being played, as the sound library knows it. Only for the files of this folder.
class Voice {
 public:
  explicit Voice(Ref<AudioClip> clip);
  explicit Voice(Ref<SoundStream> stream);
  ~Voice();
  Voice(const Voice&) = delete;

  void Start(bool loops);
  bool Feed(bool loops);  // keeps a stream going; false once the sound has ended
  double Time() const;    // from the beginning of the clip or stream

  const unsigned source;  // 0 when there are too many sounds at once

 private:
  void Fill(unsigned buffer, bool loops);
  Ref<AudioClip> clip_;
  Ref<SoundStream> stream_;  // none: a short clip, which the library has whole
  std::array<unsigned, 4> buffers_{};  // of a stream: half a second each
  std::deque<int64_t> waiting_;        // the frames in each buffer that is still to be heard
  std::vector<int16_t> samples_;
  int64_t heard_ = 0;  // frames before those
  const int64_t length_;  // frames; 0 when nobody knows
  const int rate_;
};
