#pragma once  // To put words with markup of our own into a text of the tables: Markup(words); all others are plain there
#include <string>
#include <vector>

#include "base/variant.h"

// What is filled into a text stands there as it was written: a player's name brings neither colours nor
// links nor letters as tall as the screen. Only words that the caller marks keep their markup.
Variant Markup(std::string words);

std::string PlainText(std::string_view typed);  // made harmless within marked-up texts
std::string FilledIn(const Variant& value);     // as it may stand in a text
