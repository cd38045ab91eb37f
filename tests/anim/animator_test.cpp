/*
 * Checks animators by what they show: After steps by some seconds and returns one number, which
 * tells the clip and how far it has come, so a blend shows as a value in between. Stand shows 1,
 * Run 2 and Hit, in layer 1, 5; Walk rises from 0 to 1 in two seconds, Dead from 0 to 8.
 * BehaviourTest adds a behaviour to the state Walk and reads its visits from the trace. The last
 * test plays clips without a controller.
 */
#include "platform/anim/clip_player.h"
#include "tests/anim/figure.h"

TEST_F(AnimatorTest, FlagsLeadFromStateToStateAndTheTwoMix) {
  EXPECT_FALSE(animator->IsInitialised());
  animator->SetBool("run", true);  // counts, though the animator has not stepped yet
  EXPECT_FLOAT_EQ(After(0), 2);    // nothing was shown before, so nothing is blended
  EXPECT_TRUE(animator->IsInitialised());

  animator->SetBool("run", false);
  EXPECT_FLOAT_EQ(After(0.1), 1);
  // The way to Run fades for one second: 0.25 s gives 1.25, and 0.5 s more gives 1.75. The way
  // back above was over within 0.1 s. Run counts as the current state as soon as the fade begins.
  animator->SetBool("run", true);
  EXPECT_FLOAT_EQ(After(0.25), 1.25f);
  EXPECT_TRUE(animator->IsIn("Run"));
  EXPECT_FLOAT_EQ(After(0.5), 1.75f);
  EXPECT_FLOAT_EQ(After(0.5), 2);

  // Setting an unknown flag doesn't create it, and names differ by case.
  animator->SetBool("no such flag", true);
  EXPECT_FALSE(animator->GetBool("no such flag"));
  EXPECT_TRUE(animator->HasParameter("run"));
  EXPECT_FALSE(animator->HasParameter("Run"));
}

TEST_F(AnimatorTest, ATriggerLeadsOnceAndCanBeTakenBack) {
  // Taken back before a step could use it. The second trigger is used, which also clears it, so
  // GetBool is false at the end.
  animator->SetTrigger("down");
  animator->ResetTrigger("down");
  After(0.1);
  EXPECT_TRUE(animator->IsIn("Stand"));
  animator->SetTrigger("down");
  After(0.1);
  EXPECT_TRUE(animator->IsIn("Dead"));
  EXPECT_FALSE(animator->GetBool("down"));
}

TEST_F(AnimatorTest, PlayingGoesOnUnlessATimeIsGiven) {
  animator->Play("Dead");
  EXPECT_FLOAT_EQ(After(0.5), 2);
  // Without a time, a state that already plays goes on: a second half at 4 per second leads from 2
  // to 4. A time of 0 starts it again, and 1 means one whole pass.
  animator->Play("Dead", 0);
  EXPECT_FLOAT_EQ(After(0.5), 4);
  animator->Play("Dead", 0, 0);
  EXPECT_FLOAT_EQ(After(0.5), 2);
  animator->Play("Dead", 0, 1);  // stops at the end
  EXPECT_FLOAT_EQ(After(0), 8);
  EXPECT_FLOAT_EQ(After(10), 8);
  EXPECT_TRUE(animator->IsIn("Dead"));

  // Play refuses an unknown state, and also a known one where the given layer can't offer it.
  EXPECT_FALSE(animator->Play("Swim"));
  EXPECT_FALSE(animator->Play("Dead", 1));
  EXPECT_FALSE(animator->Play("Dead", 7));
}

TEST_F(AnimatorTest, AHigherLayerCoversWhileItsStateHasAClip) {
  After(0.1);
  EXPECT_TRUE(animator->CrossFade(StateName("Hit"), 0.5f));  // plays in the first layer that has this state
  EXPECT_TRUE(animator->IsIn("Hit", 1));
  EXPECT_FLOAT_EQ(After(0.25), 3);  // halfway from 1 to 5
  EXPECT_FLOAT_EQ(After(0.25), 5);
  After(0.5);
  EXPECT_FLOAT_EQ(After(0.1), 1);  // the layer went back to Idle at the end of the state
  EXPECT_EQ(animator->Current(1).state, "Idle");

  animator->Play("Hit", 2, 0);  // an additive layer: adds a movement from 3 to 4 in one second
  // Half a second adds 0.5 to the 1 of the first layer; a covering layer would show 3.5.
  EXPECT_FLOAT_EQ(After(0.5), 1.5f);
}

TEST_F(AnimatorTest, AFadeThatIsCutShortGoesOnFromWhatWasShown) {
  Ref<AnimatorController> free = Controller();
  // Without these ways, only the calls of CrossFade change the state here.
  free->layers[0].states[1].ways.clear();
  animator->SetController(free);
  After(0.1);
  animator->CrossFade("Run", 1);
  EXPECT_FLOAT_EQ(After(0.5), 1.5f);
  animator->CrossFade("Stand", 1);
  EXPECT_FLOAT_EQ(After(0), 1.5f);
  // Halfway from the 1.5 that was shown to Stand's 1. A fade that began at Run's full 2 would give
  // 1.5 here.
  EXPECT_FLOAT_EQ(After(0.5), 1.25f);
}

