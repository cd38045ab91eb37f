#pragma once  // To have a panel opened at a client, from the server: p.Send(OpenDialog{"OnlineRewardPanel"})
#include "net/wire/said.h"

struct OpenDialog {
  std::string panel;
  std::vector<Variant> values;  // with which it opens
  MESSAGE(SERVER_CUSTOMMSG_OPEN_DIALOG, panel, values);
};
