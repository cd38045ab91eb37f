/*
 * Switches a toggle, its two nodes and the others of its group, then tells the listeners. A click
 * only assigns `isOn`; Set does the rest, as for a change by code.
 */
#include "platform/widgets/toggle.h"

REGISTER(Toggle);
REGISTER(ToggleGroup);

void Toggle::OnEnable() {
  Selectable::OnEnable();
  ShowNodes();
  if (!group) return;
  std::erase(group->toggles_, nullptr);
  // Toggles join here and stay listed when disabled, so each enabling has to look for itself
  // first.
  if (std::ranges::find(group->toggles_, Ref<Toggle>(this)) == group->toggles_.end()) group->toggles_.push_back(this);
}

void Toggle::ShowNodes() {
  if (onNode) onNode->SetActive(isOn);
  if (offNode) offNode->SetActive(!isOn);
}

void Toggle::SetSilently(bool on) {
  isOn.SetSilently(on);
  ShowNodes();
}

void Toggle::Set(bool on) {
  if (isOn == on) return;
  SetSilently(on);
  // This one is already on while the others' listeners run. Turning off skips this branch, so it
  // doesn't spread further.
  if (on && group)
    for (auto& other : std::vector(group->toggles_))
      if (other && other.get() != this) other->isOn = false;
  if (isOn != on) return;  // a listener of another toggle has changed it back
  changed.CallPresent(on);
  for (const SheetListener& listener : std::vector(onValueChanged))
    if (listener.target && !listener.hasArgument &&
        FindHandler<int, Ref<Node>>(Ref<Object>(listener.target), listener.handler))
      listener.CallGuarded(int(PointerKind::Click), Ref<Node>(node));
    else listener.CallGuarded(on);
}

void Toggle::OnPointer(PointerKind kind, PointerEvent& event) {
  Selectable::OnPointer(kind, event);
  if (kind != PointerKind::Click || !interactable) return;
  // Without `mayBeOff` a click can't turn off the active toggle, but code can.
  if (!isOn || !group || group->mayBeOff) isOn = !isOn;
}

Ref<Toggle> ToggleGroup::Active() const {
  for (auto& toggle : toggles_)
    if (toggle && toggle->isOn) return toggle;
  return nullptr;
}
