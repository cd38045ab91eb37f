/*
 * Limits the space that a row, column or grid asks for, and makes the surplus items reachable by
 * dragging. During layout, Wanted caps the size, then PlaceChildren measures the items where the
 * node's own layout put them, spreads them anew if they overflow, and records how much stays
 * hidden. Show turns the recorded distances back into positions, shifted by the scrolling. Drags
 * only change that shift, so they need the distances of the latest layout.
 */
#include "ui/look/pulled_row.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/scroll_rect.h"

REGISTER(PulledRow);

void PulledRow::AddTo(const Ref<Node>& row) {
  if (row->Get<LayoutGroup>()) row->GetOrAdd<PulledRow>();
}
// Only a horizontal layout scrolls sideways; columns and grids scroll up and down.
int PulledRow::Along() const { return node->Get<HorizontalLayout>() ? 0 : 1; }

LayoutSize PulledRow::Wanted(int axis) {
  constexpr float least[] = {4 * 104 + 3 * 12, 160};  // the width of four small slots, the height of a few lines
  constexpr float most = 720;  // the height that fits into a dialog
  const Ref<LayoutElement> given = node->Get<LayoutElement>();
  if (axis != Along() || (given && given->least.Get()[axis] >= 0)) return {};  // the sheet sets the size
  const LayoutSize whole = node->Get<LayoutGroup>()->Wanted(axis);
  // A short row asks for no more than it needs: a column whose own minimum is 90 keeps 90, while
  // one of 900 asks for 160.
  LayoutSize size{.least = std::min(whole.least, least[axis])};
  // Inside a ScrollRect the full height is fine, because the list around it scrolls.
  if (axis == 1 && whole.preferred > most && !node->GetAbove<ScrollRect>()) size.preferred = most;
  return size;
}

// ---- placing the items

// Returns the gap between the items. Either all fit, or the last visible one is cut off, which shows that there are
// more.
static float GapFor(float room, float size, int count, float usual) {
  constexpr float closest = 4, leastPart = 0.3f, mostPart = 0.6f;
  // Solves whole * (size + gap) + part * size = room for the gap, so that `whole` items and a
  // `part` of the next fill the room.
  const auto gapFor = [&](float whole, float part) { return (room - part * size) / whole - size; };
  // With count - 1 gaps and one full item at the end, everything fits: five items of 84 in a room
  // of 452 get a gap of 8.
  if (const float gap = gapFor(float(count - 1), 1); gap >= closest) return gap;
  float whole = std::max(1.0f, std::floor(room / (size + usual)));
  const float part = (room - whole * (size + usual)) / size;
  if (part >= leastPart && part <= mostPart) return usual;
  if (part > mostPart) ++whole;
  const float gap = gapFor(whole, leastPart);
  // Too tight a gap gives up one whole item and widens the gaps instead. Five items of 104 in 452
  // with a usual gap of 12 would need 1.2 to show four and a part, so three and 0.6 of the fourth
  // are shown, with gaps of about 25.9.
  return gap >= closest || whole < 2 ? std::max(gap, closest) : gapFor(whole - 1, mostPart);
}

// Runs after the node's own layout, which places the items as if there were room for all.
void PulledRow::PlaceChildren(int axis) {
  if (axis != Along()) return;
  const Ref<LayoutGroup> layout = node->Get<LayoutGroup>();
  const float before = axis == 0 ? layout->padding->x : layout->padding->w;
  const float room = node->GetRect()->Size()[axis] - before - (axis == 0 ? layout->padding->z : layout->padding->y);
  const auto sizeOf = [axis](const Place& place) { return place.rect->Size()[axis]; };
  places_.clear();
  hidden_ = 0;
  for (const Ref<Node>& thing : layout->Placed()) {
    const Vec2 at = thing->GetRect()->AnchoredPosition(), size = thing->GetRect()->Size();
    const Vec2 pivot = thing->GetRect()->Pivot();
    // Positions count upwards and the pivot from the lower edge, so both are turned round for a
    // column: y -60, height 100 and pivot 0.5 give 60 - 50 = 10.
    places_.push_back({thing->GetRect(), axis == 0 ? at.x - size.x * pivot.x : -at.y - size.y * (1 - pivot.y)});
  }
  std::ranges::sort(places_, {}, &Place::from);
  const float first = places_.empty() ? 0 : places_[0].from;
  float end = first;
  for (const Place& place : places_) end = std::max(end, place.from + sizeOf(place));
  // Half a unit of overflow is taken for rounding.
  if (room > 0 && end - first > room + 0.5f) {
    const Ref<LinearLayout> line = layout.As<LinearLayout>();
    const float size = sizeOf(places_[0]);
    const bool areAlike =
        std::ranges::all_of(places_, [&](const Place& place) { return std::abs(sizeOf(place) - size) < 0.5f; });
    float gap = line ? line->spacing : 0;
    if (line && areAlike && size > 0) gap = GapFor(room, size, int(places_.size()), gap);
    float next = before;
    for (Place& place : places_) {
      // Items of a grid keep their distances to each other; they only move together, so that the
      // first starts right after the padding.
      place.from = line ? next : place.from - first + before;
      next = std::max(next, place.from + sizeOf(place) + gap);
    }
    // `next` includes a gap after the last item, which must not count as hidden.
    hidden_ = std::max(0.0f, next - gap - before - room);
    if (hidden_ < 0.5f) hidden_ = 0;
  } else {
    // Without recorded places, Show leaves the items where the layout put them.
    places_.clear();
  }
  // The mask is added at the first overflow and afterwards only switched on and off.
  if (hidden_ > 0 || node->Get<RectMask>()) node->GetOrAdd<RectMask>()->SetEnabled(hidden_ > 0);
  // The layout has just undone the scrolling, so it is applied again, within the new limit.
  Show(pulled_);
}

void PulledRow::Show(float pulled) {
  pulled_ = std::clamp(pulled, 0.0f, hidden_);
  // Reverses the conversion in PlaceChildren; the two must change together.
  for (const auto& [rect, from] : places_) {
    if (!rect) continue;
    Vec2 at = rect->AnchoredPosition();
    if (Along() == 0) at.x = from - pulled_ + rect->Width() * rect->Pivot().x;
    else at.y = pulled_ - from - rect->Height() * (1 - rect->Pivot().y);
    rect->SetAnchoredPosition(at);
  }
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
  // A drag in the other direction is for the list around the row.
  if (kind == PointerKind::BeginDrag && std::abs(way[1 - Along()]) > std::abs(way[Along()])) {
    event.dragged = Pointers::Receiver(node->Parent(), PointerKind::Drag);
    Pointers::Send(Ref<Node>(event.dragged), kind, event);
    return;
  }
  const auto finger = event.pressCamera ? ScreenToLocal(*node, event.position, *event.pressCamera) : std::nullopt;
  if (!finger) return;
  const float at = Along() == 0 ? finger->x : -finger->y;
  // Keeps the grabbed point under the finger: pressed at 300 with 50 scrolled gives 350, so at 260
  // the row is scrolled by 90.
  if (kind == PointerKind::BeginDrag) start_ = at + pulled_;
  if (kind == PointerKind::Drag) Show(start_ - at);
}
