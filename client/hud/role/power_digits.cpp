/*
 * Splits a number into its decimal characters and shows one per cell. Show stores them for
 * ShowDigit, which the list uses as its handler.
 */
#include "hud/role/power_digits.h"

#include "hud/role/rows_room.h"

REGISTER(CityPanelFightPowerCell);
REGISTER(PowerDigits);

void PowerDigits::Show(const Ref<LoopHorizontalScrollView>& list, int64_t power, bool immediate) {
  if (!list) return;
  digits_ = std::to_string(power);
  immediate_ = immediate;
  list->SetHandler({this, &PowerDigits::ShowDigit});
  FitToCells(*list, digits_.size(), digits_.size());
  list->Resume(int(digits_.size()));
}

void PowerDigits::ShowDigit(Ref<LoopViewPoolCell> cell, int index) {
  Ref<NewNumberTrunView> wheel = cell->node->GetBelow<NewNumberTrunView>();
  if (!wheel || index >= int(digits_.size())) return;
  // A minus sign takes a cell of its own and shows as 0.
  const int digit = digits_[size_t(index)] == '-' ? 0 : digits_[size_t(index)] - '0';
  // The second argument grows with the place: 10 for the first digit, 50 for the fifth.
  wheel->PlayMoveNumber(digit, immediate_ ? 0 : 10.0f * float(index + 1));
}
