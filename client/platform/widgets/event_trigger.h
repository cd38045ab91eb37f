#pragma once
#include "platform/scene/listener.h"
#include "platform/widgets/pointer.h"

// An action of a sheet for a pointer event: "Down OnPress" is the kind of event and the listener. The listener gets
// (event type, node) or nothing.
struct PointerAction {
  PointerKind kind = PointerKind::Click;
  SheetListener listener;
};
void Parse(std::string_view text, PointerAction& action);
inline void Read(MsgReader&, PointerAction&) { UnsupportedField(typeid(PointerAction)); }
inline void Write(MsgWriter&, const PointerAction&) { UnsupportedField(typeid(PointerAction)); }
inline void CopyField(const PointerAction& from, PointerAction& to, const Copied& copied) {
  to.kind = from.kind;
  CopyField(from.listener, to.listener, copied);
}

// Calls listeners for any kind of pointer event. It only receives kinds that have a listener. Other events go to the
// parent nodes.
class EventTrigger : public Component, public PointerReceiver {
 public:
  using Action = Callback<void(PointerKind, PointerEvent&)>;
  FIELD(std::vector<PointerAction>, actions);

  void Add(PointerKind kind, Action action) { added_[int(kind)].Add(std::move(action)); }
  void Remove(PointerKind kind, const Action& action) { added_[int(kind)].RemoveFirst(action); }

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  CallbackList<PointerKind, PointerEvent&> added_[17];
};

// The same for code: EventTriggerListener::Get(node)->AddEventListener(PointerKind::Click, ...).
class EventTriggerListener : public EventTrigger {
 public:
  static Ref<EventTriggerListener> Get(const Ref<Node>& node) { return node->GetOrAdd<EventTriggerListener>(); }
  void AddEventListener(PointerKind kind, Action action) { Add(kind, std::move(action)); }
  void RemoveEventListener(PointerKind kind, const Action& action) { Remove(kind, action); }
  void RemoveAllEventListener(PointerKind kind) { added_[int(kind)].RemoveAll(); }
};
