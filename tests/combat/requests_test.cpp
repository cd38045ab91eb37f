// The player's actions, and the requests that the server receives.
#include "combat/rules/rule_protocol_processor.h"
#include "net/wire/server_messages.h"
#include "tests/combat/fight.h"

using enum BehaviorBufferType;

TEST_F(FightTest, SkillsGoWhereTheyAreAimed) {
  const int skill = combo[0];
  const std::string name = std::to_string(skill);
  const MivoPoint point{.x = player->Position().x + 1, .y = player->Position().y, .z = player->Position().z + 3};
  struct Case {
    BehaviorBufferType type;
    PooledList args;
    std::string said;
  } cases[] = {{BehaviorBufferTypeSkillClick, {skill}, " 0.00 me"},
      {BehaviorBufferTypeSkillAngle, {skill, 1.5f}, " 1.50 me"},
      {BehaviorBufferTypeSkillAngle, {skill, -1.0f}, " 5.28 me"},
      {BehaviorBufferTypeSkillPosition, {skill, 0.5f, point}, " 0.50 me (1.00,3.00)"},
      {BehaviorBufferTypeNormalSkill, {}, " 0.00 me"}, {BehaviorBufferTypeSkillRevenge, {false}, " 0.00 me wolf"}};
  for (auto& [type, args, said] : cases) {
    EXPECT_TRUE(Ask(type, args));
    EXPECT_EQ(SaidWithin(0.3f), "USE_SKILL " + name + said);
    EXPECT_FALSE(BehaviorBufferManager::BehaviorBuffer());
    Run(1);  // the server may still answer
  }
}

TEST_F(FightTest, WhoIsMeantDecides) {
  const int skill = combo[0];
  const std::string used = "USE_SKILL " + std::to_string(skill) + " 0.00 me";
  Ref<PlayerEntity> friendly = AddPlayer(8, player->Position() + Vec3(1, 0, 0), {{"Camp", 1}, {"Level", 90}});
  Until([&] { return friendly->Ready(); });
  constexpr int forEnemies = 0, forFriends = 1, forNobody = 2, withoutTarget = 6;
  struct Case {
    const char* what;
    Ref<BaseEntity> target;
    int fightStyle, skillStyle, needLock;
    std::string said;
  } cases[] = {{"an enemy", wolf, forEnemies, 0, 1, used},
      {"a friend is left alone, and somebody else looked for", friendly, forEnemies, 0, 1, "SELECT_TARGET 0"},
      {"a friend", friendly, forFriends, 0, 0, used}, {"no help for enemies", wolf, forFriends, 0, 0, ""},
      {"for oneself", nullptr, forNobody, 0, 0, used},
      {"it needs nobody, and takes nobody", wolf, forEnemies, withoutTarget, 0, used},
      {"it would need somebody", wolf, forEnemies, withoutTarget, 1, ""}};
  for (auto& [what, target, fightStyle, skillStyle, needLock, said] : cases) {
    player->StopMove();
    player->SetOrient(0, true);
    Mean(target);
    Said();
    SkillMainCfg& row = Skill(skill);
    row.FightStyle = fightStyle;
    row.SkillStyle = skillStyle;
    row.NeedLock = needLock;
    Ask(BehaviorBufferTypeSkillClick, {skill});
    EXPECT_EQ(SaidWithin(0.2f), said) << what;
    BehaviorBufferManager::ClearCurrentBehavior();
    Run(1);
  }
}

TEST_F(FightTest, WhoIsTooFarAwayIsWalkedTo) {
  wolf->SetPosition(player->Position() + Vec3(0, 0, 9));
  Ask(BehaviorBufferTypeSkillClick, {combo[0]});
  EXPECT_EQ(SaidWithin(0.2f), "");
  Until([&] { return player->IsMoving(); });
  std::string said;  // checked at once, because the attack itself moves the player
  Until([&] { return !(said = Said()).empty(); });
  EXPECT_EQ(said, "USE_SKILL " + std::to_string(combo[0]) + " 1.57 me");
}

