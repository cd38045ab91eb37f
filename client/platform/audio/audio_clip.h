#pragma once
#include <vector>

#include "platform/assets/asset.h"
#include "platform/audio/sound_stream.h"

// A sound. Sounds of up to six seconds are decoded once, longer ones while they play.
class AudioClip : public Asset {
 public:
  ~AudioClip() override;
  void Load(std::string data) override;  // an Ogg Vorbis file with one or two channels
  double Length() const { return double(frames_) / rate_; }  // seconds

  // For the code that plays sounds.
  unsigned Buffer();  // for short clips, the number of its buffer in the sound library; 0 for long ones
  Ref<SoundStream> Stream();  // for long clips, a new reader from the beginning
  int64_t Frames() const { return frames_; }
  int Rate() const { return rate_; }

 private:
  int channels_ = 1, rate_ = 44100;
  int64_t frames_ = 0;
  std::string file_;              // only for long clips
  std::vector<int16_t> samples_;  // only for short clips, until the sound library has them
  unsigned buffer_ = 0;
};
