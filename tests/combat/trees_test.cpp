// Behaviour trees: the order of their nodes, their conditions, and auto-fight.
#include "base/log.h"
#include "behaviour/trees/smart_nodes.h"
#include "entity/relations/rule_utils.h"
#include "play/input/input_manager.h"
#include "tests/combat/fight.h"

namespace {
// Shared by all leaves and never cleared by them, so a test clears it right before the part that
// it wants to see.
std::string ran;  // the leaves that ran, in their order

// A leaf leaves its bare name when it is executed, "+" and its name when it is entered, and "-"
// and its name when it is left. With fails="1" it still leaves its name, but reports failure to
// its parent.
class Leaf : public SmartBase {
  FIELD(std::string, name);
  FIELD(bool, fails);
  bool OnExecute(SmartArgs&) override {
    ran += name;
    return !fails;
  }
  void OnEntry(SmartArgs&) override { ran += "+" + name; }
  void OnLevel(SmartArgs&) override { ran += "-" + name; }
};
REGISTER(Leaf);

struct TreeTest : FightTest {
  Ref<SmartCfgLoader> trees = ConfigManager::Get<SmartCfgLoader>();
  SmartArgs args{player};
  // The trees here have no ID and are fetched as number 0, so each call replaces the tree of the
  // call before. If the text yields no tree, the former one is returned, so a slip in a test's XML
  // can show up as the behaviour of an older tree.
  Ref<SmartBase> Tree(const std::string& xml) {
    trees->Read("<root>" + xml + "</root>");
    return trees->GetSmart(0);
  }
  // Takes the name of a node with its attributes, without the brackets, and executes it as a tree
  // of one node. It is not entered first, so this doesn't suit conditions that begin to listen in
  // OnEntry.
  bool Holds(const std::string& condition) { return Tree("<" + condition + "/>")->OnExecute(args); }
};
// The failing leaf stands in the middle, so that a parent shows whether it stops at a success (a),
// stops at a failure (ab) or goes on regardless (abc). The XML comment between the leaves must not
// count as a child.
constexpr const char* leaves = R"(<Leaf name="a"/><!-- one --><Leaf name="b" fails="1"/><Leaf name="c"/>)";
}  // namespace

// An unknown child is left out and its parent stays. With nothing left to run, a sequence succeeds
// and a selector fails. A loop without loop_number runs its children zero times and fails.
TEST_F(TreeTest, NodesRunTheirChildren) {
  struct Case {
    std::string xml, runs;
    bool succeeds;
  } cases[] = {{Format("<SmartNodeSequence>{0}</SmartNodeSequence>", {leaves}), "ab", false},
      {Format("<SmartNodeSelector>{0}</SmartNodeSelector>", {leaves}), "a", true},
      {Format("<SmartNodeParallel>{0}</SmartNodeParallel>", {leaves}), "abc", true},
      {Format("<SmartNodeLoop loop_number=\"2\">{0}</SmartNodeLoop>", {leaves}), "abcabc", true},
      {Format("<SmartNodeLoop>{0}</SmartNodeLoop>", {leaves}), "", false},
      {Format("<SmartNodeOpFsm>{0}</SmartNodeOpFsm>", {leaves}), "+a+b+ca", true},
      {"<SmartNodeSequence><Unknown/></SmartNodeSequence>", "", true},
      {"<SmartNodeSelector><Unknown/></SmartNodeSelector>", "", false}};
  for (auto& [xml, runs, succeeds] : cases) {
    ran.clear();
    Ref<SmartBase> tree = Tree(xml);
    Frame();
    // Only the state machine is entered here. Its text "+a+b+ca" shows that entering reaches all
    // three states at once, while executing runs just the first.
    if (runs.starts_with('+')) tree->OnEntry(args);
    EXPECT_EQ(tree->OnExecute(args), succeeds) << xml;
    EXPECT_EQ(ran, runs) << xml;
  }
  // Kept to compare by identity: after a text without a usable tree, the loader must still hand
  // out this very object.
  Ref<SmartBase> before = trees->GetSmart(0);
  ResetLogCounts();
  EXPECT_EQ(Tree("<Unknown/><SmartNodeSequence/>"), before) << "neither is a tree";
  EXPECT_EQ(CountedLogs().lastError, "create smart is error: type[Unknown] not find.");
}

