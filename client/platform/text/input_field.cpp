/*
 * Lets a player edit a text by pointer, keys and input method, and draws it with its selection and
 * caret. Selecting the node leads to Enter, which loads `text` into `edit_`. Type then takes the
 * typed keys, TypeKey changes `edit_`, and Edited copies the result back to `text`, which the
 * listeners get. What is drawn can differ from `text`: it may be the placeholder, dots, or the
 * text with a composed part at the caret. Layout and scroll position are in pixels, the mesh is in
 * canvas units.
 */
#include "platform/text/input_field.h"

#include "base/clock.h"
#include "base/text.h"
#include "platform/device/device.h"
#include "platform/widgets/canvas.h"

REGISTER(InputField);

static constexpr double blinkTime = 0.5;  // seconds

// ---- the text and its listeners

std::string InputField::Accept(std::string wanted) {
  // The rules are copied before the text, so that SetText already works with the current ones. The
  // caller gets back what `edit_` made of `wanted`.
  edit_.content = content;
  edit_.limit = limit;
  edit_.multiline = multiline;
  edit_.SetText(wanted);
  return edit_.Text();
}

void InputField::Edited() {
  // Restarts the blinking, so that the caret is visible right after an edit or a move.
  caretSince_ = FrameClock::RealNow();
  MarkChanged();
  text = edit_.Text();
}

void InputField::TextChanged() { Tell(onValueChanged, changed); }

void InputField::Tell(const std::vector<SheetListener>& listeners, CallbackList<const std::string&>& callbacks) {
  // Runs over a copy, so a listener may change the list. Each call reads `text` anew, so later
  // listeners see what earlier ones made of it.
  for (const SheetListener& listener : std::vector(listeners))
    Guarded([&] { listener.Call<const std::string&>(text.Get()); });
  callbacks.CallEach(text.Get());
}

// ---- drawing

std::string InputField::Masked() const {
  std::string dots;
  // One dot for each character, so that the caret and selection numbers of `edit_` also fit the
  // dots.
  for (int i = CharCount(text.Get()); i > 0; --i) dots += "•";
  return dots;
}

std::string_view InputField::Shown() {
  if (IsEmpty()) return placeholder.Get();
  // `shown_` holds the string behind the returned view, so the next call replaces it.
  shown_ = Caption();
  // With "abcd", the caret at 2 and "x" being composed, this gives "abxcd", and ShownCaret returns
  // 3. `edit_` doesn't contain the "x" yet.
  if (const int caret = edit_.Caret(); !composing_.empty())
    shown_ = SubText(shown_, 0, caret) + composing_ + SubText(shown_, caret, 1 << 30);
  return shown_;
}

Box2 InputField::InnerArea() const {
  Box2 area = node->GetRect() ? node->GetRect()->Area() : Box2();
  const Vec4& edge = padding;
  return {area.x + edge.x, area.y + edge.y, std::max(0.0f, area.width - edge.x - edge.z),
      std::max(0.0f, area.height - edge.y - edge.w)};
}

TextSettings InputField::Settings() const {
  TextSettings settings = Text::Settings();
  settings.area = InnerArea();
  settings.rich = false;
  settings.wraps = multiline;
  settings.smallest = 0;
  if (IsEmpty()) settings.color = placeholderColor;
  return settings;
}

// Returns the new scroll position. If the text is larger than the field, it keeps the caret visible.
static float Scrolled(float scroll, float caret, float low, float high, float contentLow, float contentHigh) {
  // A text that fits isn't scrolled. Past this line the content is larger than the field, which
  // also puts the limits of the clamp below in the right order.
  if (contentHigh - contentLow <= high - low) return 0;
  // Moves just far enough to bring the caret to the nearer edge. With a field from 0 to 100,
  // content from 0 to 150, scroll 0 and the caret at 130, the result is -30, so the caret appears
  // at 100.
  scroll += std::max(0.0f, low - caret - scroll) - std::max(0.0f, caret + scroll - high);
  return std::round(std::clamp(scroll, high - contentHigh, low - contentLow));
}