TEST_F(AnimatorTest, AStateThatNobodyHasSeenIsPassedOver) {
  After(0.1);
  animator->CrossFade(StateName("Hit"), 0.5f);
  EXPECT_FLOAT_EQ(After(0.5), 5);
  // The repeated Hit is replaced before any step shows it, so the fade to Idle has to begin at the
  // 5 of the Hit that was seen.
  animator->CrossFade(StateName("Hit"), 0.5f);
  animator->CrossFade(StateName("Idle"), 0.5f);  // within the same frame
  EXPECT_FLOAT_EQ(After(0.25), 3);  // halfway back from 5 to 1
}

TEST_F(AnimatorTest, SpeedsAndTimes) {
  animator->Play("Walk");
  // At pace 2, half a second covers one of the two seconds of the clip, which shows 0.5. With
  // speed 0 nothing is added.
  animator->SetFloat("pace", 2);
  EXPECT_FLOAT_EQ(After(0.5), 0.5f);
  animator->speed = 0;
  EXPECT_FLOAT_EQ(After(0.5), 0.5f);
  animator->speed = 1;
  After(1.25);  // the second pass
  // The time counts passes, not seconds: 0.5 from before and 1.25 s * 2 / 2 s make 1.75. The
  // length stays in seconds, whatever the pace.
  EXPECT_DOUBLE_EQ(animator->Current().time, 1.75);
  EXPECT_FLOAT_EQ(animator->Current().length, 2);
  EXPECT_EQ(animator->Current().clip->name, "walk");
}

TEST_F(AnimatorTest, ExchangedClipsKeepStatesTimesAndFlags) {
  Ref<OverrideController> overrides = New<OverrideController>(Controller());
  animator->SetOverrides(overrides);
  animator->SetBool("run", true);
  animator->Play("Skill_0.Action_1", 1);
  // The state in layer 1 plays the walk clip and covers Run: 0.5 of 2 seconds show 0.25.
  EXPECT_FLOAT_EQ(After(0.5), 0.25f);
  Ref<AnimationClip> base;
  for (auto& pair : overrides->Pairs())
    if (pair.base->name == "walk") base = pair.base;
  // The new clip leads from 4 to 8 in 2 s and takes over the time of the state. One second in, it
  // shows 6; a fresh start would show 5. Apply also has to cope with a pair that has no base clip.
  overrides->Apply({{base, Clip("girl@slash", 4, 8, 2)}, {nullptr, base}});
  EXPECT_FLOAT_EQ(After(0.5), 6);
  EXPECT_TRUE(animator->GetBool("run"));
  EXPECT_TRUE(animator->IsIn("Run"));
  EXPECT_EQ(animator->Clips()[2]->name, "girl@slash");
  overrides->Apply({{base, nullptr}});  // the base clip again
  // Still one second in, so the walk clip shows 0.5.
  EXPECT_FLOAT_EQ(After(0), 0.5f);
}

TEST_F(AnimatorTest, StandsStillWhileNoCameraSeesIt) {
  animator->culling = AnimatorCulling::WhileSeen;
  animator->Play("Dead");
  EXPECT_FLOAT_EQ(After(0.5), 2);  // the first step poses the figure for its first picture
  EXPECT_FLOAT_EQ(After(0.5), 2);
  animator->culling = AnimatorCulling::Always;
  // The time stood still as well: if it had gone on unseen, 1.5 s would show 6.
  EXPECT_FLOAT_EQ(After(0.5), 4);
}

TEST_F(AnimatorTest, TravelGoesToWhoeverAskedOrMovesTheFigure) {
  Ref<AnimatorController> walking = Controller();
  walking->clips[2]->travel = {{0, 0, 0}, {0, 0, 3}};  // 3 m in 2 s
  animator->SetController(walking);
  animator->Play("Walk");
  // Turns the clip's way along z into one along x.
  figure->SetEuler({0, 90, 0});
  After(1);
  EXPECT_EQ(figure->Position(), Vec3(0));
  animator->travels = true;
  After(3);  // passes the end of the loop
  // 3 s at 1.5 m/s make 4.5 m. The jump back at the end of the loop must not count as movement,
  // nor the first second, when `travels` was off.
  EXPECT_NEAR(figure->Position().x, 4.5, 1e-5);
  Vec3 step(0);
  // With a listener, the step goes there and the figure stays at 4.5.
  animator->onTravel = {animator.get(), [&](Vec3 by) { step = by; }};
  After(1);
  EXPECT_NEAR(step.x, 1.5, 1e-5);
  EXPECT_NEAR(figure->Position().x, 4.5, 1e-5);
  animator->Play("Hit", 1);  // this layer covers the walk, and stands still
  step = Vec3(0);
  After(0.5);
  EXPECT_EQ(step, Vec3(0));
}

