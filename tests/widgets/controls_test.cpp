/*
 * Operates sliders, toggles, scroll areas, dropdowns, tweens and widgets made from a sheet with
 * taps, touches and frames, and checks what they tell. Handlers and callbacks append words to the
 * shared trace; Trace() returns what has gathered and empties it, so a later check also proves
 * that nothing was told in between. Areas and touches are in canvas units with y growing upwards.
 */
#include "platform/scene/template.h"
#include "platform/text/dropdown.h"
#include "platform/text/text.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/event_trigger.h"
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/scroll_rect.h"
#include "platform/widgets/toggle.h"
#include "platform/widgets/tween.h"
#include "tests/widgets/screen.h"

using Phase = Input::Phase;

// Handlers that a sheet uses by name.
struct Panel : Component {
  HANDLER(OnClick);
  HANDLER(OnSlide);
  HANDLER(OnTurn);
  HANDLER(OnPage);
  void OnClick(int eventType, Ref<Node> button) { trace += button->name + std::to_string(eventType) + ' '; }
  void OnSlide(float value) { trace += std::to_string(int(value)) + ' '; }
  void OnTurn(bool on) { trace += on ? "on " : "off "; }
  void OnPage(int page) { trace += "page" + std::to_string(page) + ' '; }
};
REGISTER(Panel);

struct ControlsTest : ScreenTest {
  // The track leaves out 50 units at both ends. With a width of 1100 it runs from 50 to 1050, so
  // ten units are one step of the range up to 100.
  Ref<Slider> AddSlider(Box2 area) {
    auto slider = AddImage("Slider", root, area)->node->Add<Slider>();
    slider->handle =
        AddImage("Handle", AddBox("Track", slider->node, {50, 0, area.width - 100, area.height}), {0, 0, 20, 20})->node;
    slider->maxValue = 100;
    return slider;
  }
};

TEST_F(ControlsTest, ASheetNamesTheHandlersOfItsWidgets) {
  NodeData panel{.Name = "Panel", .Components = {{.Class = "Rect"}, {.Class = "Panel"}}};
  // Semicolons separate handlers, which run in this order. A number in brackets becomes the
  // argument, so OnPage(3) gets 3 and nothing from the event.
  panel.Children = {{.Name = "Take",
                        .Components = {{.Class = "Rect"}, {.Class = "Image"},
                            {.Class = "Button", .Fields = {"onClick", "OnClick;OnPage(3)"}}}},
      {.Name = "Area",
          .Components = {{.Class = "Rect"},
              {.Class = "EventTrigger", .Fields = {"actions", "Down OnClick; Up OnPage(5)"}}}},
      {.Name = "Tick",
          .Components = {{.Class = "Rect"}, {.Class = "Toggle", .Fields = {"onValueChanged", "OnClick;OnTurn"}}}}};
  Ref<Template> pattern = New<Template>(panel);
  Ref<Node> made = pattern->Copy(root);
  Frame();
  Tap({960, 540});  // both are there, but only the picture receives taps
  EXPECT_EQ(Trace(), "Take4 page3 ");
  // Area follows Take among the children and so lies above it. Once it can be touched, the tap no
  // longer reaches Take.
  made->Find("Area")->Add<TouchArea>();
  Tap({960, 540});
  EXPECT_EQ(Trace(), "Area2 page5 ");
  made->Find("Tick")->Get<Toggle>()->isOn = true;
  EXPECT_EQ(Trace(), "Tick4 on ");
}

