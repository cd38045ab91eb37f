#include <gtest/gtest.h>

#include "platform/scene/manager.h"
#include "platform/scene/rect.h"
#include "tests/scene/probe.h"

struct DerivedProbe : Probe {
  FIELD(std::string, label);
};
REGISTER(Probe);
REGISTER_AS(DerivedProbe, "Probe2");

using LifeCycle = SceneTest;

TEST_F(LifeCycle, RunsInTheOrderOfCreation) {
  Ref<Node> parent = Scene::Add("p");
  parent->SetActive(false);
  auto a = Scene::Add("a", parent)->Add<Probe>();
  EXPECT_EQ(Trace(), "");  // waits until its node is active
  parent->SetActive(true);
  EXPECT_EQ(Trace(), "acreate aenable ");
  auto b = Scene::Add("b")->Add<Probe>();
  auto c = Scene::Add("c", parent)->Add<Probe>();
  Trace();
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "afirst a bfirst b cfirst c alate blate clate ");
}

TEST_F(LifeCycle, SurvivesWhateverHandlersDo) {
  auto a = Scene::Add("a")->Add<Probe>(), b = Scene::Add("b")->Add<Probe>(), c = Scene::Add("c")->Add<Probe>();
  Scene::Frame(0.1);
  Trace();
  a->onUpdate = {a.get(), [&] {  // destroys b, hides c, creates d, and throws; d destroys itself at once
    a->onUpdate = {};
    Scene::DestroyNow(b->node);
    EXPECT_FALSE(b);  // destroyed at once
    c->node->SetActive(false);
    auto d = Scene::Add("d")->Add<Probe>();
    d->onUpdate = {d.get(), [node = d->node] { Scene::DestroyNow(node); }};
    throw std::runtime_error("expected by the test");
  }};
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "a bdisable bdestroy cdisable dcreate denable dfirst d ddisable ddestroy alate ");

  auto e = Scene::Add("e");
  e->SetActive(false);
  auto hiding = e->Add<Probe>();
  hiding->onEnable = {hiding.get(), [&] { e->SetActive(false); }};
  e->SetActive(true);  // hides itself while it is being shown
  EXPECT_EQ(Trace(), "ecreate eenable edisable ");
}

TEST_F(LifeCycle, WhoeverFailsEveryFrameIsNamedOnce) {
  auto a = Scene::Add("lamp")->Add<Probe>();
  a->onUpdate = {a.get(), [] { throw std::runtime_error("expected by the test"); }};
  ResetLogCounts();
  for (int i = 0; i < 30; ++i) Scene::Frame(0.1);
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_EQ(CountedLogs().lastError, "Probe on lamp: expected by the test");
  Trace();
}

TEST_F(LifeCycle, DestroyedNodesVanishAtOnceAndReadAsNoneAfterTheFrame) {
  Ref<Node> parent = Scene::Add("p");
  auto a = Scene::Add("a", parent)->Add<Probe>();
  auto b = Scene::Add("b", parent)->Add<Probe>();
  Scene::Frame(0.1);
  Trace();
  Scene::Destroy(a->node);
  EXPECT_EQ(parent->ChildCount(), 1);
  EXPECT_FALSE(parent->Find("a"));
  EXPECT_EQ(b->node->SiblingIndex(), 0);
  EXPECT_TRUE(a);  // it still exists, because its own handler may be running
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "a b alate blate adisable adestroy ");
  EXPECT_FALSE(a);

  // The parent is destroyed first.
  Scene::Destroy(b->node);
  Scene::DestroyNow(parent);
  Scene::Frame(0.1);
  EXPECT_FALSE(b);
}

TEST_F(LifeCycle, SwitchedOffComponentsRest) {
  auto a = Scene::Add("a")->Add<Probe>();
  a->SetEnabled(false);
  Trace();
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "");
  a->SetEnabled(true);
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "aenable afirst a alate ");
}

// ---- routines

struct Guard {
  ~Guard() { trace += "gone "; }
};
struct Runner : Component {
  Routine Count() {
    for (int i = 0;; ++i) {
      trace += std::to_string(i);
      co_await Seconds(1);
      co_await Twice();
    }
  }
  Routine Twice() {
    trace += 'x';
    co_await NextFrame();
    trace += 'y';
  }
  Routine Guarding() {
    Guard guard;
    co_await Seconds(100);
  }
  Routine Quick() {
    trace += 'q';
    co_return;
  }
  Routine Ordered() {
    co_await Quick();
    trace += "now ";
    co_await EndOfFrame();
    trace += "end ";
    co_await NextFrame();
    trace += "next ";
  }
  void OnLateUpdate() override {
    if (tells) trace += "late ";
  }
  bool tells = false;
};

using Routines = SceneTest;

TEST_F(Routines, PauseAndEndWithTheirOwner) {
  auto runner = Scene::Add("r")->Add<Runner>(), other = Scene::Add("o")->Add<Runner>();
  auto after = [](double seconds) {
    Scene::Frame(seconds);
    return Trace();
  };
  runner->StartRoutine(runner->Count());
  EXPECT_EQ(Trace(), "0");
  EXPECT_EQ(after(0.5), "");
  EXPECT_EQ(after(0.5), "x");
  EXPECT_EQ(after(0), "y1");
  runner->node->SetActive(false);
  runner->node->SetActive(true);
  EXPECT_EQ(after(2), "");

  runner->node->SetActive(false);
  runner->StartRoutine(runner->Count());  // doesn't even run the first step
  EXPECT_EQ(Trace(), "");
  runner->node->SetActive(true);

  other->StartRoutine(runner->Count());  // ends with `runner`, because the routine is its method
  EXPECT_EQ(Trace(), "0");
  Scene::DestroyNow(runner->node);
  EXPECT_EQ(after(1), "");
}