struct Steps : Component {
  // Lets events of clips find the method by its name.
  HANDLER(Footstep);
  void Footstep(int sound) { trace += std::to_string(sound) + ' '; }
};
REGISTER(Steps);

TEST_F(AnimatorTest, EventsComeOnceAPass) {
  Ref<AnimatorController> walking = Controller();
  walking->clips[2]->events = {
      {.name = "Footstep", .time = 0, .value = 1}, {.name = "Footstep", .time = 1, .value = 2}};
  walking->clips[3]->events = {{.name = "Footstep", .time = 2, .value = 3}, {.name = "Unheard", .time = 0}};
  animator->SetController(walking);
  animator->Play("Walk");
  // The event at time 0 falls into this step, before Steps is added, so 1 is missing from the
  // first trace.
  After(0.5);  // no component has a handler for the event
  figure->Add<Steps>();
  After(0.4);
  After(0.2);
  After(0.8);
  // Only the step from 0.9 to 1.1 s passes an event. Reading the trace empties it, so each check
  // sees what is new.
  EXPECT_EQ(Trace(), "2 ");
  After(0.2);
  EXPECT_EQ(Trace(), "1 ");
  // 100 s are 50 passes of the loop, but within one step each event comes once.
  After(100);
  EXPECT_EQ(Trace(), "1 2 ");
  animator->Play("Dead");
  After(1);
  After(1);
  After(1);
  After(1);
  EXPECT_EQ(Trace(), "3 ");  // at the very end of a clip that doesn't loop
}

// ---- behaviours of states

struct Telling : StateBehaviour {
  void OnEnter(Animator& animator) override {
    trace += "enter ";
    entered(animator);
  }
  void OnUpdate(Animator&, Moment moment) override {
    // Passes times length gives seconds, written in tenths: 0.5 s is 5.
    trace += std::to_string(int(moment.time * moment.length * 10)) + ' ';
  }
  void OnExit(Animator&) override { trace += "exit "; }
  // Static, because the controller names the behaviour by its type, and the tests never hold the
  // object.
  static inline std::function<void(Animator&)> entered;
};
REGISTER(Telling);

struct BehaviourTest : AnimatorTest {
  void SetUp() override {
    AnimatorTest::SetUp();
    // Replaces what an earlier test has left, which may refer to variables that no longer exist.
    Telling::entered = [](Animator&) {};
    Ref<AnimatorController> telling = Controller();
    telling->layers[0].states[2].behaviours = {"Telling"};
    animator->SetController(telling);
  }
};

TEST_F(BehaviourTest, TellOfEachVisitOfTheirState) {
  After(0.5);
  animator->Play("Walk");
  After(0.5);
  After(2);
  EXPECT_EQ(Trace(), "enter 5 25 ");  // the time goes on when the clip loops
  // A given time makes this a new visit, with exit and enter, though the state is the same.
  animator->Play("Walk", 0, 0);
  After(0.1);
  EXPECT_EQ(Trace(), "exit enter 1 ");
  animator->Play("Stand");
  After(0.1);
  EXPECT_EQ(Trace(), "exit ");
}

TEST_F(BehaviourTest, MayEndTheFigureOrStartAnotherController) {
  Telling::entered = [&](Animator& at) {
    // The animator gets another controller while it is entering a state of the old one. The new
    // one lacks Telling, so this doesn't repeat itself. Dead then moves only with the second step,
    // to 2.
    at.SetController(Controller());
    at.Play("Dead");
  };
  animator->Play("Walk");
  After(0.5);
  EXPECT_FLOAT_EQ(After(0.5), 2);
  Trace();

  BehaviourTest::SetUp();
  // Destroys the figure inside its own OnEnter. The steps that follow must cope with that, and
  // neither an update nor an exit is traced.
  Telling::entered = [&](Animator& at) { Scene::DestroyNow(Ref<Node>(at.node)); };
  animator->Play("Walk");
  Animators::Step(0.5f);
  Animators::Step(0.5f);
  EXPECT_EQ(Trace(), "enter ");
  EXPECT_FALSE(figure);
}

TEST_F(AnimatorTest, SingleClipsPlayWithoutAController) {
  Ref<Node> shaken = Scene::Add("camera");
  Ref<ClipPlayer> player = shaken->Add<ClipPlayer>();
  Ref<AnimationClip> shake = Clip("shake", 0, 4);
  shake->tracks[0].bone = "";  // the node itself
  player->AddClip(shake);
  player->AddClip(Clip("other", 1, 1));
  EXPECT_FALSE(player->Play("quake"));
  EXPECT_TRUE(player->Play("shake"));
  Animators::Step(0.5f);
  EXPECT_EQ(shaken->LocalPosition(), Vec3(0, 2, 0));
  EXPECT_TRUE(player->IsPlaying());
  // Passes the end of the clip, which takes one second. The node keeps the last pose, and the
  // player stops by itself.
  Animators::Step(1);
  EXPECT_EQ(shaken->LocalPosition(), Vec3(0, 4, 0));
  EXPECT_FALSE(player->IsPlaying());
}
