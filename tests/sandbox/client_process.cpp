// The program that ClientProcess starts.
#include <poll.h>
#include <unistd.h>

#include <iostream>

#include "base/text.h"
#include "tests/sandbox/client.h"
#include "tests/sandbox/real_client.h"

static std::string Do(const RealClient& client, const std::string& line) {
  // Without a blank, both bounds become the length of the line: for "state", `blank` is 5 and
  // `rest` is empty.
  const size_t blank = std::min(line.find(' '), line.size());
  const std::string word = line.substr(0, blank), rest = line.substr(std::min(blank + 1, line.size()));
  if (word == "state") return client.State();
  if (word == "seen") return client.Seen(ParseLong(rest));
  if (word == "errors") return std::to_string(CountedLogs().errors);
  // Commands without a result return an empty text, and the reader still gets the empty line that
  // ends an answer.
  if (word == "gm") return NetworkManager::SendGMCommand(rest), "";
  if (word == "walk") {
    const auto place = Split(rest, ' ');
    return RealClient::Walk(ParseDouble(place.at(0)), ParseDouble(place.at(1))), "";
  }
  return "no word " + word;
}

int RunClient(int port, const std::string& role) {
  RealClient client(port, role);
  constexpr int FrameTime = 5;
  std::string received;
  for (;;) {
    pollfd input{0, POLLIN, 0};
    // Input cuts the wait short, but a frame follows in either case, so the connection lives on
    // while nobody asks.
    if (poll(&input, 1, FrameTime) == 1) {
      char buffer[4096];
      const ssize_t size = read(0, buffer, sizeof buffer);
      if (size <= 0) return 0;
      received.append(buffer, size);
    }
    client.Frame(FrameTime / 1000.0);
    // One read can bring several lines or part of one. An unfinished line stays in `received`
    // until its end comes.
    for (size_t end; (end = received.find('\n')) != received.npos; received.erase(0, end + 1))
      std::cout << Do(client, received.substr(0, end)) << "\n\n" << std::flush;
  }
}
