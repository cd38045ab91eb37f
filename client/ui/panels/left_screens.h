#pragma once  // To have a screen show the same again after a lost connection: derive it from KnowsItsPlace, too
#include "base/variant.h"

// A screen that was open when the connection was lost is opened again as it was at first. This is for one where the
// player has gone on from there: to another channel, to somebody he writes to.
class KnowsItsPlace {
 public:
  virtual Variant Place() const = 0;
  virtual void ReturnTo(const Variant& place) = 0;

 protected:
  ~KnowsItsPlace() = default;
};

// Whoever is led out of this scene now finds the screens that are open in the next one.
void TakeScreensAlong();
