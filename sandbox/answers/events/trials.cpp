#include "sandbox/answers/events/events.h"

// Short trials at the Drum Ring and in the frost.
namespace sandbox {
ANSWERS {
  constexpr int Frost = 19012, Drums = 19013, Bout = 19015;
  Event(Frost, {.way = Way::Ground});
  Event(Drums, {.way = Way::Waiting});
  Event(Bout, {.way = Way::Duel, .sides = Sides::Two});
}
}  // namespace sandbox
