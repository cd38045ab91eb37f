#include "platform/audio/audio.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <ogg/ogg.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <thread>

#include "platform/audio/audio_listener.h"
#include "platform/audio/audio_mixer.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/scene.h"
#include "tests/audio/make_sound.h"
#include "tests/until.h"

struct AudioTest : testing::Test {
  ~AudioTest() override {
    Scene::Stop();
    Audio::Stop();
  }

  static Ref<AudioClip> Clip(double seconds, int channels = 1) {
    Ref<AudioClip> clip = New<AudioClip>();
    clip->Load(MakeSound(seconds, channels));
    return clip;
  }
  static Ref<AudioSource> Source(Ref<AudioClip> clip) {
    Ref<AudioSource> source = Scene::Add("sound")->Add<AudioSource>();
    source->clip = clip;
    return source;
  }

  struct Heard {
    double left = 0, right = 0;
  };  // the loudness; the tone itself has 0.35
  static Heard Listen(double seconds) {
    double left = 0, right = 0, count = 0;
    for (double time = 0; time < seconds - 0.001; time += 0.05) {
      Scene::Frame(0.05);
      Audio::Step();
      for (size_t i = 0; i + 1 < Audio::Mixed().size(); i += 2, ++count) {
        left += std::pow(Audio::Mixed()[i], 2);
        right += std::pow(Audio::Mixed()[i + 1], 2);
      }
    }
    return {std::sqrt(left / count), std::sqrt(right / count)};
  }
};

// Short clips are decoded at once, long ones while they play. Both must behave in the same way.
TEST_F(AudioTest, ClipsPlayToTheirEnd) {
  for (double length : {1.0, 7.5}) {
    Ref<AudioSource> source = Source(Clip(length));
    EXPECT_NEAR(source->clip->Length(), length, 0.001);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    Listen(length - 0.5);
    EXPECT_NEAR(source->TimeLeft(), 0.5, 0.06);
    EXPECT_GT(Listen(0.4).left, 0.2);
    EXPECT_TRUE(source->IsPlaying());
    Listen(0.2);
    EXPECT_FALSE(source->IsPlaying()) << length;
    EXPECT_EQ(Listen(0.1).left, 0);
    source->pitch = 2;
    source->Play();
    Listen(length / 2 - 0.2);
    EXPECT_TRUE(source->IsPlaying());
    Listen(0.4);
    EXPECT_FALSE(source->IsPlaying()) << length;
  }
}

TEST_F(AudioTest, LoopsGoOnWithoutAGap) {
  for (double length : {1.0, 6.2}) {  // both contain whole waves of 440 Hz
    Ref<AudioSource> source = Source(Clip(length));
    source->loop = true;
    source->Play();
    Listen(length - 0.1);
    double loud = Listen(0.05).left;
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(Listen(0.05).left, loud, loud * 0.05) << length;
    EXPECT_NEAR(source->Time(), 0.25, 0.06);
    source->loop = false;
    Listen(length + 2);  // the part that is decoded already may be played once more
    EXPECT_FALSE(source->IsPlaying());
  }
}

TEST_F(AudioTest, AStreamSurvivesALongFrame) {
  Ref<AudioSource> source = Source(Clip(9));
  source->Play();
  Scene::Frame(5);
  Audio::Step();
  EXPECT_EQ(Audio::Mixed().size(), 5u * 44100 * 2);
  EXPECT_NEAR(source->TimeLeft(), 4, 0.01);
}

TEST_F(AudioTest, ShowingTheNodeStartsAnewAndHidingEnds) {
  Ref<AudioSource> source = Source(Clip(1));
  source->node->SetActive(false);
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  source->node->SetActive(true);
  Listen(0.5);
  source->node->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(Listen(0.1).left, 0);
  source->node->SetActive(true);
  EXPECT_NEAR(source->TimeLeft(), 1, 0.001);
  source->playsWhenShown = false;
  source->node->SetActive(false);
  source->node->SetActive(true);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, PlacesAreHeardFromTheirSide) {
  Ref<Node> ears = Scene::Add("ears");
  ears->Add<AudioListener>();
  ears->SetPosition({100, 0, 100});
  Ref<AudioSource> source = Source(Clip(5, 2));
  source->hasPlace = true;
  source->nearDistance = 5;
  source->farDistance = 25;
  source->Play();
  struct {
    Vec3 place;
    float turn;
    double left, right;
  } cases[] = {  // shares of the loudness nearby
      {{105, 0, 100}, 0, 0, 1}, {{95, 0, 100}, 0, 1, 0}, {{100, 0, 105}, 90, 1, 0}, {{115, 0, 100}, 0, 0, 0.5},
      {{130, 0, 100}, 0, 0, 0}};
  double full = 0;
  for (auto& [place, turn, left, right] : cases) {
    ears->SetEuler({0, turn, 0});
    source->node->SetPosition(place);
    Listen(0.1);  // the change itself is smoothed
    Heard heard = Listen(0.1);
    if (!full) full = heard.right;
    EXPECT_NEAR(heard.left / full, left, 0.1);
    EXPECT_NEAR(heard.right / full, right, 0.1);
  }
  EXPECT_GT(full, 0.2);
}

