#pragma once
#include <cstddef>
#include <cstdint>

#include "base/object.h"

// Sound that is made while it is heard: a long clip, a film's own sound. Samples are 16 bits, those
// of all channels side by side. One thread at a time; the main thread alone unless `readsAhead` is set.
class SoundStream : public Object {
 public:
  int channels = 2, rate = 44100;
  bool readsAhead = false;  // workers may read it
  virtual size_t Read(int16_t* samples, size_t frames) = 0;  // how many came; fewer only at the end
  virtual void Rewind() = 0;
};
