#pragma once
#include <memory>
#include <string>

#include "platform/audio/sound_stream.h"
#include "platform/draw/texture.h"

// Makes a WebM film from pictures and optional sound. The sound is cut at the last picture. Used by the packer and by
// tests. Failures throw std::runtime_error.
class FilmWriter {
 public:
  FilmWriter(int width, int height, int picturesASecond, Ref<SoundStream> sound = nullptr);
  ~FilmWriter();
  void Add(const Texture& picture);  // must have the size of the film
  std::string Finish();  // returns the file

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
