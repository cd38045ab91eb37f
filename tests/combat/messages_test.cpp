/*
 * Plays messages of the server into the client and checks the player, the effects, the bullets and
 * the log. A small rule replaces the game's own for one skill: its stages are started by flow
 * messages, and its other nodes by codes that name their IDs. RuleEffects, EffectManager and
 * RuleProtocolProcessor keep what is running, so the tests compare their counts before and after
 * each message. Log counts show whether a message was accepted or refused.
 */
#include "effects/alert_effect_helper.h"
#include "platform/anim/state_behaviour.h"
#include "tests/combat/rules.h"

// A skill that the server begins. 110101 is a warrior's first attack.
struct RuleMessagesTest : RulesTest {
  static constexpr int skill = 110101;
  static constexpr int aura = 3100021, hit = 3100007;  // `aura` plays in a loop
  Ref<PlayerEntity> player;
  Ref<BaseEntity> wolf;

  RuleMessagesTest() {
    ConfigManager::Get<RuleConfigCfgLoader>()->OnUnload();  // removes the game's own rule for this skill
    // The messages refer to these IDs: the value 1 in a flow message starts <flow_action>, and the
    // code 10 runs the node that binds the aura to the player.
    AddRules(R"(
      <rule_flow ID="110101" Script="skill">
        <raise>
          <flow_action ID="1" action="0" effects="3100021;3100007" />
          <flow_lead ID="2" action="1" hide_entity="1" />
          <flow_hit ID="3" action="1" />
        </raise>
        <start>
          <exe_effect_bind_player ID="10" effect_id="3100021" destory_type="3" />
          <exe_play_hurt_action ID="11" />
          <exe_effec_flash ID="12" red="1" />
          <exe_effect_alert ID="13" />
        </start>
      </rule_flow>)");
    LoadVillage();
    const Vec3 start = Scene::Find("Spawns/start")->Position();
    NetObjectManager::SetMainPlayerID(7);
    player = AddPlayer(7, start, {{"Faction", 1001}});
    wolf = Add(9, 6001, start + Vec3(2, 0, 0));
    // The skill's action must be loaded as well, because the tests check its state directly after
    // a message, without running frames.
    Until([&] { return player->Ready() && wolf->Ready() && player->SkillActionLoaded(); });
  }
  // A code is either the ID of a node or a message number marked with this bit, as in {11,
  // Custom(...)} below.
  static int Custom(SERVER_CUSTOM_MESSAGE_ENUM message) { return 0x8000 | int(message); }
  static int Shown(int effect) { return EffectManager::Find(effect) ? 1 : 0; }
  void Begin(int milliseconds = 2000) {
    // Code 10 is sent along, so each beginning also starts one aura on the host.
    Say(SERVER_CUSTOMMSG_SKILL_BEGIN,
        {.host = 7, .rule = skill, .values = {milliseconds, MivoPoint{.o = 1.5f}, 0}, .codes = {{10, {0, 3}}}});
  }
  void End() { Say(SERVER_CUSTOMMSG_SKILL_END, {.host = 7, .rule = skill}); }
};

