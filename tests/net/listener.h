#pragma once
#include <functional>

#include "base/text.h"
#include "net/net_view.h"

using Told = std::vector<std::string>;

// Records all changes that it hears about.
struct Listener : Object {
  Told heard;
  std::function<void()> then;

  void OnProperty(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    Hear(Format("{0}: {1} -> {2}", {name, before, now}));
  }
  void OnRecord(Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes change, int row, int column,
      const Variant& before) {
    static constexpr const char* names[] = {"add", "remove", "set", "clear", "refresh"};
    std::string text = before.ToString();
    if (auto removed = before.GetObject<Box<RecordRow>>()) text = Format("row of {0}", {int(removed->value.size())});
    Hear(Format("{0} {1} {2} {3} {4}", {record, names[int(change)], row, column, text}));
  }
  void OnView(Ref<NetView>, NetViewChangeTypes change, int slot, int other, Ref<NetObject> thing) {
    static constexpr const char* names[] = {"add", "remove", "move"};
    Hear(Format("{0} {1} {2} {3}", {names[int(change)], slot, other, thing ? thing->ConfigID() : 0}));
  }
  void Hear(std::string text) {
    heard.push_back(std::move(text));
    if (then) then();
  }
  Told Take() { return std::exchange(heard, {}); }
};
