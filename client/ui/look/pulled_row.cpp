#include "ui/look/pulled_row.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"

REGISTER(PulledRow);

void PulledRow::AddTo(const Ref<Node>& row) {
  if (row->Get<HorizontalLayout>()) row->GetOrAdd<PulledRow>();
}

LayoutSize PulledRow::Wanted(int axis) {
  constexpr float least = 4 * 104 + 3 * 12;  // the width of four small slots
  const Ref<LayoutElement> given = node->Get<LayoutElement>();
  if (axis != 0 || (given && given->least->x >= 0)) return {};  // the sheet sets the width
  return {.least = std::min(node->Get<HorizontalLayout>()->Wanted(0).least, least)};
}

// ---- placing the items

// Returns the gap between the items. Either all fit, or the last visible one is cut off, which shows that there are
// more.
static float GapFor(float room, float width, int count, float usual) {
  constexpr float closest = 4, leastPart = 0.3f, mostPart = 0.6f;
  const auto gapFor = [&](float whole, float part) { return (room - part * width) / whole - width; };
  if (const float gap = gapFor(float(count - 1), 1); gap >= closest) return gap;
  float whole = std::max(1.0f, std::floor(room / (width + usual)));
  const float part = (room - whole * (width + usual)) / width;
  if (part >= leastPart && part <= mostPart) return usual;
  if (part > mostPart) ++whole;
  const float gap = gapFor(whole, leastPart);
  return gap >= closest || whole < 2 ? std::max(gap, closest) : gapFor(whole - 1, mostPart);
}

// Runs after the row's own layout, which places the items as if there were room for all.
void PulledRow::PlaceChildren(int axis) {
  if (axis != 0) return;
  const Ref<HorizontalLayout> row = node->Get<HorizontalLayout>();
  const auto things = row->Placed();
  const float room = node->GetRect()->Width() - row->padding->x - row->padding->z;
  places_.clear();
  hidden_ = 0;
  float all = -row->spacing;
  for (const Ref<Node>& thing : things) all += thing->GetRect()->Width() + row->spacing;
  if (room > 0 && all > room + 0.5f) {
    const float width = things[0]->GetRect()->Width();
    const bool areAlike = std::ranges::all_of(
        things, [&](const Ref<Node>& thing) { return std::abs(thing->GetRect()->Width() - width) < 0.5f; });
    const float gap = areAlike && width > 0 ? GapFor(room, width, int(things.size()), row->spacing) : row->spacing;
    float left = row->padding->x;
    for (const Ref<Node>& thing : things) {
      places_.push_back({thing->GetRect(), left});
      left += thing->GetRect()->Width() + gap;
    }
    hidden_ = std::max(0.0f, left - gap - row->padding->x - room);
    if (hidden_ < 0.5f) hidden_ = 0;
  }
  if (hidden_ > 0 || node->Get<RectMask>()) node->GetOrAdd<RectMask>()->SetEnabled(hidden_ > 0);
  Show(pulled_);
}

void PulledRow::Show(float pulled) {
  pulled_ = std::clamp(pulled, 0.0f, hidden_);
  for (const auto& [rect, left] : places_)
    if (rect) rect->SetAnchoredPosition({left - pulled_ + rect->Width() * rect->Pivot().x, rect->AnchoredPosition().y});
}

void PulledRow::OnDisable() {  // the row may show other items next
  LayoutPart::OnDisable();
  Show(0);
}

// ---- scrolling

PointerKinds PulledRow::Receives() const {
  if (hidden_ <= 0) return {};
  return {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag};
}

void PulledRow::OnPointer(PointerKind kind, PointerEvent& event) {
  const Vec2 way = event.position - event.pressPosition;
  // A vertical drag is for the list around the row.
  if (kind == PointerKind::BeginDrag && std::abs(way.y) > std::abs(way.x)) {
    event.dragged = Pointers::Receiver(node->Parent(), PointerKind::Drag);
    Pointers::Send(Ref<Node>(event.dragged), kind, event);
    return;
  }
  const auto at = event.pressCamera ? ScreenToLocal(*node, event.position, *event.pressCamera) : std::nullopt;
  if (!at) return;
  if (kind == PointerKind::BeginDrag) start_ = at->x + pulled_;
  if (kind == PointerKind::Drag) Show(start_ - at->x);
}
