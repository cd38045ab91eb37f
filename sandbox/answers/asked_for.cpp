/*
 * Puts a request into words as one line, and keeps it in the player's list or, during a greedy
 * repeat, only counts whether it gave something.
 */
#include "sandbox/answers/asked_for.h"

#include <algorithm>
#include <stdexcept>

#include "sandbox/world/world.h"

namespace sandbox {

std::string AskedFor::Command::InWords() const {
  std::string words = answer;
  for (const Variant& value : values) {
    const std::string text = value.ToString();
    // Quotes keep an empty value visible and one with spaces whole: 3 and "a b" become 3 "a b".
    words += text.empty() || text.find(' ') != text.npos ? " \"" + text + '"' : " " + text;
  }
  std::ranges::replace(words, '\n', ' ');
  return words;
}

void AskedFor::Note(Command asked, const std::string& came) {
  constexpr size_t most = 500;
  latest = asked.InWords() + ": " + came;
  // A repeat leaves the list as it is. Otherwise equal number and values mean a known request;
  // beyond 500 different ones, new ones only show in `latest`.
  if (isGreedy) gains += !asked.forNothing.empty();
  else if (auto known = std::ranges::find(all, asked); known != all.end()) known->forNothing += asked.forNothing;
  else if (all.size() < most) all.push_back(std::move(asked));
}

void NeedNotes(const World& world) {
  if (!world.notesRequests) throw std::runtime_error("only a server with --traffic FILE notes the requests");
}

}  // namespace sandbox
