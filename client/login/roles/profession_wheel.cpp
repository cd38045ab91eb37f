/*
 * Turns the wheel from before_ to top_ over several frames. TurnTo only records the target, and
 * each Step moves on by the time of the frame. Angles are counted from first_, where the wheel
 * stands at 0 degrees.
 */
#include "login/roles/profession_wheel.h"

#include <algorithm>
#include <cmath>

#include "base/clock.h"

ProfessionWheel::ProfessionWheel(Ref<Node> wheel, Ref<Node> pictures, int first)
    : wheel_(std::move(wheel)),
      pictures_(std::move(pictures)),
      first_(first),
      top_(first),
      before_(first) {}

void ProfessionWheel::TurnTo(int place) {
  before_ = top_;
  top_ = place;
  // top_ is the target from now on, while turned_ counts up from 0 to the full way.
  turned_ = 0;
  turning_ = true;
}

void ProfessionWheel::Put(int place) {
  top_ = before_ = place;
  turning_ = false;
  Turn(float(top_ - first_) * DegreesEach);
}

void ProfessionWheel::ShowPlace(int place) {
  if (place >= top_ && place < top_ + Seen) return;
  // Turns just far enough to bring the place to the nearer edge. With top_ 3, place 6 gives 4, so
  // 4, 5 and 6 are visible. The clamp avoids empty space after the last picture.
  const int wanted = place < top_ ? place : place - (Seen - 1), last = first_ + std::max(0, Size() - Seen);
  TurnTo(std::clamp(wanted, first_, last));
}

int ProfessionWheel::PageFrom(bool forward) const {
  const int page = (top_ - first_) / Seen * Seen;
  // At offset 4 the page starts at 3: forward gives 6, back gives 3. At offset 3, back gives 0.
  const int place = page + (forward ? Seen : (top_ - first_) % Seen == 0 ? -Seen : 0);
  return place < 0 || place >= Size() ? -1 : first_ + place;
}

bool ProfessionWheel::Step() {
  if (!turning_) return false;
  const float way = float(top_ - before_) * DegreesEach;
  // Limited to the whole way, so the wheel stops exactly. Three places are 45 degrees and take
  // half a second.
  turned_ = std::min(turned_ + DegreesPerSecond * FrameClock::FrameTime(), std::abs(way));
  Turn(float(before_ - first_) * DegreesEach + std::copysign(turned_, way));
  if (turned_ < std::abs(way)) return false;
  turning_ = false;
  return true;
}

void ProfessionWheel::Turn(float degrees) {
  if (!wheel_ || !pictures_) return;
  wheel_->SetLocalEuler({0, 0, degrees});
  for (auto& picture : pictures_->Children()) picture->SetLocalEuler({0, 0, -degrees});
}
