#pragma once
#include "platform/scene/listener.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"

// Handlers of taps may omit the event kind and the node: void OnClose();
template <>
inline constexpr bool mayTakeNothing<void(int, Ref<Node>)> = true;

ENUM(SelectableLook, None, Tint, Sprites);  // how it shows that it is pressed or disabled

// Base of everything that can be pressed.
class Selectable : public Component, public PointerReceiver {
  void InteractableChanged() { Show(LookNow()); }
  using Switch = Property<bool, &Selectable::InteractableChanged>;

 public:
  FIELD(Switch, interactable, this, true);
  FIELD(SelectableLook, look, SelectableLook::Tint);
  FIELD(Ref<Graphic>, targetGraphic);  // none: the first graphic on its node
  FIELD(Color, pressedTint, 0.78f, 0.78f, 0.78f, 1);
  FIELD(Color, disabledTint, 0.78f, 0.78f, 0.78f, 0.5f);
  FIELD(float, fadeTime, 0.08f);
  FIELD(Ref<Sprite>, pressedSprite);
  FIELD(Ref<Sprite>, disabledSprite);

  bool IsPressed() const { return pressed_; }
  virtual std::string Value() const { return ""; }  // the current value as text, for tools

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  enum class Look { Normal, Pressed, Disabled };
  Look LookNow() const { return !interactable ? Look::Disabled : pressed_ ? Look::Pressed : Look::Normal; }
  virtual void Show(Look look);
  Ref<Graphic> Target() const;

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  bool pressed_ = false;
  Color from_, to_;
  float faded_ = 1;  // progress of the fade from `from_` to `to_`, up to 1
};

// Calls its listeners on each click. Listeners of the sheet get (event type, node) or nothing.
class Button : public Selectable {
 public:
  FIELD(std::vector<SheetListener>, onClick);
  CallbackList<int, Ref<Node>> clicked;

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;
};
