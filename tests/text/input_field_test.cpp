/*
 * Drives a text field with simulated keys, fingers and input methods, and compares its text,
 * caret, selection and notifications with what a player expects. The listeners from SetUp() write
 * into the shared trace, which Trace() returns and empties, so some tests call it just to drop
 * earlier entries. Events take effect in Frame(); several tests send many of them before one
 * Frame() to imitate a slow computer.
 */
#include "platform/text/input_field.h"

#include "platform/device/device.h"
#include "tests/widgets/screen.h"

// Receives the value through a handler that is looked up by its name, "OnValue". The prefix
// "sheet:" tells its calls in the trace from those of the listeners added in code.
struct FieldOwner : Component {
  HANDLER(OnValue);
  void OnValue(const std::string& value) { trace += "sheet:" + value + " "; }
};
REGISTER(FieldOwner);

struct InputFieldTest : ScreenTest {
  Ref<InputField> field;

  void SetUp() override {
    ScreenTest::SetUp();
    // The box spans x from 100 to 448. With 24 units of padding the text begins at 124, and at
    // font size 30 a Chinese character is 30 units wide; the tap positions below rely on this.
    Ref<Node> node = AddBox("Name", root, {100, 100, 348, 78});
    node->Add<Image>();
    field = node->Add<InputField>();
    field->fontSize = 30;
    field->changed.Add({field.get(), [](const std::string& value) { trace += value + " "; }});
    field->endEdit.Add({field.get(), [](const std::string& value) { trace += "end:" + value + " "; }});
    field->submit.Add({field.get(), [](const std::string& value) { trace += "submit:" + value + " "; }});
    Frame();
  }
  static void Type(std::string_view text) {
    Input::Text(text);
    Frame();
  }
  // The key goes down and up within one frame, while the modifier is held until that frame is
  // over, so the field sees both together.
  static void Press(std::string_view key, std::string_view with = "") {
    if (!with.empty()) Input::Key(with, true);
    Input::Key(key, true);
    Input::Key(key, false);
    Frame();
    if (!with.empty()) {
      Input::Key(with, false);
      Frame();
    }
  }
};

TEST_F(InputFieldTest, IsWrittenIntoWithKeysAndFingers) {
  Type("lost");
  EXPECT_EQ(field->text, "");
  Tap({200, 140});
  ASSERT_TRUE(field->HasFocus());
  EXPECT_TRUE(Input::TextArea());
  Type("红布白线");
  Press("Backspace");
  EXPECT_EQ(Trace(), "红布白线 红布白 ");
  Tap({100 + 24 + 33, 140});  // after the first character
  EXPECT_EQ(field->Caret(), 1);
  Type("x");
  EXPECT_EQ(field->text, "红x布白");
  // The drag runs from the start of the text to a point behind its end, so it selects all four
  // characters.
  Touch(Input::Phase::Down, {125, 140});
  Touch(Input::Phase::Move, {300, 140});
  Touch(Input::Phase::Up, {300, 140});
  EXPECT_EQ(field->Selected(), "红x布白");
  Press("X", "Left Ctrl");
  EXPECT_EQ(Device::Clipboard(), "红x布白");
  EXPECT_EQ(field->text, "");
  Press("V", "Right Ctrl");
  // Pastes a second time, now with a text event in the same frame. The clipboard text must stand
  // there twice, without the "м".
  Input::Key("Right Ctrl", true);
  Input::Key("V", true);
  Type("м");  // a Russian layout also reports the letter
  Input::Key("V", false);
  Input::Key("Right Ctrl", false);
  EXPECT_EQ(field->text, "红x布白红x布白");
  Trace();
  Press("Return");
  EXPECT_EQ(Trace(), "end:红x布白红x布白 submit:红x布白红x布白 ");
  EXPECT_FALSE(field->HasFocus());
  EXPECT_FALSE(Input::TextArea());
  // The tap lands behind the third character, so the "!" goes into the middle of the text.
  Tap({200, 140});
  Type("!");
  Press("Escape");
  EXPECT_EQ(field->text, "红x布!白红x布白") << "the player would lose a letter";
  EXPECT_FALSE(field->HasFocus());
  Tap({200, 140});
  Trace();
  // Losing the focus this way reports the end of editing, but no submit as Return does.
  Tap({1000, 700});
  EXPECT_EQ(Trace(), "end:红x布!白红x布白 ");
}

