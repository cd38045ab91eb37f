#pragma once
#include <vector>

#include "platform/assets/asset.h"
#include "platform/audio/sound_stream.h"

// A sound. Short ones are decoded once, those over six seconds while they play.
class AudioClip : public Asset {
 public:
  ~AudioClip() override;
  void Load(std::string_view data) override;  // an Ogg Vorbis file with one or two channels
  double Length() const { return double(frames_) / rate_; }  // seconds

  // For the player of sounds.
  unsigned Buffer();             // a short one's number in the sound library; 0 for a long one
  Ref<SoundStream> Stream();     // a new reading of a long one
  int64_t Frames() const { return frames_; }
  int Rate() const { return rate_; }

 private:
  int channels_ = 1, rate_ = 44100;
  int64_t frames_ = 0;
  std::string file_;             // of a long one
  std::vector<int16_t> samples_; // of a short one, until the sound library has them
  unsigned buffer_ = 0;
};
