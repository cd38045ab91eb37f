/*
 * Keeps one number chosen from a list of texts and builds the open list anew each time. Changes go
 * through SetSilently, which limits the number and writes the caption; Set also tells the
 * listeners if the number is a new one. Open copies the hidden list into a node that covers the
 * screen and makes the rows. PlaceAtField must then run before LetScroll, which measures the free
 * room from the pivot and position that it sets.
 */
#include "platform/text/dropdown.h"

#include <cmath>

#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/scroll_rect.h"

REGISTER(Dropdown);

static constexpr int kAboveAll = 30000;
static Weak<Dropdown> openOne;

static void Write(const Ref<Node>& node, const std::string& words) {
  if (Ref<Text> text = node ? node->GetBelow<Text>() : nullptr) text->text = words;
}

// Finds the copy of `below` inside `copy`, which is a copy of `top`. Uses child numbers, because names may occur twice.
static Ref<Node> SamePlace(const Node* below, const Node* top, const Ref<Node>& copy) {
  if (!below || below == top) return below ? copy : nullptr;
  // Climbs to `top` first and goes down in the copy on the way back: child 2 of child 0 becomes
  // the copy's Child(0), then its Child(2). Gives null if `below` isn't under `top`.
  Ref<Node> above = SamePlace(below->Parent().get(), top, copy);
  return above ? above->Child(below->SiblingIndex()) : nullptr;
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  if (list) list->SetActive(false);
  SetSilently(value);
}
void Dropdown::OnDisable() {
  Selectable::OnDisable();
  // The open list hangs below the screen's node and not below this one, so it has to be closed
  // here.
  Close();
}

std::string Dropdown::Value() const { return value >= 0 && value < int(options->size()) ? options.Get()[value] : ""; }

void Dropdown::SetSilently(int wanted) {
  value.SetSilently(glm::clamp(wanted, 0, std::max(0, int(options->size()) - 1)));
  Write(caption, Value());
}
void Dropdown::Set(int wanted) {
  int before = value;
  SetSilently(wanted);
  if (value == before) return;
  // A copy, so that both kinds of listeners get this number even if one of them changes the
  // choice.
  int now = value;
  changed.CallPresent(now);
  CallAll(onValueChanged, now);
}
void Dropdown::OptionsChanged() {
  // The open rows belong to the old options. If 3 options are left, a choice of 4 becomes 2, and
  // the listeners hear of it.
  Close();
  Set(value);
}

void Dropdown::OnPointer(PointerKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  if (kind == PointerKind::Click && interactable) {
    if (IsOpen()) {
      Close();
    } else {
      Open();
    }
  }
}

void Dropdown::Open() {
  Ref<Canvas> around = Canvas::Of(*node);
  if (IsOpen() || !list || !row || !row->IsBelow(list.get()) || !around) return;
  Ref<Node> screen = around->Outermost()->node;
  opened_ = Scene::AddRect("Dropdown", screen);
  opened_->layer = screen->layer;
  opened_->GetRect()->SetAnchors({0, 0}, {1, 1});
  opened_->GetRect()->SetSizeDelta({0, 0});
  Ref<Canvas> canvas = opened_->Add<Canvas>();
  canvas->ownOrder = true;
  canvas->sortingOrder = kAboveAll;
  opened_->Add<TouchArea>();
  opened_->Add<Button>()->clicked.Add({this, [this] { Close(); }});

  Ref<Node> shown = Scene::Copy(list, list->Parent());
  shown->SetActive(true);
  const Vec2 size = shown->GetRect()->Size();  // before the move, because it may depend on the field's size
  shown->SetParent(opened_, Node::Keep::World);
  shown->GetRect()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  shown->GetRect()->SetSize(size);
  Ref<Node> pattern = SamePlace(row.get(), list.get(), shown);
  // A mark outside the row has no counterpart in the row's copies, and SamePlace would give null
  // for it.
  Ref<Node> mark = chosenMark && chosenMark->IsBelow(row.get()) ? chosenMark : nullptr;
  for (int i = 0; i < int(options->size()); ++i) {
    Ref<Node> made = Scene::Copy(pattern, pattern->Parent());
    made->name = std::to_string(i);
    made->SetActive(true);
    Write(made, options.Get()[i]);
    if (mark) SamePlace(mark.get(), row.get(), made)->SetActive(i == value);
    made->GetOrAdd<Button>()->clicked.Add({this, [this, i] { Choose(i); }});
  }
  Scene::Destroy(pattern);
  PlaceAtField(*shown, *screen);
  LetScroll(shown);
  openOne = Ref<Dropdown>(this);
}

