/*
 * Checks which nodes get pointer and key events, and in which order. An Ear on a node writes the
 * kinds it asks for into the trace, the tests move fingers over pictures, and the trace then shows
 * the whole sequence. Touch() and Tap() take canvas units, but Input::Finger() and Pointers::At()
 * take pixels, of which each is 1.5 units.
 */
#include "platform/widgets/canvas_group.h"
#include "tests/widgets/screen.h"

using Phase = Input::Phase;
using enum PointerKind;

// Writes the events that it receives into the trace, such as "List:BeginDrag".
struct Ear : Component, PointerReceiver {
  PointerKinds kinds{Enter, Exit, Down, Up, Click};
  Callback<void(PointerKind, PointerEvent&)> then;
  PointerKinds Receives() const override { return kinds; }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    if (!trace.empty()) trace += ' ';
    trace += node->name + ':' + std::string(NameOf(kind));
    // Comes last, since it may destroy this component's node; nothing here may use the members
    // afterwards. Unset, it does nothing.
    then(kind, event);
  }
};

struct PointerTest : ScreenTest {
  Ref<Ear> Listen(const Ref<Node>& node, PointerKinds kinds) {
    Ref<Ear> ear = node->Add<Ear>();
    ear->kinds = kinds;
    return ear;
  }
  // A list that contains a button.
  Ref<Image> list, button;
  // The button covers 150 to 350 by 150 to 250. The list asks only for the drag kinds and the
  // button only for others, so the trace shows which events pass the button and go up to the list.
  void AddList() {
    list = AddImage("List", root, {100, 100, 600, 600});
    button = AddImage("Button", list->node, {50, 50, 200, 100});
    Listen(list->node, {PotentialDrag, BeginDrag, Drag, EndDrag});
    Listen(button->node, {Enter, Exit, Down, Up, Click});
  }
};

TEST_F(PointerTest, ATapClicksAndAFastOneToo) {
  AddList();
  Tap({200, 200});
  EXPECT_EQ(Trace(), "Button:Enter Button:Down List:PotentialDrag Button:Up Button:Click Button:Exit");
  // Pixel 140 is 210 in canvas units, so on the button. Press and lift fall into one frame, and
  // still no event may get lost.
  Input::Finger(1, Phase::Down, 140, 140);
  Input::Finger(1, Phase::Up, 140, 140);
  Frame();
  EXPECT_EQ(Trace(), "Button:Enter Button:Down List:PotentialDrag Button:Up Button:Click Button:Exit");
}

TEST_F(PointerTest, ADragOnAButtonGoesToTheListAndNoClickFollows) {
  AddList();
  Touch(Phase::Down, {200, 200});
  Trace();
  Touch(Phase::Move, {203, 200});
  EXPECT_EQ(Trace(), "") << "a finger trembles";
  // The finger is still above the button, but the drag takes the press from it: it gets Up without
  // a Click, and Exit only when the finger lifts.
  Touch(Phase::Move, {200, 230});
  EXPECT_EQ(Trace(), "List:BeginDrag Button:Up List:Drag");
  Touch(Phase::Up, {200, 230});
  EXPECT_EQ(Trace(), "List:EndDrag Button:Exit");
}

TEST_F(PointerTest, LeavingAButtonTakesTheClickEvenAfterComingBack) {
  Listen(AddImage("Button", root, {100, 100, 200, 100})->node, {Down, Up, Click, Exit});
  Touch(Phase::Down, {150, 150});
  Touch(Phase::Move, {500, 150});
  Touch(Phase::Move, {150, 150});
  Touch(Phase::Up, {150, 150});
  EXPECT_EQ(Trace(), "Button:Down Button:Exit Button:Up Button:Exit");
}

// Otherwise a button that is held to talk would send half a sentence.
TEST_F(PointerTest, ATouchThatIsTakenAwayHasLeftTheButtonBeforeItIsReleased) {
  Listen(AddImage("Button", root, {100, 100, 200, 100})->node, {Down, Up, Click, Exit});
  for (int finger : {Input::mouse, 1}) {
    Touch(Phase::Down, {150, 150}, finger);
    Touch(Phase::Cancel, {150, 150}, finger);
    // Exit comes before Up here, the other way round than after a normal lift, so a receiver of Up
    // can tell that the pointer isn't on it any more.
    EXPECT_EQ(Trace(), "Button:Down Button:Exit Button:Up");
  }
}

TEST_F(PointerTest, UpGoesToThePressedNodeUnderAPanelThatHasCoveredIt) {
  Listen(AddImage("Button", root, {100, 100, 200, 100})->node, {Down, Up, Click});
  Touch(Phase::Down, {150, 150});
  // The panel covers the button between press and lift. Up belongs to the pressed node, and as the
  // finger is over another one by then, neither gets a Click.
  Listen(AddImage("Panel", root, {0, 0, 1920, 1080})->node, {Up, Click});
  Touch(Phase::Up, {150, 150});
  EXPECT_EQ(Trace(), "Button:Down Button:Up");
}

TEST_F(PointerTest, EnterReachesOtherNodesDuringADragAndTheDropFindsItsTarget) {
  auto icon = AddImage("Icon", root, {100, 100, 100, 100});
  Listen(icon->node, {BeginDrag, Drag, EndDrag});
  Listen(icon->node, {Drag});  // all receivers of a node get the event
  Listen(AddImage("Slot", root, {400, 100, 100, 100})->node, {Enter, Drop});
  Touch(Phase::Down, {150, 150});
  Touch(Phase::Move, {450, 150});
  EXPECT_EQ(Trace(), "Slot:Enter Icon:BeginDrag Icon:Drag Icon:Drag");
  // The target gets its Drop before the dragged node hears of the end.
  Touch(Phase::Up, {450, 150});
  EXPECT_EQ(Trace(), "Slot:Drop Icon:EndDrag");
}

