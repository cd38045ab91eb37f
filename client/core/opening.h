#pragma once  // To open a panel with named values: OpenPanel(BuyThing{.offer = 5})
#include <optional>
#include <tuple>

#include "core/panels.h"

// A struct that names the values a panel can be opened with. These structs are in client/ui/openings, one file for each
// feature. Sheets, tables and servers open panels by name, with the same values in the same order.
//
//   struct BuyThing {
//     int offer = 0, count = 1;
//     OPENS("ItemBuyPanel", offer, count);
//   };
//   OpenPanel(BuyThing{.offer = 5});         // the code that opens the panel
//   const auto given = Given<BuyThing>();    // the panel, in OnStart; missing values keep their defaults
//
// Use std::optional if the panel must know whether a value was given. The list ends at the first missing one. A
// std::vector must come last and takes all remaining values.
#define OPENS(panel, ...)                     \
  static constexpr const char* Panel = panel; \
  auto Values() { return std::tie(__VA_ARGS__); }

template <class T>
concept IsOpening = requires(T opening) {
  T::Panel;
  opening.Values();
};

// Writes a value into the argument list and reads it again. Add returns false if the list ends here.
template <class T>
struct OpeningValue {
  static bool Add(QuickVarList& args, const T& value) {
    if constexpr (std::is_enum_v<T>) args.Add(int(value));
    else args.Add(value);
    return true;
  }
  static void Read(const QuickVarList& args, int place, T& value) { value = ArgumentAs<T>(args.GetVariant(place)); }
};
template <class T>
struct OpeningValue<std::optional<T>> {
  static bool Add(QuickVarList& args, const std::optional<T>& value) {
    return value && OpeningValue<T>::Add(args, *value);
  }
  static void Read(const QuickVarList& args, int place, std::optional<T>& value) {
    OpeningValue<T>::Read(args, place, value.emplace());
  }
};
template <class T>
struct OpeningValue<std::vector<T>> {
  static bool Add(QuickVarList& args, const std::vector<T>& values) {
    for (const T& value : values) OpeningValue<T>::Add(args, value);
    return false;
  }
  static void Read(const QuickVarList& args, int place, std::vector<T>& values) {
    for (values.clear(); place < args.Count(); ++place) values.push_back(ArgumentAs<T>(args.GetVariant(place)));
  }
};

template <IsOpening Opening>
Ref<Object> OpenPanel(Opening opening, UILAYER layer = UILAYER::NORMAL) {
  PooledList args;
  std::apply([&](auto&... value) { (OpeningValue<std::decay_t<decltype(value)>>::Add(args, value) && ...); },
      opening.Values());
  return OpenPanel(Opening::Panel, layer, args);
}

template <IsOpening Opening>
Opening ReadOpening(const QuickVarList& args) {
  Opening opening;
  int place = 0;
  const auto read = [&](auto& value) {
    if (place < args.Count()) OpeningValue<std::decay_t<decltype(value)>>::Read(args, place, value);
    ++place;
  };
  std::apply([&](auto&... value) { (read(value), ...); }, opening.Values());
  return opening;
}