TEST_F(ControlsTest, ASliderTellsOfEveryChangeAndOfNoneThatIsNot) {
  auto slider = AddSlider({0, 0, 1100, 20});
  slider->changed.Add({slider.get(), [](float value) { trace += std::to_string(int(value)) + ' '; }});
  slider->value = 0;
  slider->value = 30;
  slider->value = 500;  // the maximum is 100
  slider->value = 100;
  slider->value = std::nanf("");
  slider->wholeNumbers = true;
  slider->value = 7.4f;
  EXPECT_EQ(slider->value, 7);
  // Lowering the maximum pulls the value from 7 to 5, which counts as a change.
  slider->maxValue = 5;
  EXPECT_EQ(Trace(), "30 100 0 7 5 ");
  slider->SetSilently(2);
  EXPECT_EQ(Trace(), "");

  // Changes the value in its own callback.
  slider->changed.Add({slider.get(), [&](float value) {
    // This makes the callbacks run once more. 5 is traced, then 3 is set and traced; as 3 isn't
    // above 3, it ends there.
    if (value > 3) slider->value = 3;
  }});
  slider->value = 5;
  EXPECT_EQ(slider->value, 3);
  EXPECT_EQ(Trace(), "5 3 ");
}

TEST_F(ControlsTest, ASliderFollowsTheFingerThatHoldsItsHandle) {
  auto slider = AddSlider({0, 0, 1100, 20});
  Frame();
  Touch(Phase::Down, {300, 10});  // beside the handle, which moves there
  EXPECT_NEAR(slider->value, 25, 0.01f);
  Touch(Phase::Up, {300, 10});
  // The handle's middle is at 300 now. A press on the handle keeps its distance of 5 to the finger
  // instead of jumping to 25.5, so the move to 505 brings the middle to 500, which is 45.
  Touch(Phase::Down, {305, 10});  // beside the handle's middle
  EXPECT_NEAR(slider->value, 25, 0.01f);
  Touch(Phase::Move, {505, 10});
  EXPECT_NEAR(slider->value, 45, 0.01f);
  slider->interactable = false;
  Touch(Phase::Move, {805, 10});
  EXPECT_NEAR(slider->value, 45, 0.01f);
}

TEST_F(ControlsTest, OfAGroupOneToggleIsOn) {
  auto group = root->Add<ToggleGroup>();
  Ref<Toggle> toggles[3];
  for (int i = 0; i < 3; ++i) {
    toggles[i] = AddImage(std::to_string(i), root, {i * 100.0f, 0, 100, 100})->node->Add<Toggle>();
    toggles[i]->SetEnabled(false);
    toggles[i]->group = group;
    toggles[i]->SetEnabled(true);
    toggles[i]->changed.Add({toggles[i].get(), [i](bool on) { trace += std::to_string(i) + (on ? "on " : "off "); }});
  }
  toggles[0]->isOn = true;
  toggles[0]->isOn = true;
  Tap({150, 50});
  EXPECT_EQ(Trace(), "0on 0off 1on ");
  // While mayBeOff is false, a tap doesn't clear the active toggle. The next trace has no entry
  // from this one.
  Tap({150, 50});
  EXPECT_EQ(group->Active(), toggles[1]);
  group->mayBeOff = true;
  Tap({150, 50});
  toggles[2]->SetSilently(true);
  EXPECT_EQ(Trace(), "1off ");
  EXPECT_EQ(DescribeWidget(toggles[2]->node).value, "on");
}