TEST_F(PointerTest, FingersAreIndependentAndTellTheirMoves) {
  std::string moves;
  for (float x : {100.0f, 900.0f}) {
    auto ear = Listen(AddImage("Stick", root, {x, 100, 300, 300})->node, {Down, Drag, Up});
    ear->then = {ear.get(), [&](PointerKind kind, PointerEvent& event) {
      if (kind == Drag) moves += std::to_string(event.finger) + ':' + std::to_string(int(event.delta.x)) + ' ';
    }};
  }
  Input::Finger(1, Phase::Down, 100, 100);
  Input::Finger(2, Phase::Down, 700, 100);
  Input::Finger(1, Phase::Move, 120, 100);
  Input::Finger(2, Phase::Move, 660, 100);
  Input::Finger(1, Phase::Move, 125, 100);
  Frame();
  // Several moves in one frame are told one by one, while the touch adds them up: 20 + 5 = 25.
  EXPECT_EQ(moves, "1:20 2:-40 1:5 ");
  EXPECT_EQ(Input::Touches().size(), 2u);
  EXPECT_EQ(Input::FindTouch(1)->delta.x, 25);
}

TEST_F(PointerTest, TheTopmostThatMeetsPointersWins) {
  auto low = AddImage("Low", root, {0, 0, 400, 400});
  auto high = AddImage("High", root, {0, 0, 400, 400});
  auto at = [&] {
    Ref<Node> node = Pointers::At({50, 50});
    return node ? node->name : "none";
  };
  EXPECT_EQ(at(), "High");
  high->hit = false;
  EXPECT_EQ(at(), "Low");
  high->hit = true;
  high->node->SetAsFirst();
  EXPECT_EQ(at(), "Low");

  auto panel = low->node->Add<Canvas>();  // this canvas has its own order
  panel->ownOrder = true;
  panel->sortingOrder = -1;
  EXPECT_EQ(at(), "High");
  panel->sortingOrder = 1;
  EXPECT_EQ(at(), "Low");
  // The group takes Low out although its canvas is above and its own hit is still true.
  low->node->Add<CanvasGroup>()->hit = false;
  EXPECT_EQ(at(), "High");
  high->node->SetActive(false);
  EXPECT_EQ(at(), "none");
}

TEST_F(PointerTest, MasksAndHolesLetPointersThrough) {
  auto back = AddImage("Back", root, {0, 0, 1000, 1000});
  auto view = AddBox("View", root, {100, 100, 200, 200});
  view->Add<RectMask>();
  auto row = AddImage("Row", view, {0, -300, 200, 600});
  // 100, 100 in pixels is 150, 150 in units, within the view and the row. 100, 50 is 150, 75:
  // still on the row, but below the view, which begins at 100.
  EXPECT_EQ(Pointers::At({100, 100}).get(), row->node);
  EXPECT_EQ(Pointers::At({100, 50}).get(), back->node) << "below the mask";

  auto texture = Texture::Make(2, 1, {1, 1, 1, 1});
  texture->pixels[7] = 0;  // the right half is transparent
  row->sprite = Sprite::Make(texture);
  row->hitAlpha = 0.5f;
  EXPECT_EQ(Pointers::At({100, 100}).get(), row->node);
  // 180 is 270 in units, right of the row's middle at 200, where the alpha of 0 is less than
  // hitAlpha.
  EXPECT_EQ(Pointers::At({180, 100}).get(), back->node);
}

TEST_F(PointerTest, AClickFromCodeReachesComponentsThatAreSwitchedOff) {
  auto ear = Listen(AddImage("Close", root, {0, 0, 100, 100})->node, {Click});
  ear->SetEnabled(false);
  Tap({50, 50});
  EXPECT_EQ(Trace(), "");
  Pointers::Click(ear->node);
  EXPECT_EQ(Trace(), "Close:Click");
}

TEST_F(PointerTest, KeysGoToTheSelectedNodeUntilAPressElsewhere) {
  auto field = Listen(AddImage("Field", root, {0, 0, 100, 100})->node, {Select, Deselect, Move, Submit});
  Pointers::Select(field->node);
  Input::Key("Return", true);
  Input::Key("Left", true);
  Frame();
  // Move comes before Submit although Return was pressed first.
  EXPECT_EQ(Trace(), "Field:Select Field:Move Field:Submit");
  Tap({500, 500});
  EXPECT_EQ(Trace(), "Field:Deselect");
}

TEST_F(PointerTest, AReceiverMayEndEverything) {
  auto ear = Listen(AddImage("Button", root, {0, 0, 100, 100})->node, {Down, Up, Click});
  // This second receiver must not get the Click, as the first one has destroyed the node by then.
  Listen(ear->node, {Click});
  ear->then = {ear.get(), [&](PointerKind kind, PointerEvent&) {
    if (kind == Click) Scene::DestroyNow(ear->node);
  }};
  Tap({50, 50});
  EXPECT_EQ(Trace(), "Button:Down Button:Up Button:Click");
  Tap({50, 50});
  EXPECT_EQ(Trace(), "");
}