TEST_F(RuleMessagesTest, ASkillIsPlayedFromItsBeginningToItsEnd) {
  Begin();
  EXPECT_EQ(player->CurrentSkillID(), skill);
  EXPECT_NEAR(player->Orient(), 1.5, 0.1);
  EXPECT_EQ(RuleEffects::Count(), 1) << "the code of the host";

  Say(SERVER_CUSTOMMSG_FLOW_ACTION, {.host = 7, .rule = skill, .values = {1}});
  EXPECT_TRUE(player->IsUsingSkillAction);
  EXPECT_EQ(player->CurrentSkill().currentFlow, 0);
  EXPECT_TRUE(Shown(hit));
  // The stage names two effects, but the count rises by one.
  EXPECT_EQ(RuleEffects::Count(), 2);

  // A repeated message must not hide the player twice: the single hit below has to make him
  // visible again.
  for (int again = 0; again < 2; ++again) Say(SERVER_CUSTOMMSG_FLOW_LEAD, {.host = 7, .rule = skill, .values = {2}});
  EXPECT_FALSE(player->IsVisible());
  EXPECT_EQ(RuleEffects::Count(), 1) << "the stage before took its effects along";

  const Vec3 to = player->Position() + Vec3(0, 0, 3);
  Say(SERVER_CUSTOMMSG_FLOW_HIT,
      {.host = 7, .rule = skill, .values = {3, 1, 2, 1.5, 3.0, MivoPoint{.x = to.x, .z = to.z}}});
  EXPECT_TRUE(player->IsVisible());
  EXPECT_TRUE(player->ActionMoveArgs().hasActionMove);
  EXPECT_EQ(player->CurrentSkill().currentFlow, 3);

  // Empties the trace, so that the next reading holds the results of this one message.
  Trace();
  // Both codes run for each target, which gives four entries. `reverse` turns the damage round,
  // from 9 to 7, but leaves the second code from 7 to 9. The flag isCir appears as the 1 before
  // 250.
  Say(SERVER_CUSTOMMSG_RULE_SEND,
      {.host = 7,
          .rule = skill,
          .codesOfTargets = {11, Custom(SERVER_CUSTOMMSG_SKILL_DIZZ)},
          .targets = {{.id = 9, .hurt = RuleHurt{.damage = 250, .isCir = true}},
              {.id = 9, .reverse = true, .hurt = RuleHurt{.damage = 3}}}});
  EXPECT_EQ(Trace(), "SkillDamage 7 9 0 0 1 250; SkillDizz 7 9; SkillDamage 9 7 0 0 0 3; SkillDizz 7 9; ");

  // Hides the player once more, so the skill ends at a moment when there is something to restore:
  // his visibility, his movement and his effects.
  Say(SERVER_CUSTOMMSG_FLOW_LEAD, {.host = 7, .rule = skill, .values = {2}});
  End();
  EXPECT_TRUE(player->IsVisible());
  EXPECT_FALSE(player->SkillVaild() || player->IsUsingSkillAction || player->ActionMoveArgs().hasActionMove);
  EXPECT_EQ(RuleEffects::Count(), 0);
  EXPECT_FALSE(Shown(aura));
  EXPECT_EQ(CountedLogs().errors, 0) << CountedLogs().lastError;
  // Three seconds are longer than the 2000 ms of Begin(), so work that was postponed until the
  // skill's end would come up here.
  Run(3);
  EXPECT_EQ(CountedLogs().errors, 0) << "nothing waits for a skill that is over: " << CountedLogs().lastError;
}

TEST_F(RuleMessagesTest, WhoDisappearsTakesItsEffectsAlong) {
  // The wolf is the host this time, so the effect belongs to it and must go when it is removed.
  Say(SERVER_CUSTOMMSG_RULE_SEND, {.host = 9, .rule = skill, .codes = {{10, {0, 3}}}});
  EXPECT_EQ(RuleEffects::Count(), 1);
  Remove(9);
  EXPECT_EQ(RuleEffects::Count(), 0);
  Begin();
  // The player is still there; leaving the scene must clear the effects without the removal of
  // their host.
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_EQ(RuleEffects::Count(), 0);
}

TEST_F(RuleMessagesTest, BulletsFlyUntilTheServerRemovesThem) {
  constexpr int straight = 1, light = 3100082, arrow = 100;
  const Vec3 at = player->Position() + Vec3(0, 1, 0);
  const MivoPoint from{.x = at.x, .y = at.y, .z = at.z};
  auto shoot = [&](int64_t bullet, SERVER_CUSTOM_MESSAGE_ENUM how, std::vector<Variant> values) {
    Say(SERVER_CUSTOMMSG_RULE_SEND,
        {.host = 7, .rule = skill, .targets = {{.id = bullet, .codes = {{Custom(how), values}}}}});
  };
  // The wolf, entity 9, is the target. Its light goes out on arrival, but the bullet stays known
  // until the server's message.
  shoot(arrow, SERVER_CUSTOMMSG_BUTTLE_TARGET, {straight, light, int64_t(9), from});
  EXPECT_EQ(RuleProtocolProcessor::BulletCount(), 1);
  EXPECT_TRUE(Shown(light));
  Run(1);
  EXPECT_FALSE(Shown(light)) << "it has hit";
  EXPECT_EQ(RuleProtocolProcessor::BulletCount(), 1);
  Say(SERVER_CUSTOMMSG_BUTTLE_REMOVE, {int64_t(arrow)});
  EXPECT_EQ(RuleProtocolProcessor::BulletCount(), 0);

  shoot(arrow, SERVER_CUSTOMMSG_BUTTLE_DONT_MOVE, {light, from});
  // The same bullet ID is used again while the first is still there. The new one takes its place
  // together with its effect, and the log gets no warning about it.
  shoot(arrow, SERVER_CUSTOMMSG_BUTTLE_POSITION, {straight, light, from, MivoPoint{.x = at.x + 30, .z = at.z}});
  EXPECT_EQ(EffectManager::EffectCount(), 1) << "one effect a bullet";
  EXPECT_EQ(RuleProtocolProcessor::BulletCount(), 1);
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_EQ(RuleProtocolProcessor::BulletCount(), 0);
  EXPECT_EQ(CountedLogs().warnings, 0) << CountedLogs().lastWarning;
}

