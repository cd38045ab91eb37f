/*
 * Keeps the action that is running in `now_` and counts changes of origin in `steps`, by which
 * GoOn notices that the player has begun something else.
 */
#include "ui/buttons/begun.h"

Begun Begun::now_;

static int steps = 0;  // each by another button or question than the one before
static Weak<Object> latest;

// `outer_` copies `now_` before it is overwritten, and the destructor puts it back, so steps can
// be nested.
Begun::Step::Step(const Ref<Object>& by, std::function<void()> again) : outer_(now_) {
  if (!latest.SameOrigin(by)) ++steps;
  latest = by;
  now_.by_ = by;
  now_.again_ = std::move(again);
  now_.steps_ = steps;
}
Begun::Step::~Step() { now_ = std::move(outer_); }

Begun Begun::Agreed() const {
  Begun agreed = *this;
  agreed.steps_ = steps;
  return agreed;
}
// A higher count is accepted if the latest step came from the same origin.
void Begun::GoOn() const { if (again_ && (steps_ == steps || latest.SameOrigin(by_))) again_(); }