TEST_F(AudioTest, GroupsAreTurnedInDecibels) {
  Ref<AudioSource> source = Source(Clip(5));
  source->group = "Music";
  source->Play();
  Listen(0.1);
  double full = Listen(0.1).left;
  struct {
    const char* name;
    float value;
    double share;
  } cases[] = {{"Music:Volume", -20, 0.1}, {"Music:Volume", -80, 0}, {"Fight:Volume", -80, 0}, {"Music:Volume", 0, 1},
      {"Music:Pitch", -80, 1}};
  for (auto& [name, value, share] : cases) {
    AudioMixer::SetFloat(name, value);
    Listen(0.1);
    EXPECT_NEAR(Listen(0.1).left / full, share, 0.02) << name << value;
  }
  AudioMixer::Fade("Music:Volume", -40, 1);
  Listen(0.5);
  EXPECT_NEAR(AudioMixer::GetFloat("Music:Volume"), -20, 1);
  Listen(0.6);
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), -40);
}

// A sound file with a correct header, but without data that can be decoded.
static std::string MakeSoundWithoutSound() {
  std::string file = MakeSound(5);  // long enough for several pages
  for (size_t place = 0; place + 27 < file.size();) {
    ogg_page page{.header = reinterpret_cast<uint8_t*>(&file[place]), .header_len = 27 + uint8_t(file[place + 26])};
    page.body = page.header + page.header_len;
    for (long i = 27; i < page.header_len; ++i) page.body_len += page.header[i];
    if (ogg_page_granulepos(&page) > 0) std::fill_n(page.body, page.body_len, uint8_t(255));
    ogg_page_checksum_set(&page);
    place += size_t(page.header_len + page.body_len);
  }
  return file;
}

TEST_F(AudioTest, SoundGoesOnWithoutItsCardAndComesBackWithIt) {
  // Closed as soon as nobody reads it.
  const std::string pipe = testing::TempDir() + "/sound_card" + std::to_string(getpid());
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  std::signal(SIGPIPE, SIG_IGN);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", pipe.c_str(), true);
  auto plugIn = [&] { return open(pipe.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC); };
  auto step = [] {
    Scene::Frame(0.001);
    Audio::Step();
  };
  Ref<AudioSource> source = Source(Clip(1));
  source->loop = true;
  source->Play();

  int card = plugIn();
  Audio::Open();
  auto isHeard = [&] {
    float samples[1024]{};
    return read(card, samples, sizeof samples) > 0 && *std::ranges::max_element(samples) > 0.2f;
  };
  EXPECT_TRUE(Comes(isHeard, step));
  EXPECT_TRUE(Audio::Mixed().empty());
  close(card);
  EXPECT_TRUE(Comes([] { return !Audio::Mixed().empty(); }, step));
  source->loop = false;
  source->Play();
  std::this_thread::sleep_for(std::chrono::milliseconds(300));
  EXPECT_GT(source->TimeLeft(), 0.95) << "the lost card still takes sound, so everything plays too fast";
  Listen(0.9);
  EXPECT_TRUE(source->IsPlaying());
  Listen(0.2);
  EXPECT_FALSE(source->IsPlaying());

  card = plugIn();
  while (isHeard()) {}  // reads the rest of the pipe
  source->loop = true;
  source->Play();
  EXPECT_TRUE(Comes(isHeard, step));
  close(card);
  Audio::Close();
  unlink(pipe.c_str());
}

TEST_F(AudioTest, SoundsWithoutSoundLeaveRoomForOthers) {
  const std::string empty = MakeSoundWithoutSound();
  for (int i = 0; i < 300; ++i) {  // the sound library plays 256 sounds at once
    try {
      Ref<AudioSource> source = Source(New<AudioClip>());
      source->clip->Load(empty);
      source->Play();
    } catch (const std::runtime_error&) {}
  }
  Ref<AudioSource> source = Source(Clip(1));
  source->Play();
  EXPECT_GT(Listen(0.2).left, 0.2);
}

TEST_F(AudioTest, DamagedClipsAreRefusedOrShort) {
  std::string good = MakeSound(1);
  EXPECT_THROW(New<AudioClip>()->Load(""), std::runtime_error);
  EXPECT_THROW(New<AudioClip>()->Load("RIFF and so on"), std::runtime_error);
  for (size_t i = 0; i < good.size(); i += 37) {  // must neither crash nor hang
    std::string bad = good;
    bad[i] = char(~bad[i]);
    Ref<AudioSource> source = Source(New<AudioClip>());
    try {
      source->clip->Load(bad);
      source->Play();
      Listen(0.1);
    } catch (const std::runtime_error&) {}
  }
}