TEST_F(RuleMessagesTest, AWarningFillsTheGroundUntilTheBlow) {
  constexpr int strip = 3100042, atPoint = 1;
  const Vec3 at = player->Position();
  Say(SERVER_CUSTOMMSG_RULE_SEND,
      {.host = 9,
          .rule = skill,
          .codes = {{13, {strip, 1.0, 0.5, 0.0, 1.0, 1000, 500, 1, 0, 2.0, 6.0, atPoint, at.x, at.y, at.z, 90.0}}}});
  // The model has to be loaded before its renderer can be asked for.
  Until([] { return EffectManager::Find(strip)->IsLoaded(); });
  Ref<Renderer> lying = EffectManager::Find(strip)->Model()->GetBelow<Renderer>();
  Run(0.5f);
  // The strip is 6 long and turned by 90 degrees, so its middle lies half of that, 3, to the east
  // of the given point.
  EXPECT_LT(glm::distance(lying->node->Position(), at + Vec3(3, 0, 0)), 0.1) << "it lies ahead of its point";
  // After 0.5 s of the 1000 ms about half of the strip is filled.
  EXPECT_NEAR(lying->OwnMaterial()->GetFloat("_Scale"), 0.5, 0.1);
}

// Each of these messages is ignored, and most write one line to the log.
TEST_F(RuleMessagesTest, MessagesWithoutSenseDoNoHarm) {
  ResetLogCounts();
  // Warnings and errors are added up, and the counts are reset afterwards, so each message is
  // judged by itself.
  auto counted = [](int count) {
    EXPECT_EQ(CountedLogs().warnings + CountedLogs().errors, count)
        << CountedLogs().lastWarning << CountedLogs().lastError;
    ResetLogCounts();
  };
  // these codes of the host don't exist
  Say(SERVER_CUSTOMMSG_RULE_SEND, {int64_t(7), skill, true, true, false, 900000000});
  counted(1);
  // this list doesn't exist
  Say(SERVER_CUSTOMMSG_RULE_SEND, {int64_t(7), skill, false, true, false, 0, 900000000, 10});
  counted(1);
  // The impossible number now stands in the part that belongs to target 9, after a host without
  // codes.
  Say(SERVER_CUSTOMMSG_RULE_SEND,
      {int64_t(7), skill, true, false, false, 0, int64_t(9), false, false, true, 900000000});
  counted(1);
  // this rule doesn't exist
  Say(SERVER_CUSTOMMSG_RULE_SEND, {.host = 7, .rule = 4, .codes = {{99}}});
  counted(1);
  // this node doesn't exist
  Say(SERVER_CUSTOMMSG_RULE_SEND, {.host = 7, .rule = skill, .codes = {{99}}});
  counted(1);
  Say(SERVER_CUSTOMMSG_RULE_HEAD_BEGINE, {.host = 7, .rule = skill});
  counted(1);
  // this entity isn't here
  Say(SERVER_CUSTOMMSG_SKILL_BEGIN, {.host = 55, .rule = skill});
  counted(0);
  // This message ends after the host and lacks even the rule. It is dropped without a line in the
  // log.
  Say(SERVER_CUSTOMMSG_SKILL_BEGIN, {int64_t(7)});
  counted(0);
  // A correct message must still work after the bad ones.
  Begin();
  EXPECT_EQ(player->CurrentSkillID(), skill) << "the fight goes on";
}

TEST_F(RuleMessagesTest, AStateOfTheAnimatorSendsThreeLightsAhead) {
  constexpr int light = 3100082;
  Ref<StateBehaviour> behaviour = MakeByName<StateBehaviour>("PlayMotionEffect");
  Animator& animator = *player->GetAnimator();
  // The behaviour gets the time in loops, so 4.2 s become 2.1. Four seconds are two whole loops,
  // at which no light is due yet.
  auto at = [&](double seconds) {  // the state takes two seconds and loops
    behaviour->OnUpdate(animator, {seconds / 2, 2});
    return EffectManager::EffectCount();
  };
  behaviour->OnEnter(animator);
  EXPECT_EQ(at(4), 0);
  EXPECT_EQ(at(4.2), 1);
  EXPECT_EQ(at(4.3), 1);
  // One update starts at most one light: the third follows at 5.2, in the next call.
  EXPECT_EQ(at(5.1), 2) << "one at a time";
  EXPECT_EQ(at(5.2), 3);
  // At 9 s the state is in a later loop, but no fourth light is sent.
  EXPECT_EQ(at(9), 3);
  behaviour->OnExit(animator);
  // Within two seconds of leaving the state the lights must be gone.
  Run(2);
  EXPECT_FALSE(Shown(light));
}
