#include "platform/video/video_player.h"

#include <gtest/gtest.h>

#include "platform/audio/audio.h"
#include "platform/scene/scene.h"
#include "platform/video/film_writer.h"
#include "tests/audio/make_sound.h"
#include "tests/trace.h"

struct VideoTest : testing::Test {
  Ref<VideoPlayer> player = Scene::Add("video")->Add<VideoPlayer>();
  VideoTest() {
    player->events.Add({player.get(), [](Ref<VideoPlayer>, VideoEvent event, int error) {
      trace += std::string(NameOf(event)) + std::to_string(error) + ' ';
    }});
    Trace();
  }
  ~VideoTest() override {
    Scene::Stop();
    Audio::Stop();
  }

  // One second of red below blue, then one second of green.
  static Ref<VideoClip> Clip(std::string_view file) {
    Ref<VideoClip> clip = New<VideoClip>();
    clip->Load(std::string(file));
    return clip;
  }
  static Ref<VideoClip> MakeFilm(bool withSound) {
    Ref<SoundStream> sound;
    if (withSound) {
      Ref<AudioClip> clip = New<AudioClip>();
      clip->Load(MakeSound(7, 2));
      sound = clip->Stream();
    }
    FilmWriter out(64, 48, 10, sound);
    Ref<Texture> picture = Texture::Make(64, 48, {1, 0, 0, 1});
    for (size_t i = 64 * 24 * 4; i < picture->pixels.size(); i += 4)
      std::swap(picture->pixels[i], picture->pixels[i + 2]);
    for (int i = 0; i < 10; ++i) out.Add(*picture);
    picture = Texture::Make(64, 48, {0, 1, 0, 1});
    for (int i = 0; i < 10; ++i) out.Add(*picture);
    return Clip(out.Finish());
  }
  // The strongest colour of the lower left corner, and that of the upper right one.
  std::string Corners() const {
    auto strongest = [&](size_t pixel) {
      const uint8_t* p = player->texture->pixels.data() + pixel * 4;
      return p[0] > 180 ? 'r' : p[1] > 180 ? 'g' : p[2] > 180 ? 'b' : '-';
    };
    return {strongest(0), strongest(player->texture->pixels.size() / 4 - 1)};
  }
  static void Frames(double seconds) {
    for (double time = 0; time < seconds - 0.001; time += 0.05) {
      Scene::Frame(0.05);
      Audio::Step();
    }
  }
  static bool IsLoud() {
    float most = 0;
    for (float sample : Audio::Mixed()) most = std::max(most, sample);
    return most > 0.2f;
  }
};

TEST_F(VideoTest, PlaysToItsEndAndAgain) {
  for (bool withSound : {false, true}) {
    player->clip = MakeFilm(withSound);
    player->Play();
    Frames(0.05);
    EXPECT_EQ(Trace(), "Started0 ");
    EXPECT_EQ(Corners(), "rb");
    Frames(0.8);
    EXPECT_EQ(Corners(), "rb");
    EXPECT_EQ(IsLoud(), withSound);
    Frames(0.3);
    EXPECT_EQ(Corners(), "gg");
    EXPECT_EQ(Trace(), "");
    player->Rewind();
    Frames(0.1);
    EXPECT_EQ(Corners(), "rb");
    Frames(1.7);
    EXPECT_EQ(Trace(), "Started0 ");
    Frames(0.4);
    EXPECT_EQ(Trace(), "FinishedPlaying0 ");
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FALSE(IsLoud());
  }
}

TEST_F(VideoTest, StartsByItselfUnlessToldOtherwise) {
  player->clip = MakeFilm(true);
  Ref<Node> copy = Scene::Copy(player->node);
  copy->Get<VideoPlayer>()->startsByItself = false;
  Frames(0.1);
  EXPECT_TRUE(player->IsPlaying());
  EXPECT_FALSE(copy->Get<VideoPlayer>()->IsPlaying());
  player->node->SetActive(false);
  EXPECT_FALSE(player->IsPlaying());
  Frames(0.1);
  EXPECT_FALSE(IsLoud());
  EXPECT_EQ(Trace(), "Started0 ");
}

TEST_F(VideoTest, AFilmThatCannotBePlayedHasFinished) {
  std::string good = MakeFilm(true)->file;
  for (Ref<VideoClip> clip : {Ref<VideoClip>(), Clip(""), Clip("no film"), Clip(good.substr(0, 400))}) {
    player->clip = clip;
    ResetLogCounts();
    player->Play();
    Frames(0.05);
    EXPECT_EQ(Trace(), "FinishedPlaying1 ");
    EXPECT_EQ(CountedLogs().warnings, 1);
  }
  for (size_t i = 0; i < good.size(); i += 307) {  // must neither crash nor run forever
    std::string bad = good;
    bad[i] = char(~bad[i]);
    player->clip = Clip(bad);
    player->Stop();
    player->Play();
    Frames(0.1);
  }
}
