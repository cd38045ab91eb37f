#pragma once  // To tell a player something that floats over his screen: SystemNotice; consoles and the client's own words: CallClient
#include "net/wire/said.h"

struct SystemNotice {
  enum Kind : int32_t { Scrolls = 1, Floats = 2, AnswersConsole = 99 };
  int32_t kind = Floats;
  std::string key;  // of a text, or the text itself
  std::vector<Variant> values;
  MESSAGE(SERVER_CUSTOMMSG_SYSINFO, kind, key, values);
};

// A line that was typed into the console for the client: the server has it run there.
struct CallClient {
  std::string line;
  COMMAND(CLIENT_CUSTOMMSG_CLIENT_GM, line);
};
struct ClientCalled {
  int32_t unused = 0;
  std::string line;
  MESSAGE(SERVER_CUSTOMMSG_CLIENT_GM, unused, line);
};
