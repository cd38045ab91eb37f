/*
 * Tints the graphic when the mouse enters, unless the button there can't be pressed; leaving or
 * disabling sets the default colour again through the same Show.
 */
#include "ui/look/hover_tint.h"

#include "platform/input/input.h"
#include "platform/widgets/selectable.h"

REGISTER(HoverTint);

void HoverTint::OnPointer(PointerKind kind, PointerEvent& event) {
  Ref<Selectable> button = node->Get<Selectable>();
  Show(kind == PointerKind::Enter && event.finger == Input::mouse && (!button || button->interactable));
}

void HoverTint::Show(bool hovered) {
  if (Ref<Graphic> graphic = node ? node->Get<Graphic>() : nullptr) graphic->SetTint(hovered ? tint : Color());
}
