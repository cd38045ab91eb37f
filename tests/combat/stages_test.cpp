/*
 * Plays rules made of stage nodes and compares the trace of what ran, and when, with an expected
 * text. Play puts the stage under test into the first of three raise nodes; the second waits half
 * a second and the third leaves the mark "last". So "last" comes 5 tenths after the first stage
 * has given way, which shows how long that stage held up the rule.
 */
#include "tests/combat/rules.h"

// Rules that an entity plays without the server. The trace shows which nodes were called, and when.
struct Told : RuleCfg {
  bool OnEntry(Ref<BaseEntity>, int, Ref<RuleArgs>) override {
    // Rounding to whole tenths hides the small delay of a frame: 1.02 seconds after begin still
    // give 10.
    trace += GetProp("name") + Format(" {0}; ", {int(std::lround((FrameClock::RealNow() - begin) * 10))});
    return true;
  }
  static inline double begin = 0;
};
REGISTER_AS(Told, "exe_told");

struct RuleStagesTest : RulesTest {
  Ref<PlayerEntity> player = AddPlayer(7, Vec3(0));
  // Plays a rule with three "raise" nodes, and returns the trace. The first node contains `stage`. Times are in tenths
  // of a second.
  std::string Play(const std::string& stage, float seconds = 3) {
    // Counts on over all calls, so each one adds its rule under an ID of its own, from 901 up.
    // Play turns that ID into "rule" at the end, or the expected texts would depend on the order
    // of the calls.
    static int id = 900;
    AddRules(
        Format(R"(<rule_flow ID="{0}" Script="skill"><raise>{1}</raise><raise><flow_action action_time="500"/></raise>
                       <raise><exe_told name="last"/><flow_rush/></raise></rule_flow>)",
            {++id, stage}));
    Told::begin = FrameClock::RealNow();
    player->PlayFakeSkill(id);
    Run(seconds);
    player->StopCurrentFakeSkill();
    Frame();
    return ReplaceAll(Trace(), std::to_string(id), "rule");
  }
};

TEST_F(RuleStagesTest, StagesFollowOneAnother) {
  const std::string
      next = "last 5; FakeRuleComplete host rule; ",
      all =
          R"(<output><exe_told name="a"/></output><output><exe_told name="b"/></output><output><exe_told name="c"/></output>)";
  // In the case with the short rest, 650 - 600 leaves 50 ms after the last blow. They are dropped,
  // so "last" comes at 600 + 500 = 1100 ms.
  const struct {
    const char* name;
    std::string stage, told;
  } cases[] = {
      {"its whole time counts before that of its action",
          R"(<flow_action time="1000" action_time="300"><finish><exe_told name="f"/></finish></flow_action>)",
          "f 10; last 15; FakeRuleComplete host rule; "},
      {"blows at their times, then the rest of the action",
          R"(<flow_hit times="100;300;600" action_time="1000">)" + all + "</flow_hit>",
          "a 1; b 3; c 6; last 15; FakeRuleComplete host rule; "},
      {"a short rest is left out", R"(<flow_hit times="100;300;600" action_time="650">)" + all + "</flow_hit>",
          "a 1; b 3; c 6; last 11; FakeRuleComplete host rule; "},
      {"again and again", R"(<flow_lead time="1500" raise_time="500"><raise><exe_told name="r"/></raise></flow_lead>)",
          "r 5; r 10; r 15; last 20; FakeRuleComplete host rule; "},
      {"as often as thirds fit in",
          R"(<flow_lead time="900" raise_time="300"><raise><exe_told name="r"/></raise></flow_lead>)",
          "r 3; r 6; r 9; last 14; FakeRuleComplete host rule; "},
      {"a stage without times is over at once", "<flow_hit/>", next},
      {"one without waits, too", "<flow_lead/>", next},
      {"time alone ends with the rule", "<flow_time/>", "FakeRuleComplete host rule; "},
  };
  for (auto& [name, stage, told] : cases) {
    const std::string was = Play(stage);
    EXPECT_EQ(was, told) << name;
  }
  EXPECT_EQ(Play(R"(<flow_action time="1000"><finish><exe_told name="f"/></finish></flow_action>)", 0.5f),
      "FakeRuleComplete host rule; ");
  // The finish node was due at 1.0 seconds and the rule ended at 0.5, so a leftover timer would
  // fire within this time.
  Run(1.5f);
  EXPECT_EQ(Trace(), "") << "a stopped rule has no timers left";
}
