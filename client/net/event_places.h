#pragma once
#include "base/object.h"

// Whether the place of an event is on this device: a small installation fetches some of them later. The room that knows
// registers a class, as for those of net/surroundings.h.
class EventPlaces : public Object {
 public:
  using Family = EventPlaces;
  virtual bool IsThere(int /*event*/) { return true; }  // if not, offers to download it
};
