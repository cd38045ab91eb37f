#pragma once
#include <array>
#include <deque>
#include <vector>

#include "platform/audio/audio_clip.h"

void OpenSound();  // opens the sound library if needed; see audio.cpp

// One playing sound, as the sound library knows it. Only for files in this folder.
class Voice {
 public:
  explicit Voice(Ref<AudioClip> clip);
  explicit Voice(Ref<SoundStream> stream);
  ~Voice();
  Voice(const Voice&) = delete;

  void Start(bool loops);
  bool Feed(bool loops);  // queues more of a stream; false once the sound has ended
  double Time() const;    // position in the clip or stream, in seconds

  const unsigned source;  // 0 if too many sounds play at once

 private:
  // The next quarter of a second of a stream. A worker reads it, or the main thread if it needs it sooner.
  class Piece;
  void ReadAhead(bool loops);
  void Queue(unsigned buffer, bool loops);
  double SecondsLeft() const;  // of queued sound
  Ref<AudioClip> clip_;
  Ref<SoundStream> stream_;  // none for a short clip, which the library holds completely
  std::array<unsigned, 8> buffers_{};  // one for each piece of a stream
  std::vector<unsigned> free_;         // buffers without a piece
  std::deque<int64_t> waiting_;        // the number of frames in each queued buffer
  Ref<Piece> next_;
  bool atEnd_ = false;                 // the stream has no more pieces
  int64_t heard_ = 0;  // frames played before the queued buffers
  const int64_t length_;  // in frames; 0 if unknown
  const int rate_;
};
