/*
 * Lets the motion widgets run through frames of chosen length and compares the places, values and
 * visibility they leave behind with expected numbers. Each test builds its nodes under root,
 * starts a widget and passes the time with Frame. Handlers append to the shared trace, which
 * Trace() returns and empties, so a comparison sees just what came after the one before it.
 */
#include "platform/widgets/canvas_group.h"
#include "tests/widgets/screen.h"
#include "ui/lists/center_on_child.h"
#include "ui/lists/plain_lists.h"
#include "ui/motion/digit_view.h"
#include "ui/motion/digit_wheel.h"
#include "ui/motion/on_show.h"
#include "ui/motion/slider_moves.h"

using MotionTest = ScreenTest;

TEST_F(MotionTest, TweensRunAlongPointsAndTellTheirEnd) {
  Ref<Node> node = AddBox("Box", root, {0, 0, 10, 10});
  node->Add<CanvasGroup>();
  Ref<SimpleTween> tween = node->Add<SimpleTween>();
  tween->SetTweenPosition({{0, 0}, {50, 50}, {100, 0}}, Curve::Linear());
  tween->SetTweenAlpha({0, 1}, Curve::Linear());
  tween->finished.Add({&*tween, [] { trace += "end "; }});
  tween->Play();
  auto at = [&] { return node->GetRect()->AnchoredPosition(); };
  Frame(0.5);
  EXPECT_NEAR(at().x, 50, 0.01);
  EXPECT_NEAR(at().y, 50, 0.01);  // through the middle point
  EXPECT_FLOAT_EQ(node->Get<CanvasGroup>()->opacity, 0.5f);
  Frame(0.5);
  Frame(0.5);
  EXPECT_EQ(Trace(), "");
  // The end is told in the fourth frame of half a second and not in the three before it, although
  // the node was at its middle point after the first.
  Frame(0.5);
  EXPECT_EQ(Trace(), "end ");
  EXPECT_NEAR(at().x, 100, 0.01);
  // Backwards the alpha falls from 1, so a quarter of a second leaves 1 - 0.25 = 0.75.
  tween->ReversePlay();
  Frame(0.25);
  EXPECT_FLOAT_EQ(node->Get<CanvasGroup>()->opacity, 0.75f);
  // The middle point is the same as the start.
  tween->SetTweenPosition({{0, 0}, {0, 0}, {100, 0}});
  // Two equal points make a stretch of length zero. An x of 25 after half a second shows that the
  // node is on its way to 100 and not held at the start.
  tween->Play();
  Frame(0.5);
  EXPECT_NEAR(at().x, 25, 0.01);
}

TEST_F(MotionTest, BarsRunThroughFullOnesToTheirValue) {
  // A bar's value falls once for each time it starts again from empty, and tops is the number of
  // falls expected. From 0.5 to 0.25 with two fills it runs up to the top, once through the whole
  // bar, then up to 0.25, which makes two falls.
  struct {
    float from, to;
    int fills;
    float seconds;
    int tops;
  } cases[] = {{0.8f, 0.3f, 1, 0.3f, 1}, {0.5f, 0.25f, 2, 0.5f, 2}, {0.2f, 0.6f, 0, 0.4f, 0}, {0.9f, 0, 1, 0.2f, 1}};
  for (auto& [from, to, fills, seconds, tops] : cases) {
    Ref<Slider> slider = AddBox("Bar", root, {0, 0, 10, 10})->Add<Slider>();
    // StartSlider isn't told where to begin, so the slider must hold its first value before the
    // move starts.
    slider->value = from;
    Ref<SliderMove> move = slider->node->Add<SliderMove>();
    move->StartSlider(to, fills, seconds);
    int wraps = 0;
    float before = from;
    // The last part of the loop renews before only after the body, so the body compares with the
    // previous frame. The extra 0.1 s leaves room for the end of the move.
    for (float time = 0; time < seconds + 0.1f; time += 0.01f, before = slider->value) {
      Frame(0.01);
      wraps += slider->value < before;
    }
    EXPECT_FLOAT_EQ(slider->value, to);
    EXPECT_EQ(wraps, tops);
  }
}

TEST_F(MotionTest, DigitsRollAndStop) {
  Ref<NewNumberTrunView> wheel = AddBox("Wheel", root, {0, 0, 40, 40})->Add<NewNumberTrunView>();
  for (int i = 0; i < 4; ++i)
    AddImage("Image", AddBox(std::to_string(i), wheel->node, {0, 0, 40, 40}), {0, 0, 40, 40})->node->Add<SImage>();
  wheel->ResetY = 40;
  auto top = [&] {
    Ref<Node> highest;
    for (auto& child : wheel->node->Children())
      if (!highest || child->GetRect()->AnchoredPosition().y > highest->GetRect()->AnchoredPosition().y)
        highest = child;
    return highest->Find("Image")->Get<SImage>()->spriteName();
  };
  wheel->PlayMoveNumber(7, 0);
  EXPECT_EQ(top(), "fight_7");
  // 10 isn't a single digit, so the call must not set the wheel rolling.
  wheel->PlayMoveNumber(10, 20);
  EXPECT_FALSE(wheel->IsPlayer());
  wheel->PlayMoveNumber(3, 20);
  int frames = 0;
  // This loop has no limit of its own: a wheel that never stops would hang the test instead of
  // failing it.
  for (; wheel->IsPlayer(); ++frames) Frame();
  EXPECT_EQ(frames, 9);
  EXPECT_EQ(top(), "fight_3");
}

