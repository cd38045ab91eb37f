/*
 * Turns pointer positions into values, and values into the anchors of a handle or fill. A press or
 * drag passes through PlaceOnTrack and At to `value`, whose change runs Set: Allowed limits it,
 * Move redraws it and listeners are called. Subclasses supply the limits, the scale and the
 * handle's length.
 */
#include "platform/widgets/slider.h"

#include "base/variant.h"
#include "platform/widgets/canvas.h"

REGISTER(Slider);
REGISTER(Scrollbar);

static int AxisOf(TrackDirection direction) { return direction < TrackDirection::BottomToTop ? 0 : 1; }
static bool IsReversed(TrackDirection direction) {
  return direction == TrackDirection::RightToLeft || direction == TrackDirection::TopToBottom;
}

// The result isn't clamped: a finger beyond the track gives less than 0 or more than 1, and
// Allowed limits the value later.
std::optional<float> PlaceOnTrack(const Node& part, TrackDirection direction, const PointerEvent& event) {
  Ref<Node> track = part.Parent();
  Ref<Camera> camera = event.pressCamera ? event.pressCamera : event.camera;
  if (!track || !track->GetRect() || !camera) return std::nullopt;
  std::optional<Vec2> at = ScreenToLocal(*track, event.position, *camera);
  if (!at) return std::nullopt;
  int axis = AxisOf(direction);
  Box2 area = track->GetRect()->Area();
  float length = axis == 0 ? area.width : area.height;
  if (length <= 0) return std::nullopt;
  float place = ((*at)[axis] - (axis == 0 ? area.x : area.y)) / length;
  return IsReversed(direction) ? 1 - place : place;
}

void SpanTrack(const Node& part, TrackDirection direction, float from, float to) {
  Rect* rect = part.GetRect();
  if (!rect) return;
  // Mirrored: 0 to 0.3 becomes 0.7 to 1. The pair holds both results before either variable is
  // overwritten.
  if (IsReversed(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
  int axis = AxisOf(direction);
  Vec2 min = rect->AnchorMin(), max = rect->AnchorMax();
  min[axis] = from;
  max[axis] = to;
  rect->SetAnchors(min, max);
}

// ---- Track

std::string Track::Value() const { return Variant(float(value)).ToString(); }

void Track::SetSilently(float wanted) {
  value.SetSilently(Allowed(wanted));
  Move();
}
void Track::Set(float wanted) {
  float before = value;
  SetSilently(wanted);
  // Compared after Allowed, so a wish that is clamped or rounded back to the current value calls
  // nobody.
  if (value == before) return;
  float now = value;
  changed.CallPresent(now);
  CallAll(onValueChanged, now);
}

void Track::Move() {
  const float length = Length(), from = Share() * (1 - length);
  if (handle) SpanTrack(*handle, direction, from, from + length);
}

void Track::OnEnable() {
  Selectable::OnEnable();
  SetSilently(value);
}

PointerKinds Track::Receives() const {
  return {PointerKind::Down, PointerKind::Up, PointerKind::PotentialDrag, PointerKind::Drag};
}

void Track::OnPointer(PointerKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  const Ref<Node> part = Drawn();
  if (!interactable || !part || (kind != PointerKind::Down && kind != PointerKind::Drag)) return;
  const std::optional<float> place = PlaceOnTrack(*part, direction, event);
  const float length = Length(), room = 1 - length;
  if (!place || room <= 0) return;
  if (kind == PointerKind::Down) {
    const bool onHandle = handle && event.under && event.under->IsBelow(handle.get());
    // Held by the handle, the value doesn't jump: with length 0.2 and share 0.5 the handle starts
    // at 0.4, so a press at 0.45 gives a grip of 0.05, and a drag to 0.65 gives 0.6 / 0.8 = 0.75.
    // A press elsewhere centres the handle on the finger.
    grip_ = onHandle ? *place - Share() * room : length / 2;
    if (onHandle) return;
  }
  value = At((*place - grip_) / room);
}

// ---- Slider

float Slider::Allowed(float wanted) const {
  if (!(maxValue > minValue) || std::isnan(wanted)) return minValue;
  wanted = glm::clamp(wanted, float(minValue), float(maxValue));
  return wholeNumbers ? std::round(wanted) : wanted;
}
float Slider::Share() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0; }

void Slider::LimitsChanged() {
  value = float(value);
  // Needed even if the value stays: 5 of 10 is half the track, 5 of 20 a quarter.
  Move();
}

void Slider::Move() {
  Track::Move();
  if (!fill) return;
  const float share = Share();
  Ref<Image> image = fill->Get<Image>();
  if (image && image->fill != ImageFill::All) image->fillAmount = share;
  else SpanTrack(*fill, direction, 0, share);
}
