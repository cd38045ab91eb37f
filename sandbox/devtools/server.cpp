#include "base/log.h"
#include "base/text.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Server commands for the server itself: its clock, refused logins, and slow or lost connections.
ANSWERS {
  Word(
      "clock SECONDS: moves the server's clock; later steps that are due then run at once. 19:50: to the next such "
      "time",
      [](World& w, Args a) {
    const auto time = Split(a.Text(0), ':');
    if (time.size() < 2) return w.MoveClock(a.Long(0) * 1000);
    const int64_t wanted = (ParseInt(time[0]) * 60 + ParseInt(time[1])) * 60'000;
    w.MoveClock((wanted + LengthOfDay - w.Local(w.Now()) % LengthOfDay) % LengthOfDay);
  });
  Word("zone SECONDS: how far the server's local time is ahead of UTC", [](World& w, Args a) { w.zone = a.Int(0); });
  Word("refuse ERROR: answers every login with an error, with -1 none at all; 0 ends it",
      [](World& w, Args a) { w.refuse = a.Int(0); });
  Word("capacity COUNT: the players that fit into the world", [](World& w, Args a) { w.capacity = a.Int(0); });
  Word("delay MILLISECONDS: sends everything so much later",
      [](World& w, Args a) { w.delay = std::clamp(a.Int(0), 0, 60000); });
  Word("drop: the player's connection is lost", [](Player& p, Args) {
    if (p.client) p.client->Disconnect();
  });
  Word("lose COUNT: so many next changes of scene lose their connection half way",
      [](World& w, Args a) { w.losses = a.Int(0); });
  Word("dropall: every connection is lost, also of those who choose a role yet", [](World& w, Args) {
    for (Client* client : w.clients) client->Disconnect();
  });
  Word("losses: what players have lost for nothing, or got back and kept, since this was last asked",
      [](World& w, Args) {
    std::string all;
    for (const std::string& loss : std::exchange(w.unfair, {})) all += (all.empty() ? "" : "\n") + loss;
    return all;
  });
  Word("log: how many warnings and errors the server has written, and the last of them", [](World&, Args) {
    const LogCounts counts = CountedLogs();
    const std::string& last = counts.errors > 0 ? counts.lastError : counts.lastWarning;
    return Format("{0} warnings, {1} errors{2}", {counts.warnings, counts.errors, last.empty() ? "" : ": " + last});
  });
  Word("error CODE: shows the client an error", [](Player& p, Args a) { p.Error(a.Int(0)); });
}

}  // namespace sandbox