void InputField::ScrollToCaret(const TextLayout& layout, float unit) {
  Box2 area = InnerArea();
  float left = area.Right() * unit, right = area.x * unit;
  for (const TextLine& line : layout.Lines()) {
    left = std::min(left, layout.At(line.first).x);
    right = std::max(right, layout.At(line.first).x + line.fullWidth + 2);
  }
  int last = int(layout.Lines().size()) - 1;
  float bottom = layout.LineTop(last) - layout.LineHeight(last);
  // Without focus, the field scrolls back to the start of its text. The 2 pixels kept free at the
  // right are the width of the caret.
  TextLayout::Pen caret = layout.At(focused_ ? ShownCaret() : 0);
  scroll_.x = Scrolled(scroll_.x, caret.x, area.x * unit, area.Right() * unit - 2, left, right);
  scroll_.y = !multiline ? 0
                         : Scrolled(scroll_.y, layout.LineTop(caret.line) - layout.LineHeight(caret.line) / 2,
                               area.y * unit, area.Top() * unit, bottom, layout.LineTop(0));
}

// Cuts a rectangle to the part inside `area`. `corners` go clockwise from the upper left one.
static void CutTo(const Box2& area, GraphicMesh::Corner* corners) {
  GraphicMesh::Corner upperLeft = corners[0], lowerRight = corners[2];
  Vec2 size = lowerRight.at - upperLeft.at;
  // Invisible letters are four equal corners, which leave no size to divide by below.
  if (size.x == 0 || size.y == 0) return;
  for (int i = 0; i < 4; ++i) {
    Vec2& at = corners[i].at;
    // A rectangle wholly outside collapses onto the edge and disappears. The texture position
    // moves along: if x runs from 10 to 30 and is cut at 20, the share is 10 / 20, so u ends
    // halfway.
    at = glm::clamp(at, Vec2(area.x, area.y), Vec2(area.Right(), area.Top()));
    corners[i].uv = upperLeft.uv + (lowerRight.uv - upperLeft.uv) * (at - upperLeft.at) / size;
  }
}

void InputField::Build(GraphicMesh& mesh) {
  const TextLayout& layout = Arranged();
  float unit = mesh.pixelsPerUnit;
  ScrollToCaret(layout, unit);
  // Corners from here on belong to this field; only these are scrolled and cut at the end.
  size_t first = mesh.corners.size();
  auto add = [&](Box2 pixels, const Color& tint) {
    mesh.Use(nullptr);
    Vec2 low = Vec2(pixels.x, pixels.y) / unit, high = Vec2(pixels.Right(), pixels.Top()) / unit;
    uint32_t packed = PackColor(tint);
    mesh.AddQuad({{{{low.x, high.y}, {0, 0}, packed}, {high, {0, 0}, packed}, {{high.x, low.y}, {0, 0}, packed},
        {low, {0, 0}, packed}}});
  };
  // Added before the letters, so that they appear over the selection. While text is being
  // composed, the numbers of `edit_` don't match the layout, which contains the composed letters
  // too.
  if (focused_ && composing_.empty())
    for (const Box2& box : layout.Boxes(edit_.SelectionStart(), edit_.SelectionEnd())) add(box, selectionColor);
  Text::Build(mesh);
  if (!composing_.empty())
    for (const Box2& box : layout.Boxes(edit_.Caret(), ShownCaret())) add({box.x, box.y + 2, box.width, 2}, caretColor);
  if (caretShown_) {
    const TextLayout::Pen pen = layout.At(ShownCaret());
    float height = std::round(layout.Lines()[size_t(pen.line)].size * 1.15f);
    float middle = layout.LineTop(pen.line) - layout.LineHeight(pen.line) / 2;
    add({pen.x, std::round(middle - height / 2), 2, height}, caretColor);
  }
  // Relies on four corners for each rectangle, clockwise from the upper left, as CutTo needs them.
  for (size_t i = first; i < mesh.corners.size(); i += 4) {
    for (size_t k = i; k < i + 4; ++k) mesh.corners[k].at += scroll_ / unit;
    CutTo(InnerArea(), &mesh.corners[i]);
  }
}

