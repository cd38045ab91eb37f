#pragma once
#include "platform/widgets/selectable.h"

class ToggleGroup;

// On or off. Listeners hear of every change, by the player or by code, and may set it again.
class Toggle : public Selectable {
  void Set(bool on);
  using State = Property<bool, &Toggle::Set>;

 public:
  FIELD(State, isOn, this);
  FIELD(Ref<ToggleGroup>, group);
  FIELD(Ref<Node>, onNode);   // shown while it is on, such as the tick
  FIELD(Ref<Node>, offNode);  // shown while it is off
  FIELD(std::vector<SheetListener>, onValueChanged);  // gets a tap on this node, where it takes one, or else the value
  CallbackList<bool> changed;

  void SetSilently(bool on);  // no listener hears of it
  std::string Value() const override { return isOn ? "on" : "off"; }

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  void ShowNodes();
};

// Of the toggles that name it, one at most is on.
class ToggleGroup : public Component {
 public:
  FIELD(bool, mayBeOff);  // a click on the one that is on switches it off
  Ref<Toggle> Active() const;

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> toggles_;
};