TEST_F(TreeTest, NodesRest) {
  Ref<SmartBase> tree = Tree(R"(<SmartNodeSequence interval="0.5"><Leaf name="x"/></SmartNodeSequence>)");
  ran.clear();
  // A frame of 1/32 second is exact in binary, so the sums have no rounding error. 16 frames make
  // exactly 0.5 seconds, which is not yet enough, so a run takes 17. The leaf runs in frames 17,
  // 34 and 51, and a fourth run would need 68 of the 64 frames.
  for (int frame = 0; frame < 64; ++frame) {
    Frame(1 / 32.0f);
    tree->OnExecute(args);
  }
  EXPECT_EQ(ran, "xxx") << "each time after more than half a second";
}

TEST_F(TreeTest, OneStateRuns) {
  Ref<SmartBase> tree = Tree(
      R"(<SmartNodeOpFsm><Leaf name="a"/><SmartNodeSequence><Leaf name="b"/><SmartActionChangeFsm index="2"/></SmartNodeSequence>
                                <Leaf name="c"/></SmartNodeOpFsm>)");
  tree->OnEntry(args);
  ran.clear();
  // States count from 0, so 3 names none of the three and leaves no mark. The change to 1 leaves
  // the first state, hence "-a".
  for (int index : {3, 1}) dynamic_cast<SmartNodeOpFsm&>(*tree).ChangeFSM(index, args);
  for (int frame = 0; frame < 3; ++frame) {
    Frame();
    tree->OnExecute(args);
  }
  // After "-a", the first frame runs b, whose sequence then changes to state 2 and so leaves b:
  // "b-b". The other two frames run c once each. The new states leave no "+", as the tree was
  // already entered before the trace was cleared.
  EXPECT_EQ(ran, "-ab-bcc");
}

TEST_F(TreeTest, ConditionsLookAtTheOwner) {
  NetObject& object = *player->netObject;
  object.SetProperty(prop::Level, 30);
  object.SetProperty("Other", 30);
  object.SetProperty("Speed", 2.5);
  object.SetProperty("Here", 1002);
  // Both tasks are accepted, but only task 5 has a 1 in its last cell, and that makes it ready to
  // submit. Task 7 has no row at all.
  object.AddRecordRow("TaskAccepted", 0, {5, 0, 0, 0, 0, 0, 0, 1});
  object.AddRecordRow("TaskAccepted", 1, {6, 0, 0, 0, 0, 0, 0, 0});
  object.AddRecordRow("NewFunctionRecord", 0, {3, 1});
  // A compare text may be a number or the name of another property, and compare_type may be a name
  // or a number. Speed needs its value_type: cut to a whole number, 2.5 would equal 2 and NotEqual
  // would not hold.
  struct Case {
    const char* condition;
    bool holds;
  } cases[] = {{R"(SmartConditionProp prop="Level" compare="30")", true},
      {R"(SmartConditionProp prop="Level" compare="Other")", true},
      {R"(SmartConditionProp prop="Level" compare="30" compare_type="Greater")", false},
      {R"(SmartConditionProp prop="Level" compare="30" compare_type="1")", true},
      {R"(SmartConditionProp prop="Level" compare="31" compare_type="Less")", true},
      {R"(SmartConditionProp prop="Speed" compare="2.5" value_type="Float")", true},
      {R"(SmartConditionProp prop="Speed" compare="2" value_type="Double" compare_type="NotEqual")", true},
      {R"(SmartConditionAcceptTask task_id="6")", true}, {R"(SmartConditionAcceptTask task_id="7")", false},
      {R"(SmartConditionTaskCanSubmit task_id="5")", true}, {R"(SmartConditionTaskCanSubmit task_id="6")", false},
      {R"(SmartConditionNewFunctionEnd new_func_id="3")", true}, {R"(SmartConditionHasTarget)", true},
      {R"(SmartConditionRoundEnemy)", true}, {R"(SmartConditionIsMove)", false},
      {R"(SmartConditionIsMove inverse="True")", true}, {R"(SmartConditionJoyStick)", false},
      {R"(SmartConditionJoyStick inverse="1")", true}, {R"(SmartConditionSameScene prop="Here")", true},
      {R"(SmartConditionBagFull view_id="77")", false}};
  InputManager::CreateInstance();
  for (auto& [condition, holds] : cases) EXPECT_EQ(Holds(condition), holds) << condition;
  // A misspelt compare_type throws instead of falling back to some default comparison.
  EXPECT_THROW(Holds(R"(SmartConditionProp prop="Level" compare_type="Grater")"), std::runtime_error);
  args.Owner = nullptr;
  // Without an owner the answer is false before inverse is applied; otherwise a missing owner
  // would count as one that stands still.
  EXPECT_FALSE(Holds("SmartConditionIsMove inverse=\"1\""));
}

