#pragma once
#include <cstddef>
#include <cstdint>

#include "base/object.h"

// Sound that is produced while it plays, such as a long clip or the sound of a film. Samples are 16 bits and
// interleaved by channel. Only one thread may use it at a time, and only the main thread unless `readsAhead` is set.
class SoundStream : public Object {
 public:
  int channels = 2, rate = 44100;
  bool readsAhead = false;  // worker threads may read it
  // Returns the number of frames read; fewer than `frames` only at the end.
  virtual size_t Read(int16_t* samples, size_t frames) = 0;
  virtual void Rewind() = 0;
};