TEST_F(MotionTest, NodesAppearWhenTheyAreDue) {
  Ref<Node> parent = AddBox("Parent", root, {0, 0, 10, 10});
  Refs<Node> nodes;
  for (const char* name : {"a", "b", "c"}) nodes.push_back(AddBox(name, parent, {0, 0, 1, 1}));
  auto shown = [&] {
    std::string names;
    for (auto& node : nodes)
      if (node->IsActiveSelf()) names += node->name;
    return names;
  };
  // The lists are filled before Attach because the manager hides its nodes as soon as it is
  // attached. Times and nodes belong together by index.
  Ref<DelayManager> delays = New<DelayManager>();
  delays->delayTimeS = {0, 0.5f, 1.2f};
  delays->delayGoS = nodes;
  parent->Attach(delays);
  EXPECT_EQ(shown(), "");
  Frame(0.1);
  EXPECT_EQ(shown(), "a");
  // 0.6 s have passed after these frames: b was due at 0.5 s, c isn't before 1.2 s.
  for (int i = 0; i < 5; ++i) Frame(0.1);
  EXPECT_EQ(shown(), "ab");
  Scene::DestroyNow(delays);

  Ref<Delay> delay = nodes[0]->Add<Delay>();
  EXPECT_EQ(shown(), "b");
  // These 2.5 s outlast the delay of a. They also go past the 1.2 s of c, which stays hidden
  // because its manager has been destroyed.
  for (int i = 0; i < 25; ++i) Frame(0.1);
  EXPECT_EQ(shown(), "ab");  // and stay visible
  Ref<SimpleChildActiveChange> one = parent->Add<SimpleChildActiveChange>();
  EXPECT_EQ(shown().size(), 1u);
}

TEST_F(MotionTest, ContentsAreStackedAndListsSnap) {
  Ref<Node> area = AddBox("Area", root, {0, 0, 100, 200});
  Ref<Node> content = AddBox("Content", area, {0, 0, 100, 200});
  for (int i = 0; i < 4; ++i) AddBox(std::to_string(i), content, {0, 0, 100, 40})->SetActive(i != 1);
  Ref<ScrollViewContent> stack = content->Add<ScrollViewContent>();
  stack->spacing = 10;
  // The hidden child 1 takes no room, so children 0, 2 and 3 lie at 0, -50 and -100. The height
  // counts a gap after the last child too: 3 * (40 + 10) = 150.
  stack->SortChild();
  EXPECT_EQ(content->Child(3)->GetRect()->AnchoredPosition(), Vec2(0, -100));
  EXPECT_EQ(content->GetRect()->Height(), 150);

  Ref<LoopVerticalScrollView> list = area->Add<LoopVerticalScrollView>();
  list->content = content->GetRect();
  Ref<UICenterOnChild> center = area->Add<UICenterOnChild>();
  center->offset = {0, 20, 0};  // a stack places its children by their upper left corners
  center->onChildCenterFinished = {&*center, [](Ref<Node> child) { trace += child->name; }};
  auto middle = [&](int child) {  // the distance from the child's middle to that of the list
    const auto corners = content->Child(child)->GetRect()->WorldCorners(), view = area->GetRect()->WorldCorners();
    return (corners[0].y + corners[1].y - view[0].y - view[1].y) / 2 * 100;
  };
  center->CenterOn(content->Child(2));
  EXPECT_NEAR(middle(2), 0, 0.1);
  // Neighbours are 50 apart. Moved up by 30, child 2 is 30 above the middle and child 3 only 20
  // below it, so child 3 is the one to snap to.
  content->SetLocalPosition(content->LocalPosition() + Vec3(0, 30, 0));
  center->Recenter();  // the next child is nearer now
  for (int i = 0; i < 40; ++i) Frame();
  EXPECT_NEAR(middle(3), 0, 0.1);
  EXPECT_EQ(Trace(), "23");
}

TEST_F(MotionTest, DigitsRollForATime) {
  Ref<NumberTurnView> wheel = AddBox("Wheel", root, {0, 0, 40, 40})->Add<NumberTurnView>();
  for (int i = 0; i < 10; ++i) AddBox(std::to_string(i), wheel->node, {0, 0, 40, 40});
  // The cast drops fractions, so a digit between two steps is given as the whole step nearer to 0.
  auto heights = [&] {  // the height of each digit from 0 on, in steps
    std::string text;
    for (auto& child : wheel->node->Children())
      text += std::to_string(int(child->GetRect()->AnchoredPosition().y / wheel->IntervalY)) + " ";
    return text;
  };
  auto ends = [&] { wheel->TurnComplete = {&*wheel, [] { trace += "end "; }}; };
  ends();
  wheel->StartNumberTurn(8, 0);
  // The wanted digit is at 0 and the others wrap round within -4 to 5: for 8, digit 9 is at -1,
  // digit 2 at -4 and digit 3 at 5.
  EXPECT_EQ(heights(), "-2 -3 -4 5 4 3 2 1 0 -1 ");
  EXPECT_EQ(Trace(), "end ");
  wheel->StartNumberTurn(3, 0);
  EXPECT_EQ(Trace(), "");  // reported only once
  ends();
  wheel->StartNumberTurn(1, 1);
  const std::string before = heights();
  for (int i = 0; i < 10; ++i) Frame(0.05);
  EXPECT_NE(heights(), before);
  EXPECT_EQ(Trace(), "");
  // Together with the ten frames above this makes 1.05 s, a little more than the turn of 1 needs.
  for (int i = 0; i < 11; ++i) Frame(0.05);
  EXPECT_EQ(heights(), "1 0 -1 -2 -3 -4 5 4 3 2 ");
  EXPECT_EQ(Trace(), "end ");
}
