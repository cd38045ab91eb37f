/*
 * Checks how rules of events are read: their opening times, entry conditions, choice of outputs,
 * definitions of items and texts about scene properties. Most tests add rules as XML with
 * AddRules() and look them up again through the loader that the game's code uses too. The helpers
 * in RuleUtils then work on these rules and, for conditions, on the main player.
 */
#include "services/events/event_checks.h"
#include "tables/event_rules.h"
#include "tables/items.h"
#include "tests/combat/rules.h"

struct EventRulesTest : RulesTest {
  static Ref<RuleCfg> Rule(int id) { return ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(id); }
};

TEST_F(EventRulesTest, RulesAreOpenAtTheirTimes) {
  // This date is a Monday, and `day` in the cases counts from it, so 2 is Wednesday.
  const DateTime monday(2026, 5, 4);
  // The number before ">" selects the form: 1 is weekly, with the weekday first, and 0 is daily.
  // The cases fix some less obvious results: a second span for Monday doesn't open the rule at
  // 9:15, and Wednesday's entry without an end doesn't open it at 11:00. The weekly form excludes
  // its end time, while the daily form includes it.
  const std::string week = "1>1,10:00:00,12:00:00;1,9:00:00,9:30:00;3,10:00:00", daily = "0>10:00:00-12:00:00";
  const struct {
    std::string schedule;
    int day, hour, minute, second;
    bool open;
  } cases[] = {
      {week, 0, 10, 0, 0, true},
      {week, 0, 11, 59, 59, true},
      {week, 0, 12, 0, 0, false},
      {week, 0, 9, 15, 0, false},
      {week, 1, 11, 0, 0, false},
      {week, 2, 11, 0, 0, false},
      {daily, 3, 10, 0, 0, true},
      {daily, 3, 12, 0, 0, true},
      {daily, 3, 12, 0, 1, false},
      {"2>3600", 0, 3, 0, 0, true},
      {"", 0, 3, 0, 0, true},
  };
  // Day 3 at 12:00:01 becomes ((3 * 24 + 12) * 60 + 0) * 60 + 1 = 302401 seconds after Monday's
  // midnight.
  for (auto& at : cases)
    EXPECT_EQ(RuleTimes(at.schedule)
                  .IsOpen(monday + TimeSpan::FromSeconds(((at.day * 24 + at.hour) * 60 + at.minute) * 60 + at.second)),
        at.open)
        << at.schedule << " " << at.day << " " << at.hour << ":" << at.minute << ":" << at.second;
  EXPECT_TRUE(ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(404));
}

TEST_F(EventRulesTest, EventsTellWhoMayEnterAndWhatTheyGive) {
  AddRules(R"(
    <event ID="501" EventDefine="2" CompletedCount="3">
      <condition><conditions><condi_prop prop_name="Level" operator_type="2" compare_value="20"/><condi_has_item config="7" count="1"/></conditions></condition>
      <op_switch operator_type="4" condi="10;20;30"><output ID="1"/><other/><output ID="2"/><output ID="3"/></op_switch>
      <op_rank ranks="50;10;1"><output ID="11"/><output ID="12"/><output ID="13"/></op_rank>
    </event>
    <event ID="502"/>)");
  // Level 30 satisfies the 20 that rule 501 asks for, so the missing item alone must refuse the
  // entry below.
  Ref<PlayerEntity> player = AddPlayer(7, Vec3(0), {{"Level", 30}});
  NetObjectManager::SetMainPlayerID(7);
  EXPECT_EQ(RuleUtils::GetEventLevelLimit(*Rule(501)), 20);
  // No completion has been recorded for the player, so the first number is what is left, not what
  // is done.
  EXPECT_EQ(RuleUtils::GetEventFinishCountStr(Rule(501)), "3/3");
  EXPECT_EQ(RuleUtils::GetEventFinishCountStr(Rule(502)), "");
  EXPECT_TRUE(RuleUtils::EventChallenge(*Rule(502)));
  EXPECT_FALSE(RuleUtils::EventChallenge(*Rule(501))) << "the thing is missing";

  auto chosen = [](const Ref<RuleCfg>& output) { return output ? output->ID : 0; };
  const RuleList& nodes = Rule(501)->Childs();
  // 15 lies between the limits 10 and 20 and takes the second output. The node <other/> isn't
  // counted, or the place of each later output would shift by one. 35 is above the last limit and
  // gets nothing.
  EXPECT_EQ(chosen(RuleUtils::Switch(*nodes[1], 15)), 2);
  EXPECT_EQ(chosen(RuleUtils::Switch(*nodes[1], 35)), 0);
  // The ranks descend: 7 reaches neither 50 nor 10 but does reach 1, whose output is the third.
  EXPECT_EQ(chosen(RuleUtils::OpRankingList(*nodes[2], 7)), 13);
}

TEST_F(EventRulesTest, ARuleMayDefineAThing) {
  auto things = ConfigManager::Get<ItemMainCfgLoader>();
  // Some item that the table already has; a rule with the same ID must not replace it.
  const int known = things->GetData().front().key;
  const std::string name = things->GetValue(known)->Photo;
  AddRules(Format(
      R"(<r ID="990001" Script="RuleItem" Photo="lamp" NeedLevel="12" Color="blue" PickupRange="1.5" DecomposeItems="1,2"/>
                     <r ID="990002" Script="Event" Photo="lamp"/><r ID="{0}" Script="RuleItem" Photo="lamp"/>)",
      {known}));
  EXPECT_FALSE(things->GetValue(990001)) << "nobody has asked for it yet";
  ResetLogCounts();
  // Rules become items in this call and not when they are added.
  ConfigManager::Get<RuleConfigCfgLoader>()->SetRuleItems();
  Row<ItemMainCfg> thing = things->GetValue(990001);
  ASSERT_TRUE(thing);
  // A text where a number belongs leaves Color at 0. The list stays empty, and the error checked
  // below reports an unsupported type.
  EXPECT_TRUE(thing->Photo == "lamp" && thing->NeedLevel == 12 && thing->Color == 0 && thing->PickupRange == 1.5f &&
      thing->DecomposeItems.empty());
  EXPECT_TRUE(CountedLogs().lastError.starts_with("Unsupported config type "));
  // This rule has a photo as well, but its Script isn't RuleItem.
  EXPECT_FALSE(things->GetValue(990002));
  EXPECT_EQ(things->GetValue(known)->Photo, name) << "the table goes first";
}

TEST_F(EventRulesTest, TextsOfEventsCountWithPropertiesOfTheScene) {
  // Spaces around the parts are removed. A plus is preferred to a minus, so "A-B+C" is split into
  // "A-B" and "C". Two equal signs leave the name and value empty but keep the operation.
  const struct {
    const char *text, *name, *operation, *value;
  } cases[] = {{"Attack + 20", "Attack", "+", "20"}, {"A-B-C", "", "-", ""}, {"A-B+C", "A-B", "+", "C"},
      {"Difficulty", "Difficulty", "", ""}};
  for (auto& at : cases) {
    const auto read = RuleUtils::FormatCloneCommonSceneProperty(at.text);
    EXPECT_EQ(
        read.name + "|" + read.operation + "|" + read.value, std::string(at.name) + "|" + at.operation + "|" + at.value)
        << at.text;
  }
}