TEST_F(ControlsTest, AScrollAreaMovesSpringsBackAndKeepsItsBarInStep) {
  auto view = AddImage("View", root, {0, 0, 300, 300});
  // The upper edge is at -700 + 1000 = 300, level with the view's. So y can go from -700, where
  // the top is seen, to 0, where the bottom is; the bar shows these as 1 and 0, and its size is
  // the visible share, 300 of 1000.
  auto content = AddBox("Content", view->node, {0, -700, 300, 1000});
  auto bar = AddImage("Bar", root, {300, 0, 10, 300})->node->Add<Scrollbar>();
  bar->direction = TrackDirection::BottomToTop;
  bar->handle = AddImage("Handle", bar->node, {0, 0, 10, 10})->node;
  auto scroll = view->node->Add<ScrollRect>();
  scroll->SetEnabled(false);
  scroll->content = Ref<Rect>(content->GetRect());
  scroll->horizontal = false;
  scroll->verticalScrollbar = bar;
  scroll->SetEnabled(true);
  Frame();
  EXPECT_NEAR(bar->value, 1, 1e-4f);
  EXPECT_NEAR(bar->size, 0.3f, 1e-4f);

  Touch(Phase::Down, {100, 100});
  Touch(Phase::Move, {100, 115});  // from here on it counts as a drag
  // Only the way from 115 to 215 counts, so y goes from -700 to -600. The 50 units to the side do
  // nothing, as horizontal is false.
  Touch(Phase::Move, {150, 215});
  EXPECT_NEAR(content->GetRect()->AnchoredPosition().y, -600, 0.1f);
  EXPECT_EQ(content->GetRect()->AnchoredPosition().x, 0);
  Touch(Phase::Up, {150, 215});
  float lifted = content->GetRect()->AnchoredPosition().y;
  Frame();
  EXPECT_GT(content->GetRect()->AnchoredPosition().y, lifted) << "it slides on";
  scroll->StopMovement();

  scroll->SetNormalizedPosition(0, 1);
  Frame();
  EXPECT_NEAR(bar->value, 0, 1e-4f);
  Touch(Phase::Down, {100, 100});
  Touch(Phase::Move, {100, 115});
  Touch(Phase::Move, {100, 415});  // beyond the end, the content moves less and less
  float pulled = content->GetRect()->AnchoredPosition().y;
  EXPECT_GT(pulled, 30);
  EXPECT_LT(pulled, 200);
  Touch(Phase::Up, {100, 415});
  for (int i = 0; i < 60; ++i) Frame();
  EXPECT_NEAR(content->GetRect()->AnchoredPosition().y, 0, 1);

  bar->value = 0.5f;
  Frame();
  EXPECT_NEAR(scroll->NormalizedPosition(1), 0.5f, 1e-3f);
  Touch(Phase::Hover, {100, 100}, Input::mouse);
  Input::Wheel(0, 1);
  Frame();
  EXPECT_NEAR(content->GetRect()->AnchoredPosition().y, -450, 1) << "up shows what is above";

  scroll->movementType = MovementType::Clamped;
  scroll->SetNormalizedPosition(1, 1);
  Frame();
  // With a height of 400, y may only lie between -100 and 0, so the place at -700 is far out. The
  // next frame alone has to correct it.
  content->GetRect()->SetSize({300, 400});
  Frame();
  EXPECT_NEAR(scroll->NormalizedPosition(1), 1, 1e-3f) << "what has become shorter is seen at once";
}

TEST_F(ControlsTest, ADropdownOpensAboveEverythingAndTellsOfTheChoice) {
  auto choice = AddImage("Choice", root, {100, 100, 300, 50})->node->Add<Dropdown>();
  choice->SetEnabled(false);
  choice->caption = AddBox("Caption", choice->node, {0, 0, 300, 50});
  auto caption = choice->caption->Add<Text>();
  caption->hit = false;
  choice->list = AddImage("List", choice->node, {0, 50, 300, 150})->node;
  choice->list->GetRect()->SetAnchors({0, 0}, {1, 0});  // as wide as the field
  choice->list->GetRect()->SetOffsets({0, 50}, {0, 200});
  choice->list->Add<VerticalLayout>();
  choice->row = AddImage("Row", choice->list, {0, 0, 300, 50})->node;
  choice->row->Add<Text>();
  choice->options = {"one", "two", "three"};
  choice->SetEnabled(true);
  choice->changed.Add({choice.get(), [](int value) { trace += std::to_string(value) + ' '; }});
  // Comes later in the tree and lies where the list opens. The empty obstacles below show that the
  // open list is above it.
  AddImage("Cover", root, {100, 150, 300, 500});
  EXPECT_EQ(caption->text.Get(), "one");

  Tap({110, 110});
  Frame(0.5);
  std::string rows;
  for (auto& note : DescribeWidgets(root->Find("Dropdown/List")))
    rows += note.path + '=' + note.text + note.obstacle + ' ';
  EXPECT_EQ(rows, "= 0=one 1=two 2=three ");
  // The rows fill 150 to 300 from the top, 50 each, so the second one spans 200 to 250.
  Tap({110, 225});  // the second row
  EXPECT_EQ(Trace(), "1 ");
  EXPECT_EQ(caption->text.Get(), "two");
  EXPECT_FALSE(choice->IsOpen());

  Tap({110, 110});
  Frame(0.5);
  Tap({1500, 900});  // beside the list
  EXPECT_FALSE(choice->IsOpen());
  // The value 1 has no option any more, so it falls back to 0. The trace also shows that the tap
  // beside the list chose nothing.
  choice->options = {"only"};
  EXPECT_EQ(Trace(), "0 ");
}