// A condition that waits for an event stays true until the tree ends it, even if it was entered several times.
TEST_F(TreeTest, ConditionsWaitForEvents) {
  Ref<SmartBase> tree = Tree(R"(<SmartConditionBeginSkill skill_id="12"/>)");
  auto begin = [](int skill) { GameEventManager::RaiseEvent(GameEventTypes::ReleaseSkill, PooledList{skill}); };
  // Entering three times must not stack up listeners, because the single OnLevel below has to end
  // them all.
  for (int start = 0; start < 3; ++start) tree->OnEntry(args);
  begin(11);
  EXPECT_FALSE(tree->OnExecute(args));
  begin(12);
  // Another skill after the awaited one must not take back what the condition has already heard.
  begin(11);
  EXPECT_TRUE(tree->OnExecute(args));
  tree->OnLevel(args);
  begin(12);
  EXPECT_FALSE(tree->OnExecute(args)) << "it no longer listens";
}

// A guide begins again after each change of the scene.
TEST_F(TreeTest, TheFirstStateHearsEveryTime) {
  Ref<SmartBase> tree = Tree(R"(<SmartNodeOpFsm><SmartNodeSequence>
      <SmartConditionBeginSkill skill_id="12"/><Leaf name="x"/></SmartNodeSequence></SmartNodeOpFsm>)");
  for (int start = 0; start < 3; ++start) {
    // The tree is entered again without OnLevel in between. Entering must therefore forget the
    // skill heard in the previous round, or x would run before the event.
    tree->OnEntry(args);
    ran.clear();
    Frame();
    tree->OnExecute(args);
    EXPECT_EQ(ran, "") << start;
    GameEventManager::RaiseEvent(GameEventTypes::ReleaseSkill, PooledList{12});
    tree->OnExecute(args);
    EXPECT_EQ(ran, "x") << start;
  }
}

