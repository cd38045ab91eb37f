#pragma once
#include "platform/widgets/selectable.h"

class ToggleGroup;

// A switch that is on or off. Listeners are called for each change, by the player or by code. They may change it
// again.
class Toggle : public Selectable {
  void Set(bool on);
  using State = Property<bool, &Toggle::Set>;

 public:
  FIELD(State, isOn, this);
  FIELD(Ref<ToggleGroup>, group);
  FIELD(Ref<Node>, onNode);   // shown while it is on, such as a tick
  FIELD(Ref<Node>, offNode);  // shown while it is off
  FIELD(std::vector<SheetListener>, onValueChanged);  // handlers for taps get (Click, node), others the new value
  CallbackList<bool> changed;

  void SetSilently(bool on);  // calls no listeners
  std::string Value() const override { return isOn ? "on" : "off"; }

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  void ShowNodes();
};

// At most one of the toggles that refer to this group is on.
class ToggleGroup : public Component {
 public:
  FIELD(bool, mayBeOff);  // a click on the active toggle turns it off
  Ref<Toggle> Active() const;

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> toggles_;
};
