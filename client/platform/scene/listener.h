#pragma once
#include "platform/scene/node.h"

// Handlers that a sheet names for an event of a widget:
//
//   "OnClickTake"            the nearest component above, the widget's own node first, that has it
//   "Top/List:OnClickTake"   a component of that node
//   "OnClickTab(2)"          called with the value 2 instead of the event's own values
//
// Widgets keep them in fields, so a copy of the widget calls the same handlers in the copy:
//   FIELD(std::vector<SheetListener>, onClick);
struct SheetListener {
  Ref<Component> target;
  std::string handler;
  std::string argument;  // the fixed value, when hasArgument
  bool hasArgument = false;

  // A handler may take the event's values, or nothing. With a fixed value, it takes that. A toggle also gives a tap.
  template <class... Args>
  void Call(Args... args) const {
    if (!target) return;
    if (hasArgument) return CallWithArgument();
    if (auto whole = FindHandler<Args...>(Ref<Object>(target), handler)) return whole(args...);
    if (auto bare = FindHandler<>(Ref<Object>(target), handler)) return bare();
    TellMissing();
  }
  // An exception is logged, with whose handler it is, and goes no further.
  template <class... Args>
  void OnItsOwn(Args... args) const {
    if (Ref<Component> whose = target) Guarded(*whose, [&] { Call(args...); });
  }

 private:
  void CallWithArgument() const;
  void TellMissing() const;
};

template <class... Args>
void CallAll(const std::vector<SheetListener>& listeners, Args... args) {
  for (const SheetListener& listener : std::vector(listeners)) listener.OnItsOwn(args...);
}

void Parse(std::string_view text, SheetListener& value);
inline void Read(MsgReader&, SheetListener&) { UnsupportedField(typeid(SheetListener)); }
inline void Write(MsgWriter&, const SheetListener&) { UnsupportedField(typeid(SheetListener)); }
inline void CopyField(const SheetListener& from, SheetListener& to, const Copied& copied) {
  to = from;
  CopyField(from.target, to.target, copied);
}
