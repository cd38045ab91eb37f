#pragma once  // To open a panel with values, each by its name: OpenPanel(BuyThing{.offer = 5})
#include <optional>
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
//
// Where it matters whether a value was given, it is a std::optional: the first that is left out ends the list.
// A std::vector is the last, and takes all that follow.
#define OPENS(panel, ...)                     \
  static constexpr const char* Panel = panel; \
  auto Values() { return std::tie(__VA_ARGS__); }

template <class T>
concept IsOpening = requires(T opening) {
  T::Panel;
  opening.Values();
};

// How a value of an opening goes into the list, and out of it again. False: the list ends here.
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
