/*
 * Sends pointer events to listeners added by code and then to those of a sheet, and reports the
 * kinds that either of them needs.
 */
#include "platform/widgets/event_trigger.h"

REGISTER(EventTrigger);
REGISTER(EventTriggerListener);

void Parse(std::string_view text, PointerAction& action) {
  text = Trim(text);
  size_t blank = text.find(' ');
  std::string_view kind = text.substr(0, blank);
  // "Down OnPress" is split at the first blank. If the kind is unknown or there is no blank,
  // `action` keeps its old values.
  if (auto known = ValueOf<PointerKind>(kind); known && blank != text.npos) {
    action.kind = *known;
    Parse(Trim(text.substr(blank)), action.listener);
  } else {
    LogWarning("not a pointer event and its handler: " + std::string(text));
  }
}

PointerKinds EventTrigger::Receives() const {
  PointerKinds kinds{};
  for (int i = 0; i < 17; ++i)
    if (!added_[i].IsEmpty()) kinds.bits |= 1u << i;
  for (const PointerAction& action : actions) kinds.bits |= 1u << int(action.kind);
  if (kinds.Has(PointerKind::EndDrag))
    kinds.bits |= 1u << int(PointerKind::Drag);  // EndDrag is only sent to nodes that also receive Drag
  return kinds;
}

void EventTrigger::OnPointer(PointerKind kind, PointerEvent& event) {
  added_[int(kind)].CallPresent(kind, event);
  // Loops over a copy, so a listener may change `actions` while it runs.
  for (const PointerAction& action : std::vector(actions))
    if (action.kind == kind) action.listener.CallGuarded(int(kind), Ref<Node>(node));
}
