/*
 * Runs each line of text that arrives as a server command, in the name of the player with the
 * highest login number. A piece of data may hold several lines or part of one; the unfinished rest
 * waits in received_.
 */
#include "sandbox/server/word_line.h"

#include "base/text.h"
#include "sandbox/answers/table.h"

namespace sandbox {

std::string SayAsLatest(World& world, const std::string& words) {
  // Stays null if nobody is playing, and Say gets it like that.
  Player* latest = nullptr;
  for (const Ref<Player>& role : world.accounts.Playing())
    if (!latest || role->loginNumber > latest->loginNumber) latest = role.get();
  return Say(world, latest, words);
}

void WordLine::OnReceived(std::span<const uint8_t> bytes) {
  constexpr size_t LongestLine = 65536;
  received_.append(bytes.begin(), bytes.end());
  for (size_t end; (end = received_.find('\n')) != received_.npos; received_.erase(0, end + 1)) {
    if (received_.find(" HTTP/") < end) return Disconnect();  // sent by a web page in somebody's browser
    std::string answer(Trim(SayAsLatest(world_, received_.substr(0, end))));
    // An empty answer is sent as the empty line alone.
    answer = ReplaceAll(std::move(answer), "\n\n", "\n") + (answer.empty() ? "\n" : "\n\n");
    SendBytes({answer.begin(), answer.end()}, 0);
  }
  if (received_.size() > LongestLine) Disconnect();
}

}  // namespace sandbox
