/*
 * Replaces each less-than sign that could open markup, also one at the end, where further text
 * might complete it; the one in "a<5" stays.
 */
#include "core/texts/markup.h"

std::string PlainText(std::string_view typed) {
  constexpr std::string_view harmless = "0123456789 -=";  // markup never begins with these characters
  std::string plain;
  for (size_t i = 0; i < typed.size(); ++i) {
    if (typed[i] != '<' || (i + 1 < typed.size() && harmless.find(typed[i + 1]) != harmless.npos)) plain += typed[i];
    else plain += "＜";
  }
  return plain;
}
