#pragma once  // To open a panel with values, each by its name: OpenPanel(BuyThing{.offer = 5})
#include <tuple>

#include "core/panels.h"

// What a panel may be opened with is a struct, which names the values in their order; they stand in client/ui/openings,
// a file a feature. Sheets, tables and servers go on opening panels by their names, with the same values.
//
//   struct BuyThing {
//     int offer = 0, count = 1;
//     OPENS("ItemBuyPanel", offer, count);
//   };
//   OpenPanel(BuyThing{.offer = 5});         // whoever opens it
//   const auto given = Given<BuyThing>();    // the panel, in OnStart; what was left out is as the struct has it
#define OPENS(panel, ...)                     \
  static constexpr const char* Panel = panel; \
  auto Values() { return std::tie(__VA_ARGS__); }

template <class T>
concept IsOpening = requires(T opening) {
  T::Panel;
  opening.Values();
};

template <IsOpening Opening>
Ref<Object> OpenPanel(Opening opening, UILAYER layer = UILAYER::NORMAL) {
  PooledList args;
  std::apply([&](auto&... value) { (args->Add(Variant(value)), ...); }, opening.Values());
  return OpenPanel(Opening::Panel, layer, args);
}

template <IsOpening Opening>
Opening ReadOpening(const QuickVarList& args) {
  Opening opening;
  int place = 0;
  const auto read = [&](auto& value) {
    if (place < args.Count()) value = ArgumentAs<std::decay_t<decltype(value)>>(args.GetVariant(place));
    ++place;
  };
  std::apply([&](auto&... value) { (read(value), ...); }, opening.Values());
  return opening;
}