TEST_F(ControlsTest, ATweenGoesFromKeyToKeyAndStops) {
  auto tween = AddBox("Box", root, {0, 0, 10, 10})->Add<TweenPosition>();
  tween->to = Vec3(100, 0, 0);
  tween->curve = Curve::Linear();
  tween->delay = 0.5f;
  tween->finished.Add({tween.get(), [] { trace += "end "; }});
  auto x = [&] { return tween->node->GetRect()->AnchoredPosition().x; };
  // Two frames use up the delay of 0.5. Then each adds 25 of the 100 units, and beyond the end the
  // box stays where it is.
  for (float expected : {0.0f, 0.0f, 25.0f, 50.0f, 75.0f, 100.0f, 100.0f}) {
    Frame(0.25);
    EXPECT_NEAR(x(), expected, 1e-3f);
  }
  EXPECT_EQ(Trace(), "end ");
  tween->ResetToBeginning();
  EXPECT_EQ(x(), 0);
  tween->delay = 0;
  tween->PlayForward();
  Frame(0.25);
  EXPECT_NEAR(x(), 25, 1e-3f);
  tween->PlayBackward();
  // Half a second back from 25 would be -25, but the tween stops at the beginning and calls
  // finished for this end too.
  Frame(0.5);
  EXPECT_EQ(x(), 0);
  EXPECT_EQ(Trace(), "end ");
}

TEST_F(ControlsTest, ToolsSeeWhatATapWouldReach) {
  auto panel = AddBox("Panel", root, {0, 0, 900, 900});
  auto take = AddImage("Take", panel, {0, 0, 300, 150})->node->Add<Button>();
  auto grey = AddImage("Grey", panel, {0, 200, 100, 100})->node->Add<Button>();
  grey->interactable = false;
  auto under = AddImage("Under", panel, {0, 400, 100, 100});
  AddImage("Above", panel, {0, 400, 100, 100});
  AddImage("Far", panel, {5000, 0, 100, 100});
  // Would cover everything, but an inactive node neither counts as an obstacle nor appears in the
  // list.
  AddImage("Hidden", panel, {0, 0, 900, 900})->node->SetActive(false);
  std::string seen;
  for (auto& note : DescribeWidgets(panel)) seen += note.path + ' ' + note.kind + " [" + note.obstacle + "] ";
  EXPECT_EQ(seen,
      "Take Button [] Grey Button [switched off] Under Image [covered by Root/Panel/Above] "
      "Above Image [] Far Image [outside the picture] ");
  WidgetNote note = DescribeWidget(take->node);
  // The middle is in pixels, of which each is 1.5 units here: 150, 75 becomes 100, 50.
  EXPECT_NEAR(note.Middle().x, 100, 0.01f);
  EXPECT_NEAR(note.Middle().y, 50, 0.01f);
  EXPECT_EQ(DescribeWidget(panel->Find("Hidden")).obstacle, "hidden");
}