TEST_F(FightTest, ARequestWaitsForAMoment) {
  auto cool = [&](int64_t milliseconds) {
    const int64_t now = ServerTimeManager::GetServerTime();
    player->netObject->ClearRecord("cooldown_rec");
    player->netObject->AddRecordRow("cooldown_rec", 0, {combo[0], now, now + milliseconds});
  };
  Skill(combo[0]).CoolDownCategory = combo[0];
  cool(400);
  Ask(BehaviorBufferTypeSkillClick, {combo[0]});
  EXPECT_EQ(SaidWithin(0.2f), "");
  cool(0);
  EXPECT_NE(SaidWithin(0.2f), "");
  Run(1);
  cool(100'000);
  Ask(BehaviorBufferTypeSkillClick, {combo[0]});
  EXPECT_EQ(SaidWithin(1), "");
  EXPECT_FALSE(BehaviorBufferManager::BehaviorBuffer()) << "it gives up";
}

TEST_F(FightTest, BlowsFollowOneAnother) {
  ASSERT_GE(combo.size(), 2u);
  auto next = [&] {
    Ask(BehaviorBufferTypeNormalSkill);
    const std::string said = SaidWithin(0.2f);
    return said.empty() ? 0 : ParseInt(Split(said, ' ')[1]);
  };
  for (size_t i = 0; i <= combo.size(); ++i) {
    const int skill = combo[i % combo.size()];
    EXPECT_EQ(next(), skill);
    player->StartSkill(skill, 300);
    Run(0.6f);
    player->StopSkill();
  }
  Run(4);
  EXPECT_EQ(next(), combo[0]) << "after a rest it begins anew";
}

// A player who is attacked while idle fights back until the enemy dies. A push on the stick also ends it.
TEST_F(FightTest, FightingBackGoesOn) {
  BehaviorBufferManager::FightBack();
  for (int blow = 0; blow < 3; ++blow) {
    EXPECT_NE(SaidWithin(0.4f).find("USE_SKILL"), std::string::npos) << blow;
    player->StartSkill(combo[0], 300);
    Run(0.6f);
    player->StopSkill();
  }
  wolf->netObject->SetProperty(prop::Dead, 1);
  Run(0.2f);
  EXPECT_FALSE(BehaviorBufferManager::BehaviorBuffer());
}

// The player counts as fighting only while hunted, and only for some seconds after an attack.
TEST_F(FightTest, HeFightsWhileHeIsHuntedAndStrikes) {
  auto hunted = [&](int is) { player->netObject->SetProperty(prop::FightState, is); };
  auto strike = [&] {
    player->StartSkill(combo[0], 300);
    player->StopSkill();
  };
  strike();
  EXPECT_FALSE(player->IsFighting());
  hunted(1);
  EXPECT_TRUE(player->IsFighting()) << "his blow has begun it";
  Run(5.5f);
  EXPECT_FALSE(player->IsFighting());
  strike();
  EXPECT_TRUE(player->IsFighting());
  hunted(0);
  EXPECT_FALSE(player->IsFighting());
}

TEST_F(FightTest, OneRidesBetweenTwoSkills) {
  player->StartSkill(combo[0], 300);
  Ask(BehaviorBufferTypeHorse, {1});
  EXPECT_EQ(SaidWithin(0.2f), "");
  player->StopSkill();
  std::string said;
  Until([&] { return !(said = Said()).empty(); });
  EXPECT_EQ(said, "RIDE_MOUNT 1");
}

// The server answers a selection with the property "Target". The tests set it in the same way.
TEST_F(FightTest, HeChoosesEnemiesWhoLiveAndKeepsTheOneThatThePlayerChose) {
  const Vec3 start = player->Position();
  player->netObject->SetProperty(prop::LogicState, 0);
  wolf->netObject->SetProperty(prop::Dead, 1);
  Mean(nullptr);
  Add(11, 5002, start + Vec3(1, 0, 0));
  Add(13, 6002, start + Vec3(5, 0, 0), {{"Camp", 0}});
  Until([&] { return EntityManager::GetEntity(13)->Ready() && EntityManager::GetEntity(11)->Ready(); });
  Said();
  const std::string chosen = SaidWithin(0.5f);  // the client repeats the request until the server has answered
  EXPECT_EQ(ReplaceAll(chosen, "; SELECT_TARGET 13", ""), "SELECT_TARGET 13") << "neither the villager nor the corpse";
  Mean(EntityManager::GetEntity(13));
  player->RequestSelectTarget(13, true);
  Said();
  Add(15, 6002, start + Vec3(2, 0, 1), {{"Camp", 0}});
  Until([&] { return EntityManager::GetEntity(15)->Ready(); });
  EXPECT_EQ(SaidWithin(2), "") << "the nearer one is not the one that was chosen";
}

TEST_F(FightTest, HeMeansWhomTheServerNamedAlsoWhenThatOneComesLater) {
  player->netObject->SetProperty(prop::Target, int64_t(11));
  Run(1);
  EXPECT_FALSE(player->Target());
  const Ref<BaseEntity> late = Add(11, 6001, player->Position() + Vec3(3, 0, 0), {{"Camp", 0}});
  Run(0.1f);
  EXPECT_EQ(player->Target(), late);
}

TEST_F(FightTest, HeKeepsWhomThePlayerTapsOnThoughHeMeantNobody) {
  const Ref<BaseEntity> far = Add(11, 6001, player->Position() + Vec3(8, 0, 0), {{"Camp", 0}});
  Until([&] { return far->Ready(); });
  Mean(nullptr);
  player->netObject->SetProperty(prop::LogicState, 0);
  player->RequestSelectTarget(11, true);
  Mean(far);
  Said();
  EXPECT_EQ(SaidWithin(1), "") << "the wolf is nearer";
}
