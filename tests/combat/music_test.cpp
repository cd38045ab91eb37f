// Music that comes with a fight and goes with it.
#include "effects/sounds/audio_manager.h"
#include "hud/fight/fight_music.h"
#include "tests/combat/fight.h"

TEST_F(FightTest, FightsHaveTheirMusic) {
  constexpr int village = 17, fight = 20, boss = 23;
  AudioManager::CreateInstance();
  NetObjectManager::Scene()->SetConfigID(1001);
  AudioManager::PlayAudio(village, Camera::Main()->node);
  FightMusic music;
  auto playing = [&](float seconds) {
    for (; seconds > 0; seconds -= 0.1f) {
      music.Update();
      Run(0.1f);
    }
    std::string all;
    for (int sound : {village, fight, boss})
      if (AudioManager::Find(sound)) all += std::to_string(sound) + " ";
    return all;
  };
  EXPECT_EQ(playing(3), "17 ");
  player->netObject->SetProperty(prop::FightState, 1);
  EXPECT_EQ(playing(4), "20 ");
  Add(11, 6101, player->Position() + Vec3(3, 0, 0), {{"Camp", 0}});
  Until([&] { return EntityManager::GetEntity(11)->Ready(); });
  Mean(EntityManager::GetEntity(11));
  EXPECT_EQ(playing(4), "23 ");
  player->netObject->SetProperty(prop::FightState, 0);
  EXPECT_EQ(playing(2), "23 ") << "it may go on any moment";
  EXPECT_EQ(playing(6), "17 ");
}
