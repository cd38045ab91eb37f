#include "effects/sounds/audio_manager.h"
#include "platform/audio/audio.h"
#include "platform/audio/audio_mixer.h"
#include "platform/device/preferences.h"
#include "tests/entity/world.h"

struct SoundsTest : EntityTest {
  static constexpr int music = 17, bell = 30000009, hit = 10002;
  ~SoundsTest() override { Audio::Stop(); }
  static void Listen(float seconds) {
    for (; seconds > 0; seconds -= 1 / 30.0f) {
      Frame();
      Audio::Step();
    }
  }
};

TEST_F(SoundsTest, ASoundBeginsOnceAFrameAndEndsByItself) {
  Ref<AudioObject> sound = AudioManager::PlayAudio(bell, Vec3(0));
  ASSERT_TRUE(sound);
  EXPECT_FALSE(AudioManager::PlayAudio(bell, Vec3(0)));
  EXPECT_FALSE(AudioManager::PlayAudio(1234567, Vec3(0)));
  Until([&] {
    Audio::Step();
    return sound->CurrentAudioTime() > 0;
  });
  Listen(sound->CurrentAudioTime() - 0.3f);
  EXPECT_FALSE(sound->Expired());
  Listen(0.6f);
  EXPECT_TRUE(sound->Expired());
}

TEST_F(SoundsTest, ASoundGoesWithWhatMakesItAndMusicWithItsScene) {
  Ref<Node> sword = Scene::Add("sword");
  Ref<AudioObject> blow = AudioManager::PlayAudio(hit, sword), tune = AudioManager::PlayAudio(music, Vec3(0));
  Until([&] {
    Audio::Step();
    return blow->CurrentAudioTime() > 0 && tune->CurrentAudioTime() > 0;
  });
  Scene::DestroyNow(sword);
  Listen(0.1f);
  EXPECT_TRUE(blow->Expired());
  EXPECT_FALSE(tune->Expired());
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_TRUE(tune->Expired());
}

TEST_F(SoundsTest, OneVillagerSpeaksAtATime) {
  std::vector<Ref<AudioObject>> lines;
  for (int id : {bell, hit}) {  // these sounds stand in for two recorded lines
    auto& row = const_cast<AudioCfg&>(*ConfigManager::Get<AudioCfgLoader>()->GetConfig(id));
    const std::string name = std::exchange(row.AssetName, "NpcTalk");
    lines.push_back(AudioManager::PlayAudio(id, Vec3(0)));
    row.AssetName = name;
  }
  EXPECT_TRUE(lines[0]->Expired());
  EXPECT_FALSE(lines[1]->Expired());
}

TEST_F(SoundsTest, SettingsAreDecibelsOfTheirGroups) {
  AudioManager::CreateInstance();
  for (auto [volume, decibels] : {std::pair(0.0f, -80.0f), {0.5f, -40.0f}, {1.0f, 0.0f}}) {
    AudioManager::SetVolume(AudioGroupTypes::Fight, volume);
    EXPECT_EQ(AudioMixer::GetFloat("Fight:Volume"), decibels);
  }
  Preferences::SetInt("MusicOn", 0);
  Preferences::SetFloat("MusicVolume", 0.5f);
  AudioManager::RestoreSettings();
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), -80);
  AudioManager::RestoreMusicVolume();
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), -40);
  Preferences::SetInt("MusicOn", 1);
}
