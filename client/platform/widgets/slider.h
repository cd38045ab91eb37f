#pragma once
#include "platform/widgets/selectable.h"

ENUM(TrackDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// A value that the player draws along a track. `handle` moves within the rectangle of the node above it. Listeners hear
// of every change, by the player or by code, and may set the value again.
class Track : public Selectable {
  void Set(float wanted);
  using Amount = Property<float, &Track::Set>;

 public:
  FIELD(Amount, value, this);
  FIELD(TrackDirection, direction);
  FIELD(Ref<Node>, handle);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<float> changed;

  virtual float Share() const = 0;  // of the way from its least value to the greatest
  void SetSilently(float wanted);
  std::string Value() const override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  virtual float Allowed(float wanted) const = 0;
  virtual float At(float share) const = 0;  // the value there
  virtual float Length() const { return 0; }  // of the handle, as a part of the track
  virtual Ref<Node> Drawn() const { return handle; }
  virtual void Move();
  void OnEnable() override;

 private:
  float grip_ = 0;  // where in the handle the finger holds it, as a part of the track
};

// Between two limits; or a bar that only shows one. `fill` grows with it.
class Slider : public Track {
  void LimitsChanged();
  using Limit = Property<float, &Slider::LimitsChanged>;
  using Whole = Property<bool, &Slider::LimitsChanged>;

 public:
  FIELD(Limit, minValue, this);
  FIELD(Limit, maxValue, this, 1.0f);
  FIELD(Whole, wholeNumbers, this);
  FIELD(Ref<Node>, fill);  // a picture with a fill shows a part of itself, others change their size

  float Share() const override;

 protected:
  float Allowed(float wanted) const override;
  float At(float share) const override { return minValue + share * (maxValue - minValue); }
  Ref<Node> Drawn() const override { return handle ? handle : fill; }
  void Move() override;
};

// Shows where a view stands over its content, and moves it.
class Scrollbar : public Track {
  using Size = Property<float, &Scrollbar::Move>;

 public:
  FIELD(Size, size, this, 0.2f);  // of the handle, as a part of the track

  float Share() const override { return value; }

 protected:
  float Allowed(float wanted) const override { return std::isnan(wanted) ? 0 : glm::clamp(wanted, 0.0f, 1.0f); }
  float At(float share) const override { return share; }
  float Length() const override { return glm::clamp(float(size), 0.0f, 1.0f); }
};

// Where a pointer is along the track of a handle or fill, 0 to 1 from its start; none when it cannot be told.
std::optional<float> PlaceOnTrack(const Node& part, TrackDirection direction, const PointerEvent& event);
// The part from `from` to `to` of the track, by anchors.
void SpanTrack(const Node& part, TrackDirection direction, float from, float to);
