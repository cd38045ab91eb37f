#pragma once  // To say in a question what it takes, and out of which purse: GoldInWords({GoldFor(80)}), "80 bound gold"
#include "core/texts/language.h"
#include "things/things.h"

// Of one purse, or of both, bound gold first: "45 bound gold and 5 gold".
inline std::string GoldInWords(const Things& price) {
  const char* text = price.size() > 1                          ? "gold_of_both"
      : price.front().thing == ThingOf(CapitalType::BoundGold) ? "gold_bound"
                                                               : "gold_free";
  return GameItemUtil::GetLanguageThenFormat(text, {price.front().count, price.back().count});
}