TEST_F(Routines, StopByNameAndLeaveNothingBehind) {
  auto runner = Scene::Add("r")->Add<Runner>();
  runner->StartRoutine(runner->Guarding(), "guard");
  runner->StopRoutine("other");
  EXPECT_EQ(Trace(), "");
  runner->StopRoutine("guard");
  EXPECT_EQ(Trace(), "gone ");  // before StopRoutine returns
}

TEST_F(Routines, InnerOnesWithoutPauseTakeNoFrame) {
  auto runner = Scene::Add("r")->Add<Runner>();
  runner->tells = true;
  runner->StartRoutine(runner->Ordered());
  EXPECT_EQ(Trace(), "qnow ");
  Scene::Frame(0.1);
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "late end next late ");
}

// ---- managers

struct Bank : ManagerTemplate<Bank> {
  int coins = 0;
};
REGISTER(Bank);

TEST_F(LifeCycle, ManagersLiveOnceARun) {
  Bank::Instance()->coins = 5;
  auto second = Scene::Add("second")->Add<Bank>();
  EXPECT_FALSE(second);
  EXPECT_EQ(Bank::Instance()->node->name, "_Bank");
  Scene::Add("of the level");
  Scene::DestroyLevel();
  EXPECT_EQ(Scene::TopNodes().size(), 1u);
  EXPECT_EQ(Bank::Instance()->coins, 5);
  Scene::Destroy(Bank::Instance()->node);
  Scene::Frame(0.1);
  EXPECT_FALSE(Bank::Instance());  // not created again before the game has stopped
  Scene::Stop();
  EXPECT_EQ(Bank::Instance()->coins, 0);
}

// ---- nodes and their positions

using Places = SceneTest;

static void ExpectNear(Vec3 a, Vec3 b) {
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(a[i], b[i], 1e-4) << "(" << a.x << " " << a.y << " " << a.z << ")";
}

TEST_F(Places, StayWhenTheParentChanges) {
  Ref<Node> table = Scene::Add("table"), shelf = Scene::Add("shelf"), cup = Scene::Add("cup", table);
  table->SetPosition({10, 0, 0});
  table->SetEuler({0, 90, 0});
  table->SetLocalScale(Vec3(2));
  shelf->SetPosition({0, 5, 0});
  cup->SetLocalPosition({0, 0, 1});
  ExpectNear(cup->Position(), {12, 0, 0});
  cup->SetParent(shelf, Node::Keep::World);
  ExpectNear(cup->Position(), {12, 0, 0});
  ExpectNear(cup->Forward(), {1, 0, 0});
  ExpectNear(cup->WorldScale(), Vec3(2));
  cup->SetParent(table);
  ExpectNear(cup->LocalPosition(), {12, -5, 0});
  table->SetParent(cup);  // ignored, because a node can't be below itself
  EXPECT_EQ(cup->Parent(), table);
}

TEST_F(Places, AreFoundByPathAndByExactName) {
  Ref<Node> list = Scene::Add("list");
  Ref<Node> odd = Scene::Add("a/b", list), first = Scene::Add("row", list), second = Scene::Add("row", list);
  Ref<Node> inner = Scene::Add("text", second);
  first->SetActive(false);
  EXPECT_EQ(list->FindChild("a/b"), odd);
  odd->SetParent(Scene::Add("", Scene::Add("", list)));  // paths skip nodes without a name
  EXPECT_EQ(list->FindChild("a/b"), odd);
  EXPECT_EQ(odd->Above(), list);
  EXPECT_FALSE(list->FindChild("text"));
  EXPECT_FALSE(list->Find("a/b"));
  EXPECT_EQ(list->Find("row/text"), inner);  // the first row has no text
  EXPECT_EQ(Scene::Find("/list/row"), first);
  second->SetAsFirst();
  EXPECT_EQ(list->Child(0), second);
}

TEST_F(Places, OfRectanglesFollowTheirAnchors) {
  Ref<Node> screen = Scene::AddRect("screen", nullptr);
  Rect* whole = screen->GetRect();
  whole->SetSizeDelta({1920, 1080});
  Ref<Node> corner = Scene::AddRect("corner", screen), filled = Scene::AddRect("filled", screen);
  corner->GetRect()->SetAnchors({1, 1}, {1, 1});
  corner->GetRect()->SetPivot({1, 1});
  corner->GetRect()->SetAnchoredPosition({-48, -28});
  corner->GetRect()->SetSizeDelta({280, 204});
  filled->GetRect()->SetAnchors({0, 0}, {1, 1});
  filled->GetRect()->SetOffsets({10, 20}, {-30, -40});
  ExpectNear(corner->Position(), {912, 512, 0});
  EXPECT_EQ(filled->GetRect()->Size(), Vec2(1880, 1020));
  whole->SetSizeDelta({1280, 720});
  ExpectNear(corner->Position(), {592, 332, 0});
  EXPECT_EQ(filled->GetRect()->Size(), Vec2(1240, 660));
  filled->GetRect()->SetSize({100, 50});
  EXPECT_EQ(filled->GetRect()->Size(), Vec2(100, 50));
  corner->SetLocalPosition({0, 0, 0});
  EXPECT_EQ(corner->GetRect()->AnchoredPosition(), Vec2(-640, -360));
}
