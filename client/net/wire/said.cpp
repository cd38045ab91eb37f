/*
 * Keeps the numbers of all registered commands and messages, each with its optional first value
 * and place in the source. The isKnown members of the structs fill the maps during static
 * initialization, and a repeated pair adds a line to a shared text. Doubles is therefore complete
 * only after that phase.
 */
#include "net/wire/said.h"

#include <map>

#include "base/call_path.h"
#include "base/text.h"

namespace said {

static std::string& DoublesFound() {
  static std::string doubles;
  return doubles;
}
const std::string& Doubles() { return DoublesFound(); }

template <class Number>
static auto& Known() {
  // Created on first use, because registrations from other source files may run before this file's
  // own variables exist.
  static std::map<std::pair<Number, std::optional<int>>, std::source_location> known;
  return known;
}
template <class Number>
static bool KnowOne(const char* kind, Number number, std::optional<int> first, std::source_location place) {
  auto [other, isNew] = Known<Number>().try_emplace({number, first}, place);
  if (isNew) return true;
  std::string& doubles = DoublesFound();
  doubles += Format("{0}two {1} have the number {2}{3}, at {4} and at {5}",
      {doubles.empty() ? "" : "\n", kind, int(number), first ? " " + std::to_string(*first) : "",
          PlaceIn(other->second), PlaceIn(place)});
  return true;
}
bool Know(CLIENT_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place) {
  return KnowOne("commands", number, first, place);
}
bool Know(SERVER_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place) {
  return KnowOne("messages", number, first, place);
}
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number) {
  auto& known = Known<SERVER_CUSTOM_MESSAGE_ENUM>();
  // An empty first value sorts before every number, so this finds the earliest entry for the
  // message, even if only subtypes are registered.
  auto found = known.lower_bound({number, std::nullopt});
  return found != known.end() && found->first.first == number;
}
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number, int first) {
  return Known<SERVER_CUSTOM_MESSAGE_ENUM>().contains({number, first});
}
}  // namespace said
