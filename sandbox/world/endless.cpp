/*
 * Shortens a list by whole entries until its message can be sent. FirstOf and LastOf each pass
 * AsManyAsFit a function that writes a given number of entries; it writes, measures and cuts.
 */
#include "sandbox/world/endless.h"

#include <algorithm>

namespace sandbox {

// Longer lists are cut before they are packed, because packing would hardly make them short enough.
static constexpr size_t WorthTrying = 2 * MaxBody;

static bool Fits(const NetSender& message) {
  const size_t size = message.Bytes().size();
  return size <= MaxBody || (size <= WorthTrying && ServerMessages::CanTravel(ServerMessages::Shortest(message)));
}

template <class Write>
static NetSender AsManyAsFit(size_t count, Write write) {
  NetSender message = write(count);
  while (count > 0 && !Fits(message)) {
    // 7/8 rounds down, so even one entry becomes none and the loop ends. A message four times as
    // long as WorthTrying goes from 800 entries to 200 at once.
    count = std::min(count * 7 / 8, count * WorthTrying / message.Bytes().size());
    message = write(count);
  }
  return message;
}

NetSender FirstOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width) {
  // Of 11 values with a width of 3, the first 2 always go along, and 3 entries can be cut.
  return AsManyAsFit(values.size() / width,
      [&](size_t count) { return write.Custom(message, values.first(values.size() % width + count * width)); });
}
NetSender LastOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width) {
  const auto head = values.first(values.size() % width);
  return AsManyAsFit(values.size() / width, [&](size_t count) {
    std::vector<Variant> told(head.begin(), head.end());
    std::ranges::copy(values.last(count * width), std::back_inserter(told));
    return write.Custom(message, told);
  });
}

}  // namespace sandbox
