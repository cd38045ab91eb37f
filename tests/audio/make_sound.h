#pragma once
#include <cmath>
#include <vector>

#include "platform/audio/sound_writer.h"

// An Ogg Vorbis file with a steady tone.
inline std::string MakeSound(double seconds, int channels = 1, int rate = 44100) {
  std::vector<int16_t> samples;
  for (int i = 0; i < int(seconds * rate); ++i)
    samples.insert(
        samples.end(), size_t(channels), int16_t(16384 * std::sin(float(i) * 440 * 6.2831853f / float(rate))));
  return WriteSound(samples, channels, rate);
}
