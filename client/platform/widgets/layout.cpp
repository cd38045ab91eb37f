#include "platform/widgets/layout.h"

#include <cctype>

#include "platform/draw/device.h"
#include "platform/scene/scene.h"
#include "platform/widgets/graphic.h"
#include "platform/widgets/layout_groups.h"

REGISTER(LayoutElement);
REGISTER(SizeFitter);

// newParts: parts whose rectangles aren't marked as `isArranged` yet.
static std::vector<LayoutPart*> shownParts, newParts;
static int screens = 0;  // counts changes of the screen size, because letters have slightly different widths on each

LayoutPart::LayoutPart() { newParts.push_back(this); }
LayoutPart::~LayoutPart() { std::erase(newParts, this); }
void LayoutPart::OnEnable() { shownParts.push_back(this); }
void LayoutPart::OnDisable() { std::erase(shownParts, this); }

bool LayoutPart::IsDue() const {
  const Rect* rect = node->GetRect();
  return rect && (rect->layoutChanges + screens != seenChanges_ || rect->Size() != seenSize_);
}

static void TellNew() {
  std::erase_if(newParts, [](LayoutPart* part) {
    if (!part->node || !part->node->GetRect()) return false;
    return part->node->GetRect()->isArranged = true;
  });
}

// ---- wanted sizes

namespace {
struct Opinion {
  float value = -1;
  int priority = 0;
  void Hear(float said, int from) {
    if (said < 0 || (value >= 0 && from < priority)) return;
    value = from > priority || value < 0 ? said : std::max(value, said);
    priority = from;
  }
};
}  // namespace

static bool IsNumber(const std::string& caption) {
  int digits = 0, letters = 0;
  for (const unsigned char c : caption) {
    digits += std::isdigit(c) != 0;
    letters += c >= 0xC0 || std::isalpha(c);  // counts one for each letter of any script
  }
  return digits > letters;
}

// Texts belong to a room below this one, so their field is found by its name.
static bool Wraps(Graphic& words) {
  const ClassInfo* info = FindClass(typeid(words));
  const Field* wraps = info ? info->Declared().FindField("wraps") : nullptr;
  return wraps && static_cast<const Graphic::Measure<bool>*>(wraps->In<Object>(words))->Get();
}

LayoutSize WantedBy(const Node& node, int axis) {
  Opinion least, preferred, flexible;
  Ref<Graphic> words;
  TellNew();
  const bool hasParts = !node.GetRect() || node.GetRect()->isArranged;  // cheaper than asking each component
  for (auto& component : node.Components()) {
    if (!component->IsEnabled()) continue;
    if (Ref<LayoutPart> part = hasParts ? component.As<LayoutPart>() : nullptr) {
      const LayoutSize size = part->Wanted(axis);
      const int priority = part->Priority();
      least.Hear(size.least, priority);
      preferred.Hear(size.preferred, priority);
      flexible.Hear(size.flexible, priority);
    } else if (Ref<Graphic> graphic = component.As<Graphic>()) {
      preferred.Hear(graphic->PreferredSize()[axis], 0);
      if (axis == 0) words = graphic;
    }
  }
  LayoutSize size{
      std::max(0.0f, least.value), std::max({0.0f, least.value, preferred.value}), std::max(0.0f, flexible.value)};
  // Texts may be cut, but a number that is cut would be wrong, unless it goes on in the next line. Columns that share
  // their room equally stay equal.
  const float whole = words ? words->PreferredSize().x : 0;
  if (whole > size.least && (size.flexible == 0 || size.preferred >= whole) && IsNumber(words->Caption()) &&
      !Wraps(*words)) {
    size.least = whole;
    size.preferred = std::max(size.preferred, whole);
  }
  return size;
}
float Layouts::Least(const Node& node, int axis) { return WantedBy(node, axis).least; }
float Layouts::Preferred(const Node& node, int axis) { return WantedBy(node, axis).preferred; }

static void FitSelf(const Node& node, int axis) {
  for (auto& component : std::vector(node.Components()))
    if (Ref<LayoutPart> part = component.As<LayoutPart>(); part && part->IsEnabled())
      Guarded([&] { part->FitSelf(axis); });
}

float Layouts::OwnSize(const Node& node, int axis) {
  if (node.GetRect()->isArranged) ::FitSelf(node, axis);
  return node.GetRect()->Size()[axis];
}

void SizeFitter::FitSelf(int axis) {
  FitTo to = axis == 0 ? width : height;
  if (to == FitTo::Free) return;
  Vec2 size = node->GetRect()->Size();
  size[axis] = to == FitTo::Least ? Layouts::Least(*node, axis) : Layouts::Preferred(*node, axis);
  node->GetRect()->SetSize(size);
}

// ---- running layouts

// Sets the size of the node and the places of its children, then does the same for the children.
void Layouts::Pass(const Node& node, int axis) {
  if (!node.GetRect()) return;
  std::vector<Ref<LayoutPart>> here;
  if (node.GetRect()->isArranged)
    for (auto& component : node.Components())
      if (Ref<LayoutPart> part = component.As<LayoutPart>(); part && part->IsEnabled()) here.push_back(part);
  for (auto& part : here) {
    part->seenChanges_ = node.GetRect()->layoutChanges + screens;  // later changes start another layout
    if (axis == 0) Guarded([&] { part->BeforeLayout(); });
  }
  for (auto& part : here) Guarded([&] { part->FitSelf(axis); });
  for (auto& part : here) Guarded([&] { part->PlaceChildren(axis); });
  for (int i = 0; i < node.ChildCount(); ++i)  // by index, because children may be added or removed
    if (Ref<Node> child = node.Child(i); child && child->IsActiveSelf()) Pass(*child, axis);
  for (auto& part : here) {
    if (!part) continue;
    part->seenSize_ = node.GetRect()->Size();
    if (axis == 1) Guarded([&] { part->AfterLayout(); });
  }
}

void Layouts::Now(const Ref<Node>& node) {
  TellNew();
  Pass(*node, 0);
  if (node) Pass(*node, 1);
}

// Returns where a layout must start: the outermost node that is connected by layouts.
static Ref<Node> StartOf(Ref<Node> node) {
  for (Ref<Node> above = node->Parent(); above && above->GetRect() && above->GetRect()->isArranged;
      above = above->Parent())
    node = above;
  return node;
}

void Layouts::RunDue() {
  static Vec2 screen{0};
  const Vec2 now(GraphicsDevice::Current().Width(), GraphicsDevice::Current().Height());
  if (std::exchange(screen, now) != now) ++screens;
  for (int round = 0; round < 8; ++round) {  // limits layouts that never come to rest
    std::vector<Ref<Node>> starts;
    for (LayoutPart* part : shownParts) {
      if (!part->IsDue()) continue;
      part->node->GetRect()->isArranged = true;
      Ref<Node> start = StartOf(part->node);
      if (std::ranges::find(starts, start) == starts.end()) starts.push_back(start);
    }
    for (auto& start : starts)
      if (start) Now(start);
    Scene::TellSizes();
    if (starts.empty()) return;
  }
}
