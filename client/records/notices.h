#pragma once  // To show a player a floating message: SystemNotice
// To run a function in a player's client from the server: ClientCalled
#include "net/wire/said.h"

struct SystemNotice {
  enum Kind : int32_t { Scrolls = 1, Floats = 2, AnswersConsole = 99 };
  int32_t kind = Floats;
  std::string key;  // the key of a text, or the text itself
  std::vector<Variant> values;
  MESSAGE(SERVER_CUSTOMMSG_SYSINFO, kind, key, values);
};

// A console line that begins with @. The server sends it back as ClientCalled, and the client runs it.
struct CallClient {
  std::string line;
  COMMAND(CLIENT_CUSTOMMSG_CLIENT_GM, line);
};
struct ClientCalled {
  int32_t unused = 0;
  std::string line;
  MESSAGE(SERVER_CUSTOMMSG_CLIENT_GM, unused, line);
};
