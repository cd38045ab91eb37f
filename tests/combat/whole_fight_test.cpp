// A whole fight, from the first tap to the wolf's death, with all requests. The test's server answers at once. It
// selects the target that the client wants and begins each skill. The third attack kills the wolf.
#include "hud/skills/skill_cells.h"
#include "play/input/input_manager.h"
#include "tests/combat/fight.h"

struct WholeFightTest : FightTest {
  std::string heard;
  int blows = 0;
  float left = 0;  // the remaining seconds of the current skill

  void Play(float seconds) {
    for (; seconds > 0; seconds -= 0.1f) {
      Run(0.1f);
      if (left > 0 && (left -= 0.1f) <= 0) player->StopSkill();
      const std::string said = Said();
      for (std::string_view message : said.empty() ? std::vector<std::string_view>() : Split(said, ';'))
        Answer(Trim(message));
    }
  }
  void Answer(std::string_view message) {
    auto words = Split(message, ' ');
    constexpr size_t facing = 2;  // leaves out the player's direction
    for (size_t i = 0; i < words.size(); ++i)
      if (i != facing) heard += std::string(words[i]) + (i + 1 < words.size() ? " " : "\n");
    if (words[0] == "SELECT_TARGET") player->netObject->SetProperty(prop::Target, int64_t(ParseInt(words[1])));
    if (words[0] != "USE_SKILL") return;
    player->StopSkill();
    player->StartSkill(ParseInt(words[1]), 600);
    left = 0.6f;
    if (++blows == 3) {
      wolf->netObject->SetProperty(prop::Dead, 1);
      player->netObject->SetProperty(prop::Target, int64_t(0));
    }
  }
};

TEST_F(WholeFightTest, IsHeardMessageByMessage) {
  ASSERT_GE(combo.size(), 3u);
  InputManager::CreateInstance();
  Mean(nullptr);
  Said();
  wolf->SetPosition(player->Position() + Vec3(0, 0, 1.5f));
  Ref<DualTouchNormalSkillCell> attack = Scene::AddRect("attack", nullptr)->Add<DualTouchNormalSkillCell>();
  attack->InitCell(combo, 1001);

  attack->SkillIconDown();
  for (int i = 0; i < 100 && blows < 3; ++i) Play(0.1f);
  attack->SkillIconUp();
  Play(2);
  EXPECT_EQ(heard,
      Format("SELECT_TARGET 0\n"       // no target is selected
             "SELECT_TARGET 9\n"       // the client selects the nearest enemy
             "USE_SKILL {0} me\n"
             "USE_SKILL {1} me wolf\n"
             "USE_SKILL {2} me wolf\n",
          {combo[0], combo[1], combo[2]}));
}
