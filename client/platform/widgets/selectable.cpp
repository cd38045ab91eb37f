/*
 * Shows on a graphic whether a control is pressed or disabled, by another sprite or by a tint.
 * Events and enabling choose the look through Show, which only sets the goal of a tint, and
 * OnUpdate fades towards it. Button adds the click.
 */
#include "platform/widgets/selectable.h"

#include "base/clock.h"

REGISTER(Button);

void Selectable::OnPointer(PointerKind kind, PointerEvent&) {
  if (kind != PointerKind::Down && kind != PointerKind::Up) return;
  pressed_ = kind == PointerKind::Down;
  Show(LookNow());
}

void Selectable::OnEnable() {
  Show(LookNow());
  faded_ = 1;  // shows its first look at once
  if (Ref<Graphic> target = Target(); target && look == SelectableLook::Tint) target->SetTint(to_);
}
void Selectable::OnDisable() { pressed_ = false; }

// The node's own graphic stands in if none is set.
Ref<Graphic> Selectable::Target() const { return targetGraphic || !node ? targetGraphic : node->Get<Graphic>(); }

void Selectable::Show(Look wanted) {
  Ref<Graphic> target = Target();
  if (!target) return;
  if (look == SelectableLook::Sprites) {
    if (Ref<Image> image = target.As<Image>())
      image->overrideSprite = wanted == Look::Pressed ? pressedSprite
          : wanted == Look::Disabled                  ? disabledSprite
                                                      : nullptr;
  } else if (look == SelectableLook::Tint) {
    Color tint = wanted == Look::Pressed ? pressedTint : wanted == Look::Disabled ? disabledTint : Color();
    // Only a new tint starts a fade. It begins at the tint shown now, so a quick release during
    // the press fade doesn't jump.
    if (std::exchange(to_, tint) != tint) {
      from_ = target->Tint();
      faded_ = 0;
    }
  }
}

void Selectable::OnUpdate() {
  if (faded_ >= 1) return;
  // A frame of 0.02 seconds with a fadeTime of 0.1 adds 0.2. Without a fadeTime the tint changes
  // in one step.
  faded_ = fadeTime > 0 ? std::min(1.0f, faded_ + FrameClock::RealFrameTime() / fadeTime) : 1;
  auto mix = [&](float from, float to) { return from + (to - from) * faded_; };
  if (Ref<Graphic> target = Target())
    target->SetTint({mix(from_.r, to_.r), mix(from_.g, to_.g), mix(from_.b, to_.b), mix(from_.a, to_.a)});
}

void Button::OnPointer(PointerKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  // The look is updated before this check. `interactable` also stops clicks that come from code.
  if (kind != PointerKind::Click || !interactable) return;
  clicked.CallPresent(int(kind), node);
  CallAll(onClick, int(kind), Ref<Node>(node));
}