TEST_F(TreeTest, OneUsesWhatIsReady) {
  // With a category of its own, no skill is held up by the cooldown of another one.
  for (int skill : combo) Skill(skill).CoolDownCategory = skill;
  player->netObject->SetProperty(prop::MP, 10);
  // The normal attack and the single skill are the same one, combo[0]. So a message with combo[0]
  // means the fallback, and one with combo[1] means that the skill in the bar was chosen.
  const int single = combo[0], aimed = combo[1], normal = combo[0];
  constexpr int atOne = 4, ball = 0, box = 3, fan = 2;
  // An ID of 0 is an empty place and is passed over. The player has 10 MP, so a cost of 11 rules
  // the skill out and the normal attack takes its place. In the long bar, the skill at the indexes
  // 4, 5 and 9 isn't taken either. With only_id, the skill is used although the bar doesn't hold
  // it.
  struct Case {
    const char* what;
    std::vector<Variant> bar;
    int shape, cost;
    std::string only, said;
  } cases[] = {{"the first of the bar", {0, aimed, single, 0}, atOne, 0, "", Format("USE_SKILL {0} 0.00 me", {aimed})},
      {"at a point", {aimed, 0}, ball, 0, "", Format("USE_SKILL {0} 0.00 me wolf", {aimed})},
      {"in a direction", {aimed, 0}, box, 0, "", Format("USE_SKILL {0} 0.00 me", {aimed})},
      {"a fan is for the player alone", {aimed, 0}, fan, 0, "", Format("USE_SKILL {0} 0.00 me", {normal})},
      {"too dear", {aimed, 0}, atOne, 11, "", Format("USE_SKILL {0} 0.00 me", {normal})},
      {"neither the last nor those beside the bar", {0, 0, 0, 0, aimed, aimed, 0, 0, 0, aimed}, atOne, 0, "",
          Format("USE_SKILL {0} 0.00 me", {normal})},
      {"this one", {0}, atOne, 0, std::to_string(aimed), Format("USE_SKILL {0} 0.00 me", {aimed})}};
  for (auto& [what, bar, shape, cost, only, said] : cases) {
    // The bar is row 0 of the record, so the row of the previous case has to go first.
    player->netObject->ClearRecord("ShortcutRec");
    player->netObject->AddRecordRow("ShortcutRec", 0, bar);
    Skill(aimed).Shape = shape;
    Skill(aimed).ExpendMP = cost;
    EXPECT_EQ(Holds(Format("SmartActionUseSkill only_id=\"{0}\"", {only})), !said.empty()) << what;
    EXPECT_EQ(SaidWithin(0.3f), said) << what;
    Run(1);
  }
}

// The game's own auto-fight, until the wolf is dead.
TEST_F(TreeTest, OneFightsByOneself) {
  constexpr int autoBattle = 100001;
  InputManager::CreateInstance();
  ASSERT_TRUE(player->RunningSmart(autoBattle));
  EXPECT_NE(SaidWithin(1).find("USE_SKILL"), std::string::npos);
  InputManager::UpdateAxis(InputManager::horizontalAxisName, 1);
  BehaviorBufferManager::ClearCurrentBehavior();
  Run(0.1f);
  // Throws away what was sent before the stick took effect, so that the next check sees only what
  // follows.
  Said();
  EXPECT_EQ(SaidWithin(2), "") << "the thumb goes first";
  InputManager::UpdateAxis(InputManager::horizontalAxisName, 0);
  EXPECT_NE(SaidWithin(3.5f), "") << "he stays there for a moment";
  wolf->netObject->SetProperty(prop::Dead, 1);
  Mean(nullptr);
  Run(1);
  Said();
  EXPECT_EQ(SaidWithin(2).find("USE_SKILL"), std::string::npos);
  // With no enemy left the tree stops attacking but isn't ended, so it is still there.
  EXPECT_TRUE(player->HasSmart());
}

// An attack has carried the player away, and the server moves the cart.
TEST_F(TreeTest, HeGoesWithTheCartThatHeEscorts) {
  constexpr int escort = 100002;
  // The wolf plays the cart: an escort is just an entity whose ID stands in this property.
  player->netObject->SetProperty(prop::EscortID, wolf->ID());
  InputManager::CreateInstance();
  ASSERT_TRUE(player->RunningSmart(escort));
  // This is about 16.5 from the spawn point, as 16² + 4² = 272, and so well beyond the distance of
  // 8 that is checked after the walk.
  wolf->SetPosition(Scene::Find("Spawns/start")->Position() + Vec3(-16, 0, 4));
  wolf->SetOrient(Vec3(-1, 0, 0), true);  // the cart moves on
  Run(8);
  EXPECT_LT(glm::distance(player->Position(), wolf->Position()), 8);
  const Vec3 beside = player->Position();
  Run(2);
  EXPECT_LT(glm::distance(player->Position(), beside), 0.5f) << "he stays there";
}
