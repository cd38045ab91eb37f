#include "packer/maker.h"

// content/sounds/bell.ogg is the sound "bell" in a bundle of its own, "audio/audio_bell.bundle".
class SoundMaker : public Maker {
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("sounds", ".ogg"))
      packer.Add("audio/audio_" + LowerCase(StemOf(file)) + ".bundle", {{StemOf(file), "AudioClip"}},
          [file](NewBundle& bundle) { bundle.Add(StemOf(file), "AudioClip", bundle.Read(file)); });
  }
};
REGISTER(SoundMaker);

// content/films/opening.webm is the film "opening", which the program finds before any bundle is fetched.
class FilmMaker : public Maker {
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("films", ".webm"))
      packer.Add("resources.bundle", {{StemOf(file), "VideoClip"}},
          [file](NewBundle& bundle) { bundle.Add(StemOf(file), "VideoClip", bundle.Read(file)); });
  }
};
REGISTER(FilmMaker);