// Ctrl is still down when the finished text arrives. A field that dropped all text during Ctrl
// would lose the word, so only text that belongs to a shortcut may be ignored.
TEST_F(InputFieldTest, GetsWhatAnInputMethodFinishesWhenThePlayerTurnsItOff) {
  field->Focus();
  Input::Composing("nihao");
  Frame();
  Input::Key("Left Ctrl", true);  // the input method takes the Space of Ctrl+Space
  Input::Composing("");
  Type("nihao");
  EXPECT_EQ(field->text, "nihao");
}

TEST_F(InputFieldTest, KeepsWhatWasTypedRightBeforeThePlayerTapsElsewhere) {
  for (const bool isSlow : {false, true}) {
    SCOPED_TRACE(isSlow ? "in one slow frame" : "in a frame of its own");
    field->text = "to ";
    field->Focus();
    Input::Composing("nihao");
    Frame();
    // In the slow case the input method has finished, but its text waits in the same frame as the
    // tap. Otherwise the word is still unsettled, and the field must take it over itself. Both
    // ways add it exactly once.
    if (isSlow) {
      Input::Composing("");
      Input::Text("nihao");
    }
    Tap({1000, 700});
    EXPECT_FALSE(field->HasFocus());
    EXPECT_EQ(field->text, "to nihao");
    EXPECT_EQ(Input::ComposingText(), "") << "it would come again in the next field";
  }
}

// Pasting normally replaces the selection, so an empty clipboard would otherwise delete the whole
// text.
TEST_F(InputFieldTest, KeepsTheSelectionWhenNothingIsPasted) {
  field->text = "a long letter";
  field->Focus();
  Press("A", "Left Ctrl");
  Device::SetClipboard("");  // as after copying a picture
  Press("V", "Left Ctrl");
  EXPECT_EQ(field->text, "a long letter");
  EXPECT_EQ(field->Selected(), "a long letter");
}

// With selectsAll, gaining the focus selects the text, so "Li" replaces it. A later tap only
// places the caret, here at the start, which gives "xLi".
TEST_F(InputFieldTest, AProposedTextIsReplacedByTyping) {
  field->selectsAll = true;
  field->text = "Wen the Quiet";
  Tap({200, 140});
  Type("Li");
  EXPECT_EQ(field->text, "Li");
  // The field already has the focus.
  Tap({125, 140});
  Type("x");
  EXPECT_EQ(field->text, "xLi");
}

TEST_F(InputFieldTest, TellsEveryChangeOnceAndMayBeSetMeanwhile) {
  field->text = "a";
  field->text = "a";
  EXPECT_EQ(Trace(), "a ");
  // This listener sets the text while the change to "abcdef" is still being told. The inner change
  // to "abc" reaches all listeners first; then the outer round goes on to the last one with the
  // current text, so "last:abc" appears twice.
  field->changed.Add({field.get(), [this](const std::string& value) {
    if (value.size() > 3) field->text = value.substr(0, 3);
  }});
  field->changed.Add({field.get(), [](const std::string& value) { trace += "last:" + value + " "; }});
  field->Focus();
  Type("bcdef");
  EXPECT_EQ(field->text, "abc");
  EXPECT_EQ(Trace(), "abcdef abc last:abc last:abc ");  // listeners never get an older text after a newer one
  Type("x");
  EXPECT_EQ(field->text, "abc");

  // The limit also cuts text that code sets, not just typed text.
  field->limit = 2;
  field->text = "xyz";
  EXPECT_EQ(field->text, "xy");

  Ref<FieldOwner> owner = root->Add<FieldOwner>();
  // Handlers connected by name are called before the listeners in changed.
  field->onValueChanged.push_back({.target = owner, .handler = "OnValue"});
  Trace();
  field->text = "z";
  EXPECT_EQ(Trace(), "sheet:z z last:z ");
}

