#pragma once  // To say what something takes, and out of which purse: GoldInWords({GoldFor(80)}), "80 bound gold"
#include "core/texts/language.h"
#include "things/things.h"

// No text says "gold" by itself where bound gold may pay. It gets these words instead; for a number alone the coin
// before it changes, see ShowCost.
//
// Of each purse its part: "45 bound gold and 5 gold".
inline std::string WithAnother(const std::string& some, const std::string& other) {  // "this and that"
  return some.empty() ? other : GameItemUtil::GetLanguageThenFormat("this_and_that", {some, other});
}
inline std::string GoldInWords(const Things& price) {
  using enum CapitalType;
  std::string words;
  for (auto [purse, count] : price) {
    const char* text = purse == ThingOf(BoundGold) ? "gold_bound" : purse == ThingOf(Gold) ? "gold_free" : nullptr;
    words = WithAnother(words, text ? GameItemUtil::GetLanguageThenFormat(text, {count})
                                    : Format("{0} {1}", {count, GameItemUtil::GetItemName(purse)}));
  }
  return words;
}