// Opens the list below or above the field, where there is more room. It is as wide as its longest row.
void Dropdown::PlaceAtField(Node& shown, const Node& screen) {
  // Clockwise, starting at the lower left.
  const auto field = node->GetRect()->WorldCorners(), whole = screen.GetRect()->WorldCorners();
  const float width = std::max(shown.GetRect()->Width(), WantedBy(shown, 0).preferred);
  // Compares the middles of field and screen, both doubled. A field in the upper half has more
  // room below.
  const bool opensDown = field[0].y + field[1].y > whole[0].y + whole[1].y;
  const bool opensRight = field[0].x + width * shown.WorldScale().x < whole[3].x;
  shown.GetRect()->SetPivot({opensRight ? 0.0f : 1.0f, opensDown ? 1.0f : 0.0f});
  shown.GetRect()->SetWidth(width);
  // The pivot is the corner that touches the field. A list that opens down and to the right has
  // its upper left corner on the field's lower left one.
  shown.SetPosition(field[opensRight ? (opensDown ? 0 : 1) : (opensDown ? 3 : 2)]);
}

// Makes the list scroll if it is too long for the screen, with the chosen row in view.
void Dropdown::LetScroll(const Ref<Node>& shown) {
  constexpr float edge = 24;
  const Box2 screen = opened_->GetRect()->Area();
  Rect& rect = *shown->GetRect();
  const float height = WantedBy(*shown, 1).preferred, from = shown->LocalPosition().y;
  const bool opensDown = rect.Pivot().y == 1;
  const float most = (opensDown ? from - screen.y : screen.Top() - from) - edge;
  if (height <= most) return;
  // Rows count as equally high. With 40 for a row and 250 free, 5.75 is rounded down to 5, and 5.5
  // rows give a window of 220.
  const float row = height / float(std::max<size_t>(1, options->size()));
  // Cuts the last row in half, so that players see that the list goes on.
  const float room = (std::floor(most / row - 0.5f) + 0.5f) * row;
  Ref<Node> view = Scene::AddRect("View", opened_);
  Rect& window = *view->GetRect();
  window.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  window.SetPivot(rect.Pivot());
  window.SetSize({rect.Width(), room});
  view->SetPosition(shown->Position());
  view->Add<RectMask>();
  view->Add<TouchArea>();
  shown->SetParent(view);
  rect.SetAnchors({0, 1}, {1, 1});
  rect.SetPivot({0, 1});
  rect.SetSizeDelta({0, height});
  // Puts the chosen row in the middle of the window. For number 9 of 20 rows, each 40 high, and a
  // window of 220, this is 380 - 110 = 270, within the limits 0 and 580.
  rect.SetAnchoredPosition({0, glm::clamp((float(int(value)) + 0.5f) * row - room / 2, 0.0f, height - room)});
  Ref<ScrollRect> scroll = view->Add<ScrollRect>();
  scroll->content = shown->GetRect();
  scroll->horizontal = false;
}

void Dropdown::Close() {
  if (opened_) Scene::Destroy(std::exchange(opened_, nullptr));
}

bool Dropdown::CloseOpenOne() {
  Ref<Dropdown> latest = openOne.Get();
  if (!latest || !latest->IsOpen()) return false;
  latest->Close();
  return true;
}

void Dropdown::Choose(int option) {
  // Comes first, so that listeners already find the list closed.
  Close();
  value = option;
}
