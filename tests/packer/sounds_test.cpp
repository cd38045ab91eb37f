#include <gtest/gtest.h>

#include "packer/pack.h"
#include "platform/assets/bundle.h"
#include "platform/audio/audio_clip.h"
#include "platform/device/files.h"
#include "platform/video/film.h"

// All sounds and films must play from their bundles.
TEST(Sounds, AreBundledSoThatTheyPlay) {
  const std::string folder = testing::TempDir() + "sounds_test", content = folder + "/content/";
  std::vector<std::string> sounds;
  for (std::string place : {"sounds/", "films/"})
    for (const std::string& name : Files::List("content/" + place)) {
      if (!name.ends_with(".ogg") && !name.ends_with(".webm")) continue;
      Files::Write(content + place + name, Files::Read("content/" + place + name));
      if (name.ends_with(".ogg")) sounds.push_back(name.substr(0, name.rfind('.')));
    }
  ASSERT_EQ(PackAll({content, folder + "/out"}), 0);

  EXPECT_GE(sounds.size(), 30u);
  for (const std::string& name : sounds) {
    Ref<Bundle> bundle = Bundle::Open(name, folder + "/out/Windows/audio/audio_" + name + ".bundle");
    ASSERT_TRUE(bundle) << name;
    Ref<AudioClip> clip = bundle->Load<AudioClip>(name);
    ASSERT_TRUE(clip) << name;
    EXPECT_GT(clip->Length(), 0.05) << name;
  }

  Ref<Bundle> resources = Bundle::Open("resources.bundle", folder + "/out/resources.bundle");
  ASSERT_TRUE(resources);
  Ref<Film> film = New<Film>(resources->Load<VideoClip>("opening"));
  Ref<Texture> picture = Texture::Make(1, 1);
  EXPECT_TRUE(film->Show(0, *picture));
  EXPECT_EQ(picture->width, 960);
  EXPECT_TRUE(film->Sound());
  Files::DeleteTree(folder, testing::TempDir());
}
