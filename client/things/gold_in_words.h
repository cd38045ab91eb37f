#pragma once  // To say what something takes, and out of which purse: GoldInWords({GoldFor(80)}), "80 bound gold"
#include "core/texts/language.h"
#include "things/things.h"

// No text says "gold" by itself where bound gold may pay. It gets these words instead; for a number alone the coin
// before it changes, see ShowCost.
//
// Of one purse, or of both, bound gold first: "45 bound gold and 5 gold".
inline std::string GoldInWords(const Things& price) {
  using enum CapitalType;
  const int purse = price.front().thing;
  const char* text = price.size() > 1   ? "gold_of_both"
      : purse == ThingOf(BoundGold)     ? "gold_bound"
      : purse == ThingOf(Gold)          ? "gold_free"
                                        : nullptr;
  return text ? GameItemUtil::GetLanguageThenFormat(text, {price.front().count, price.back().count})
              : Format("{0} {1}", {price.front().count, GameItemUtil::GetItemName(purse)});
}
// What is taken later, each time: nobody knows yet out of which one. "20 gold, bound gold first"
inline std::string GoldLater(int64_t price) { return GameItemUtil::GetLanguageThenFormat("gold_later", {price}); }