// Copying and cutting leave the clipboard alone, and a refused cut must not delete the text
// either.
TEST_F(InputFieldTest, KeepsPasswordsToItself) {
  field->content = InputContent::Password;
  field->Focus();
  Type("s3cret");
  EXPECT_EQ(field->text, "s3cret");
  EXPECT_EQ(field->Caption(), "••••••");
  Device::SetClipboard("before");
  Press("A", "Left Ctrl");
  Press("C", "Left Ctrl");
  Press("X", "Left Ctrl");
  EXPECT_EQ(Device::Clipboard(), "before");
  EXPECT_EQ(field->text, "s3cret");
  // The width must be that of six dots, not of the hidden letters.
  float width = field->PreferredWidth();
  field->content = InputContent::Any;
  field->text = "••••••";
  EXPECT_FLOAT_EQ(field->PreferredWidth(), width);
}

TEST_F(InputFieldTest, KeepsTheCaretInSight) {
  // Builds the mesh and checks each corner against the padding, with one unit of tolerance.
  // Corners with the texture position (0, 0) are not counted as letters.
  auto seen = [&] {  // the visible text must stay within the padding
    Frame();
    Box2 area = field->node->GetRect()->Area();
    int letters = 0;
    GraphicMesh mesh;
    mesh.pixelsPerUnit = canvas->PixelsPerUnit();
    field->Build(mesh);
    for (auto& corner : mesh.corners) {
      EXPECT_GE(corner.at.x, area.x + 24 - 1);
      EXPECT_LE(corner.at.x, area.Right() - 24 + 1);
      letters += corner.uv != Vec2(0, 0);
    }
    return letters;
  };
  field->Focus();
  // Twenty characters need 600 units, but only 300 are visible, so the field has to scroll to the
  // caret at the end.
  Type("一二三四五六七八九十一二三四五六七八九十");
  EXPECT_GT(seen(), 0);
  Tap({100 + 348 - 30, 140});
  EXPECT_EQ(field->Caret(), 20);
  Press("Home");
  seen();
  Tap({130, 140});
  EXPECT_EQ(field->Caret(), 0);
}

TEST_F(InputFieldTest, ShowsWhatAnInputMethodHasNotSettled) {
  field->text = "红线";
  Tap({100 + 24 + 33, 140});
  Input::Composing("bu");
  Frame();
  EXPECT_EQ(field->text, "红线");
  // Two letters of the text and the two of "bu" are arranged, though text itself holds only the
  // first two.
  EXPECT_EQ(field->Arranged().LetterCount(), 4);
  // The input method gets these keys.
  Press("Backspace");
  Press("Return");
  EXPECT_EQ(field->text, "红线");
  Input::Composing("");
  Type("布");
  EXPECT_EQ(field->text, "红布线");
  // The Return belongs to the input method, although the composition is over by the time the frame
  // runs. Handling it by the final state would end the editing.
  Input::Composing("x");
  Input::Key("Return", true);
  Input::Key("Return", false);
  Input::Composing("");
  Input::Text("线");
  Frame();  // all within one slow frame
  EXPECT_EQ(field->text, "红布线线");
  EXPECT_TRUE(field->HasFocus());
}

TEST_F(InputFieldTest, LosesNoKeyInSlowFrames) {
  field->text = "old";
  Input::Finger(Input::mouse, Input::Phase::Down, 150, 90);
  Input::Finger(Input::mouse, Input::Phase::Up, 150, 90);
  // Sends Ctrl down, A down, A up, Ctrl up. Together with the click before and the text after, it
  // all waits for one frame and must be applied in that order.
  for (bool down : {true, false}) {
    if (down) Input::Key("Left Ctrl", true);
    Input::Key("A", down);
    if (!down) Input::Key("Left Ctrl", false);
  }
  Input::Text("new");
  Frame();
  EXPECT_EQ(field->text, "new");
  // Tab moves the focus between two texts of the same frame, so "er" belongs to the first field
  // and "second" to the next.
  Ref<InputField> next = AddBox("Next", root, {100, 300, 348, 78})->Add<InputField>();
  Input::Text("er");
  Input::Key("Tab", true);
  Input::Key("Tab", false);
  Input::Text("second");
  Frame();
  EXPECT_EQ(field->text, "newer");
  EXPECT_EQ(next->text, "second");
}
