#include "packer/maker.h"

// Packs sounds. content/sounds/bell.ogg becomes the sound "bell" in its own bundle, "audio/audio_bell.bundle".
class SoundMaker : public Maker {
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("sounds", ".ogg"))
      packer.Add("audio/audio_" + LowerCase(StemOf(file)) + ".bundle", {{StemOf(file), "AudioClip", file}},
          [file](NewBundle& bundle) { bundle.Add(StemOf(file), "AudioClip", bundle.Read(file)); });
  }
};
REGISTER(SoundMaker);

// Packs films. content/films/opening.webm becomes the film "opening" in the resources, so that the game can play it
// before it loads other bundles.
class FilmMaker : public Maker {
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("films", ".webm"))
      packer.Add("resources.bundle", {{StemOf(file), "VideoClip", file}},
          [file](NewBundle& bundle) { bundle.Add(StemOf(file), "VideoClip", bundle.Read(file)); });
  }
};
REGISTER(FilmMaker);
