#pragma once
#include <memory>
#include <string>

#include "platform/audio/sound_stream.h"
#include "platform/draw/texture.h"

// Makes a film file (WebM) of pictures, with sound beside them if there is any; the sound ends with
// the last picture. For the packer and for tests. Failures throw std::runtime_error.
class FilmWriter {
 public:
  FilmWriter(int width, int height, int picturesASecond, Ref<SoundStream> sound = nullptr);
  ~FilmWriter();
  void Add(const Texture& picture);  // of the film's size
  std::string Finish();  // the file

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
