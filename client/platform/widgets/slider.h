#pragma once
#include "platform/widgets/selectable.h"

ENUM(TrackDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// A value that the player changes by dragging `handle` along a track, which is the rectangle of its parent. Listeners
// are called for each change, by the player or by code. They may change the value again.
class Track : public Selectable {
  void Set(float wanted);
  using Amount = Property<float, &Track::Set>;

 public:
  FIELD(Amount, value, this);
  FIELD(TrackDirection, direction);
  FIELD(Ref<Node>, handle);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<float> changed;

  virtual float Share() const = 0;  // the current value as a share of the track, from 0 to 1
  void SetSilently(float wanted);
  std::string Value() const override;

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  virtual float Allowed(float wanted) const = 0;
  virtual float At(float share) const = 0;  // the value at a share of the track
  virtual float Length() const { return 0; }  // the length of the handle as a share of the track
  virtual Ref<Node> Drawn() const { return handle; }
  virtual void Move();
  void OnEnable() override;

 private:
  float grip_ = 0;  // where the finger holds the handle, as a share of the track
};

// A value between two limits. Also works as a progress bar. `fill` grows with the value.
class Slider : public Track {
  void LimitsChanged();
  using Limit = Property<float, &Slider::LimitsChanged>;
  using Whole = Property<bool, &Slider::LimitsChanged>;

 public:
  FIELD(Limit, minValue, this);
  FIELD(Limit, maxValue, this, 1.0f);
  FIELD(Whole, wholeNumbers, this);
  FIELD(Ref<Node>, fill);  // an Image with a fill shows a part of itself; other nodes change their size

  float Share() const override;

 protected:
  float Allowed(float wanted) const override;
  float At(float share) const override { return minValue + share * (maxValue - minValue); }
  Ref<Node> Drawn() const override { return handle ? handle : fill; }
  void Move() override;
};

// Shows which part of the content a view shows, and scrolls the view.
class Scrollbar : public Track {
  using Size = Property<float, &Scrollbar::Move>;

 public:
  FIELD(Size, size, this, 0.2f);  // the length of the handle as a share of the track

  float Share() const override { return value; }

 protected:
  float Allowed(float wanted) const override { return std::isnan(wanted) ? 0 : glm::clamp(wanted, 0.0f, 1.0f); }
  float At(float share) const override { return share; }
  float Length() const override { return glm::clamp(float(size), 0.0f, 1.0f); }
};

// Returns the pointer's place along the track of a handle or fill, from 0 to 1. None if it is unknown.
std::optional<float> PlaceOnTrack(const Node& part, TrackDirection direction, const PointerEvent& event);
// Makes `part` cover the track between `from` and `to` by setting its anchors.
void SpanTrack(const Node& part, TrackDirection direction, float from, float to);