// ---- pointers and keys

PointerKinds InputField::Receives() const {
  using enum PointerKind;
  return {Down, Click, BeginDrag, Drag, EndDrag, Select, Deselect, UpdateSelected, Move, Submit, Cancel};
}

void InputField::OnPointer(PointerKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerKind::Down:
      // `comes` is read before Select, because that can lead to Enter, which sets `focused_`. So
      // only the tap that enters the field selects everything; a later one sets the caret, or
      // extends the selection with Shift.
      if (const bool comes = !focused_; Pointers::Select(node), comes && selectsAll) edit_.SelectAll();
      else edit_.MoveTo(PlaceAt(event), Input::IsHeld("Left Shift"));
      return Edited();
    case PointerKind::Drag: edit_.MoveTo(PlaceAt(event), true); return Edited();
    case PointerKind::Select: return Enter();
    case PointerKind::Deselect: return Leave();
    case PointerKind::UpdateSelected: return Type();
    default: return;  // arrow keys and similar keys are handled as typed keys
  }
}

int InputField::PlaceAt(const PointerEvent& event) {
  std::optional<Vec2> point =
      event.pressCamera ? ScreenToLocal(*node, event.position, *event.pressCamera) : std::nullopt;
  // An empty field shows the placeholder, whose letters are no places in the text, so the answer
  // is 0. Otherwise the scroll is taken off: at 2 pixels per unit and a scroll of -30, x = 50
  // becomes 130 in the layout.
  return point && !IsEmpty() ? Arranged().LetterNear(*point * PixelsPerUnit() - scroll_) : 0;
}

void InputField::Focus() {
  // Selecting comes first, because Enter loads `edit_` anew; the caret moves to the end after
  // that.
  Pointers::Select(node);
  edit_.MoveTo(edit_.Length());
  Edited();
}

void InputField::Enter() {
  if (focused_) return;
  focused_ = true;
  Input::SetTextArea(ScreenArea(*node->GetRect()));  // at once, so that the next key is already entered
  // Loads the text and the present rules into `edit_`; Edited then writes back what was accepted.
  Accept(text);
  Edited();
}

void InputField::Leave() {
  // Clearing the flag first makes a second call return here, so listeners hear of the end once,
  // even if OnDisable calls Leave after Deselect did.
  if (!std::exchange(focused_, false)) return;
  caretShown_ = false;
  if (!std::exchange(composing_, {}).empty()) {  // the input method would drop it
    edit_.Insert(Input::ComposingText());
    Input::Composing("");
    // Has to come before Tell, so that the listeners get the text with the composed part.
    text = edit_.Text();
  }
  Input::SetTextArea(std::nullopt);
  MarkChanged();
  Tell(onEndEdit, endEdit);
}

void InputField::OnDisable() {
  Text::OnDisable();
  if (focused_ && Pointers::Selected() == Ref<Node>(node)) Pointers::Select(nullptr);
  Leave();
}

void InputField::TypeAll(std::span<const Input::Typing> typed) {
  for (size_t i = 0; i < typed.size(); ++i) {
    const Input::Typing& typing = typed[i];
    if (typing.text.empty()) {
      if (!typing.composes) TypeKey(typing);
    } else {
      edit_.Insert(typing.text);
      Edited();
    }
    // For "a", Tab, "b", this field gets "a" and the next one "b". If no input field is selected
    // now, the rest is dropped.
    if (focused_) continue;
    Ref<Node> next = Pointers::Selected();
    if (Ref<InputField> field = next ? next->Get<InputField>() : nullptr) field->TypeAll(typed.subspan(i + 1));
    return;
  }
}

