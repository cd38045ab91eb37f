#pragma once
#include "platform/widgets/selectable.h"

ENUM(TrackDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// A value that the player draws along a track, or a bar that only shows one. `fill` grows and
// `handle` moves within the rectangles of the nodes above them. Listeners hear of every change, by the
// player or by code, and may set the value again.
class Slider : public Selectable {
  void Set(float wanted);
  void LimitsChanged();
  using Amount = Property<float, &Slider::Set>;
  using Limit = Property<float, &Slider::LimitsChanged>;
  using Whole = Property<bool, &Slider::LimitsChanged>;

 public:
  FIELD(Amount, value, this);
  FIELD(Limit, minValue, this);
  FIELD(Limit, maxValue, this, 1.0f);
  FIELD(Whole, wholeNumbers, this);
  FIELD(TrackDirection, direction);
  FIELD(Ref<Node>, fill);  // a picture with a fill shows a part of itself, others change their size
  FIELD(Ref<Node>, handle);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<float> changed;

  float Share() const;  // of the way from minimum to maximum
  void SetSilently(float wanted);
  std::string Value() const override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  float Allowed(float wanted) const;
  void Move();
  float grip_ = 0;  // where in the handle the finger holds it, as a part of the track
};

// Shows where a view stands over its content, and moves it.
class Scrollbar : public Selectable {
  void Set(float wanted);
  void Move();
  using Amount = Property<float, &Scrollbar::Set>;
  using Length = Property<float, &Scrollbar::Move>;

 public:
  FIELD(Amount, value, this);       // 0 to 1
  FIELD(Length, size, this, 0.2f);  // of the handle, as a part of the track
  FIELD(TrackDirection, direction);
  FIELD(Ref<Node>, handle);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<float> changed;

  void SetSilently(float wanted);
  std::string Value() const override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  float grip_ = 0;
};

// Where a pointer is along the track of a handle or fill, 0 to 1 from its start; none when it cannot be told.
std::optional<float> PlaceOnTrack(const Node& part, TrackDirection direction, const PointerEvent& event);
// The part from `from` to `to` of the track, by anchors.
void SpanTrack(const Node& part, TrackDirection direction, float from, float to);
