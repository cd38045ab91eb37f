// Players and monsters fight on the server; what the clients know of it.
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "tests/sandbox/client.h"
#include "tests/sandbox/played.h"

namespace {
using sandbox::Player;

struct FightTest : PlayedTest {
  int64_t monster = 0;

  // A monster two metres before the player, who means it.
  void Meet(std::string_view who) {
    With([&](Player& p) {
      p.orient = 0;
      monster = p.scene->Add(who, p.at + Vec3(2, 0, 0))->id;
      p.Set("Target", monster);
    });
    Until([&] { return Seen() && Seen()->GetPropLong("MaxHP") > 0; });
  }
  Ref<NetObject> Seen() const { return NetObjectManager::GetSceneObject(monster); }
  void Use(int skill) {
    Vec3 at;
    With([&](Player& p) { at = p.at; });
    Command(CLIENT_CUSTOMMSG_USE_SKILL, {skill, 0.0, double(at.x), double(at.y), double(at.z)});
  }
  void FightOn(const std::function<bool()>& done) {
    auto next = std::chrono::steady_clock::now();
    Until([&] {
      if (std::chrono::steady_clock::now() >= next) Use(110101), next += std::chrono::milliseconds(500);
      return done();
    });
  }
};

TEST_F(FightTest, ABlowIsToldStepByStep) {
  struct Ear : Object {
    std::vector<SERVER_CUSTOM_MESSAGE_ENUM> heard;
    void Hear(SERVER_CUSTOM_MESSAGE_ENUM message, QuickVarList&) { heard.push_back(message); }
  };
  Meet("ridge_wolf");
  Ref<Ear> ear = New<Ear>();
  const std::vector steps{SERVER_CUSTOMMSG_SKILL_BEGIN, SERVER_CUSTOMMSG_FLOW_HIT, SERVER_CUSTOMMSG_RULE_SEND, SERVER_CUSTOMMSG_SKILL_END};
  for (auto message : steps) NetworkManager::RegisterServerCustom(message, {ear.get(), &Ear::Hear});
  Say("fight off");  // the wolf only takes it
  Use(110101);
  Until([&] { return std::ranges::count(ear->heard, SERVER_CUSTOMMSG_SKILL_END) > 0; });
  for (auto message : steps) NetworkManager::UnregisterServerCustom(message, {ear.get(), &Ear::Hear});
  // What is shown at its start, and the blow itself.
  EXPECT_EQ(ear->heard, (std::vector{steps[0], steps[1], steps[2], steps[2], steps[3]}));
}

TEST_F(FightTest, AWolfIsAFairFirstFightAndWinsExperience) {
  Meet("ridge_wolf");
  FightOn([&] { return Seen()->GetPropByte("Dead") == 1; });
  With([](Player& p) {
    EXPECT_GT(p.Long("PlayerExp"), 0);
    EXPECT_GT(p.Long("HP"), 300);
    EXPECT_LT(p.Long("HP"), p.Long("MaxHP"));  // it hit back
  });
  Say("set PlayerExp 95");
  Meet("ridge_wolf");
  FightOn([&] { return MainPlayer()->GetPropInt("Level") == 2; });
  Until([&] { return MainPlayer()->GetPropLong("MaxHP") == MainPlayer()->GetPropLong("HP"); });
}

TEST_F(FightTest, WhoDiesToABossStandsUpAgain) {
  Meet("wheel_keeper");
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 1; });  // it needs no reason
  EXPECT_EQ(MainPlayer()->GetPropString("PlayerKiller"), "Lantern Serpent");
  Use(110101);
  Command(CLIENT_CUSTOMMSG_RELIVE, {0});
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0; });
  EXPECT_EQ(MainPlayer()->GetPropInt("GoldCoin"), 80);
  Say("kill me");
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 1; });
  Command(CLIENT_CUSTOMMSG_RELIVE_FREE);
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0 && MainPlayer()->GetPropLong("HP") > 0; });
}

TEST_F(FightTest, TwoPlayersSeeTheSameHealthAndMayFightEachOther) {
  ClientProcess mei(server.Port(), "Mei");
  auto sees = [&](const std::string& line) { return mei.Ask("state").find(line) != std::string::npos; };
  Meet("ridge_wolf");
  Use(110101);
  Until([&] { return Seen()->GetPropLong("HP") < Seen()->GetPropLong("MaxHP"); });
  Say("fight off");
  Until([&] { return sees("object " + std::to_string(monster) + " HP=" + std::to_string(Seen()->GetPropLong("HP"))); });

  With([&](Player& p) {
    Ref<Player> other = p.world.accounts.Role("Mei");
    monster = other->id, other->at = p.at + Vec3(2, 0, 0);
    p.Set("Target", monster);
  });
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110111); }).ends_with(" 13"));  // in peace
  Command(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, {2});
  FightOn([&] { return Seen()->GetPropLong("HP") < Seen()->GetPropLong("MaxHP"); });
}

TEST_F(FightTest, SkillsAreRefusedWithTheirReason) {
  Meet("ridge_wolf");
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110401); }).ends_with(" 110401 21"));  // not of the style
  Use(110112);
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110112); }).ends_with(" 110112 11"));  // cools down
  Say("set Target 0");
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110111); }).ends_with(" 110111 13"));
}
}  // namespace
