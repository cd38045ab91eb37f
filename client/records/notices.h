#pragma once  // To show a player a floating message: SystemNotice
// To run a client command from the server: CallClient
#include "net/wire/said.h"

struct SystemNotice {
  enum Kind : int32_t { Scrolls = 1, Floats = 2, AnswersConsole = 99 };
  int32_t kind = Floats;
  std::string key;  // the key of a text, or the text itself
  std::vector<Variant> values;
  MESSAGE(SERVER_CUSTOMMSG_SYSINFO, kind, key, values);
};

// A line for the client that was typed into the server's console. The server sends it to the client, which runs it.
struct CallClient {
  std::string line;
  COMMAND(CLIENT_CUSTOMMSG_CLIENT_GM, line);
};
struct ClientCalled {
  int32_t unused = 0;
  std::string line;
  MESSAGE(SERVER_CUSTOMMSG_CLIENT_GM, unused, line);
};
