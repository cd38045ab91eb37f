/*
 * Lets tests and developers disturb the server on purpose and ask how it fared. Several commands
 * only set a field of the world, which keeps its value for the code that reads it; others act at
 * once on the clock or on connections. Those that take a Player concern that player alone.
 */
#include "base/log.h"
#include "base/text.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Server commands for the server itself: its clock, refused logins, and slow or lost connections.
ANSWERS {
  Word(
      "clock SECONDS: moves the server's clock, and runs all steps that are due by then; 19:50 moves it to the next "
      "such time",
      [](World& w, Args a) {
    const auto time = Split(a.Text(0), ':');
    // Without a colon the number is a distance from now, in seconds, while the clock counts
    // milliseconds.
    if (time.size() < 2) return w.MoveClock(a.Long(0) * 1000);
    const int64_t wanted = (ParseInt(time[0]) * 60 + ParseInt(time[1])) * 60'000;
    // At 20:00, 19:50 is ten minutes back; adding a day makes that 23 hours and 50 minutes ahead.
    // The outer remainder turns a full day into 0, so the clock stays if it is exactly 19:50 now.
    w.MoveClock((wanted + LengthOfDay - w.Local(w.Now()) % LengthOfDay) % LengthOfDay);
  });
  Word("zone SECONDS: sets by how much the server's local time is ahead of UTC",
      [](World& w, Args a) { w.zone = a.Int(0); });
  Word("refuse ERROR: answers every login with an error; -1 doesn't answer, 0 ends it",
      [](World& w, Args a) { w.refuse = a.Int(0); });
  Word("capacity COUNT: sets how many players can be online", [](World& w, Args a) { w.capacity = a.Int(0); });
  Word("delay MILLISECONDS: delays everything that the server sends",
      [](World& w, Args a) { w.delay = std::clamp(a.Int(0), 0, 60000); });
  Word("drop: closes the player's connection", [](Player& p, Args) {
    // A player can be in the world without a connection.
    if (p.client) p.client->Disconnect();
  });
  Word("lose COUNT: closes the connection in the middle of the next COUNT changes of scene",
      [](World& w, Args a) { w.losses = a.Int(0); });
  Word("dropall: closes all connections, also of players who still choose a role", [](World& w, Args) {
    for (Client* client : w.clients) client->Disconnect();
  });
  Word(
      "losses: returns what players have lost for nothing, or have kept after they got the price back, since the last "
      "call",
      [](World& w, Args) {
    std::string all;
    // Takes the list away while reading it, so the next call starts with an empty one.
    for (const std::string& loss : std::exchange(w.unfair, {})) all += (all.empty() ? "" : "\n") + loss;
    return all;
  });
  Word("log: returns how many warnings and errors the server has logged, and the latest of them", [](World&, Args) {
    const LogCounts counts = CountedLogs();
    // An error goes before a warning, even if the warning came later.
    const std::string& last = counts.errors > 0 ? counts.lastError : counts.lastWarning;
    return Format("{0} warnings, {1} errors{2}", {counts.warnings, counts.errors, last.empty() ? "" : ": " + last});
  });
  Word("error CODE: shows the player an error", [](Player& p, Args a) { p.Error(a.Int(0)); });
}

}  // namespace sandbox
