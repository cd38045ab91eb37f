#pragma once  // To ask the server for its time or another scene: AskServerTime, SwitchScene
// To run a server command: RunServerCommand
#include "net/wire/said.h"

// ---- general requests

struct RunServerCommand {  // such as "set Level 30"
  std::string words;
  COMMAND(CLIENT_CUSTOMMSG_GM, words);
};
struct SwitchScene {
  int32_t scene = 0;
  std::optional<int32_t> line;
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_SCENE, scene, line);
};
struct EndPlay {
  COMMAND(CLIENT_CUSTOMMSG_LOGOUT);
};  // returns to the choice of a role

// ---- the server's time and opening day

struct AskServerTime {
  int64_t asked = 0;  // the client's time; the answer repeats it
  COMMAND(CLIENT_CUSTOMMSG_QUERY_SERVER_TIME, asked);
};
struct ServerTime {
  int64_t asked = 0, now = 0;  // in milliseconds since 1970
  int32_t zone = 0;  // the server's time zone in seconds ahead of UTC
  MESSAGE(SERVER_CUSTOMMSG_SEND_SERVER_TIME, asked, now, zone);
};
struct AskOpeningDay {
  COMMAND(CLIENT_CUSTOMMSG_OPEN_SERVER_TIME);
};
struct OpeningDay {
  double date = 0;  // in days since 30 December 1899
  int32_t days = 0;  // how many days it has been open
  MESSAGE(SERVER_CUSTOMMSG_OPEN_SERVER_TIME, date, days);
};

// ---- moving to a shared server and back

struct GoToCrossServer {
  std::string host;
  int32_t port = 0;
  std::string login;
  MESSAGE(SERVER_CUSTOMMSG_CROSS_TRANSFER, host, port, login);
};
struct LeaveCrossServer {
  MESSAGE(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK);
};

// ---- virtual records: the client stores them, the server sends them in pieces

struct VirtualRows {
  std::string record;
  int32_t first = 0, columns = 0;
  std::vector<Variant> values;  // row by row
  MESSAGE(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, record, first, columns, values);
};
struct LastVirtualRows {  // the last piece; rows after it are removed
  std::string record;
  int32_t first = 0, columns = 0;
  std::vector<Variant> values;
  MESSAGE(SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH, record, first, columns, values);
};
struct NoVirtualRows {
  std::string record;
  MESSAGE(SERVER_CUSTOMMSG_VIRTUAL_RECORD_CLEAR, record);
};
