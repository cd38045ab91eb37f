#pragma once
#include <algorithm>
#include <string_view>

#include "records/letters.h"

// Returns how many letters of a player have a title or a text that begins like this.
inline int CountLetters(sandbox::Player& player, std::string_view begin) {
  int count = 0;
  for (const Letters& letter : Letters::Of(player))
    count += letter.title.starts_with(begin) || letter.text.starts_with(begin);
  return count;
}
