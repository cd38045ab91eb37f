#pragma once  // To say what a price is for, so that the same tap can't buy the next thing: Purpose, sameAgain
#include <array>
#include <cstdint>
#include <type_traits>

// What whoever pays a price gets for it, by its ids: {talent}, {offer}, {meridian, chance}. A button that shows the
// same price for something else has changed, and a second tap that was meant for the first one reaches nothing.
//
// Who raises something step by step means each tap: there it names what is raised, or nothing, `sameAgain`.
struct Purpose {
  constexpr Purpose() = default;
  template <class... Ids> requires (sizeof...(Ids) > 0 && ((std::is_convertible_v<Ids, int64_t>) && ...))
  constexpr Purpose(Ids... ids) : ids{int64_t(ids)...} {}
  bool operator==(const Purpose&) const = default;

  std::array<int64_t, 3> ids{};
};
constexpr Purpose sameAgain;
