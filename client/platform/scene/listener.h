#pragma once
#include "platform/scene/node.h"

// The handler that a sheet names for an event of a widget:
//
//   "OnClickTake"            the nearest component with this handler, from the widget's node upwards
//   "Top/List:OnClickTake"   a component on that node
//   "OnClickTab(2)"          called with 2 instead of the event's values
//
// Widgets keep them in fields, so that a copy of the widget calls the handlers of the copy:
//   FIELD(std::vector<SheetListener>, onClick);
struct SheetListener {
  Ref<Component> target;
  std::string handler;
  std::string argument;  // the fixed value, if `hasArgument` is set
  bool hasArgument = false;

  // A handler takes the fixed value if there is one. Otherwise it takes the event's values, or nothing. Toggles also
  // call handlers that are made for taps.
  template <class... Args>
  void Call(Args... args) const {
    if (!target) return;
    if (hasArgument) return CallWithArgument();
    if (auto whole = FindHandler<Args...>(Ref<Object>(target), handler)) return whole(args...);
    if (auto bare = FindHandler<>(Ref<Object>(target), handler)) return bare();
    TellMissing();
  }
  // Calls the handler. Exceptions are logged with the handler's name and not passed on.
  template <class... Args>
  void CallGuarded(Args... args) const {
    if (Ref<Component> whose = target) Guarded(*whose, [&] { Call(args...); });
  }

 private:
  void CallWithArgument() const;
  void TellMissing() const;
};

template <class... Args>
void CallAll(const std::vector<SheetListener>& listeners, Args... args) {
  for (const SheetListener& listener : std::vector(listeners)) listener.CallGuarded(args...);
}

void Parse(std::string_view text, SheetListener& value);
inline void Read(MsgReader&, SheetListener&) { UnsupportedField(typeid(SheetListener)); }
inline void Write(MsgWriter&, const SheetListener&) { UnsupportedField(typeid(SheetListener)); }
inline void CopyField(const SheetListener& from, SheetListener& to, const Copied& copied) {
  to = from;
  CopyField(from.target, to.target, copied);
}