void InputField::Type() {
  if (!focused_) return;
  const std::string before = std::exchange(composing_, {});  // a key that leaves the field comes after this text
  // The copy keeps the keys valid while listeners run. `composing_` is empty meanwhile, so Leave
  // doesn't insert the composed text a second time.
  TypeAll(std::vector(Input::Typed()));
  if (!focused_) return;
  composing_ = Input::ComposingText();
  if (composing_ != before) Edited();
  Input::SetTextArea(ScreenArea(*node->GetRect()));
  // Visible in the first half of each second: 0.3 s after the last edit it shows, at 0.7 s it
  // doesn't, and at 1.2 s it shows again.
  bool caret = std::fmod(FrameClock::RealNow() - caretSince_, 2 * blinkTime) < blinkTime;
  if (std::exchange(caretShown_, caret) != caret) MarkChanged();
}

void InputField::TypeKey(const Input::Typing& typing) {
  const std::string& key = typing.key;
  const bool select = typing.shift, control = typing.control;
  auto step = control ? TextEdit::Step::Word : TextEdit::Step::Character;
  bool secret = content == InputContent::Password;

  if (key == "Tab") return PassOn(select ? -1 : 1);
  if (key == "Left") edit_.MoveBy(-1, step, select);
  else if (key == "Right") edit_.MoveBy(1, step, select);
  else if (key == "Home") edit_.MoveTo(0, select);
  else if (key == "End") edit_.MoveTo(edit_.Length(), select);
  else if (key == "Up" && multiline) MoveLine(-1, select);
  else if (key == "Down" && multiline) MoveLine(1, select);
  else if (key == "Backspace") edit_.Erase(-1, step);
  else if (key == "Delete") edit_.Erase(1, step);
  else if (control && key == "A") edit_.SelectAll();
  else if (control && key == "V") edit_.Insert(Device::Clipboard());
  else if (control && (key == "C" || key == "X")) {
    // Returns before the clipboard and the erasing, so with a password or without a selection both
    // keys do nothing.
    if (secret || !edit_.HasSelection()) return;
    Device::SetClipboard(edit_.Selected());
    if (key == "X") edit_.Erase(-1, step);
  } else if (multiline && key == "Return") edit_.Insert("\n");
  else if (key == "Return" || key == "Keypad Enter") {
    // Giving up the selection runs Leave, so `endEdit` comes before `submit`. In a multiline field
    // Return was already taken as a line end, so only "Keypad Enter" gets here.
    Pointers::Select(nullptr);
    return Tell(onSubmit, submit);
  } else if (key == "Escape") return Pointers::Select(nullptr);  // keeps the text, because it may be a long one
  else return;
  Edited();
}

void InputField::PassOn(int direction) {
  Ref<Node> screen = node;
  while (screen->Parent() && !screen->Get<Canvas>()) screen = screen->Parent();
  // The order of this list is the order in which Tab visits the fields. It covers the nearest
  // canvas at or above this node, or the whole tree if there is none.
  std::vector<Ref<InputField>> fields = screen->GetAllBelow<InputField>();
  std::erase_if(fields, [](auto& field) { return !field->node->IsActive(); });
  const auto own = std::ranges::find(fields, Ref<InputField>(this));
  if (own == fields.end() || fields.size() < 2) return;
  const int count = int(fields.size());
  // Adding `count` keeps the remainder from falling below 0: of three fields, the first one with
  // direction -1 leads to (0 - 1 + 3) % 3 = 2, the last one.
  fields[size_t((own - fields.begin() + direction + count) % count)]->Focus();
}

void InputField::MoveLine(int direction, bool select) {
  const TextLayout& layout = Arranged();
  const TextLayout::Pen& pen = layout.At(edit_.Caret());
  int line = pen.line + direction;
  // Up in the first line goes to the start of the text, and Down in the last line to its end.
  if (line < 0 || line >= int(layout.Lines().size())) return edit_.MoveTo(direction < 0 ? 0 : edit_.Length(), select);
  // One pixel below its top is inside the line, because y grows upward. The caret goes to the
  // letter nearest to its old x.
  edit_.MoveTo(layout.LetterNear({pen.x, layout.LineTop(line) - 1}), select);
}
