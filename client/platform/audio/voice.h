#pragma once
#include <array>
#include <deque>
#include <vector>

#include "platform/audio/audio_clip.h"

void OpenSound();  // the sound library, if it is not open yet; see audio.cpp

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
  // The next quarter of a second of a stream, read by a worker, or by whoever needs it sooner.
  class Piece;
  void ReadAhead(bool loops);
  void Queue(unsigned buffer, bool loops);
  double SecondsLeft() const;  // that are queued
  Ref<AudioClip> clip_;
  Ref<SoundStream> stream_;  // none: a short clip, which the library has whole
  std::array<unsigned, 8> buffers_{};  // of a stream: for a piece each
  std::vector<unsigned> free_;         // those without a piece
  std::deque<int64_t> waiting_;        // the frames in each buffer that is still to be heard
  Ref<Piece> next_;
  bool atEnd_ = false;                 // of the stream: no more pieces come
  int64_t heard_ = 0;  // frames before those
  const int64_t length_;  // frames; 0 when nobody knows
  const int rate_;
};
