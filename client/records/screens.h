#pragma once  // To open a screen of the client from the server: ShowScreen
#include "net/wire/said.h"

struct ShowScreen {
  std::string panel;
  std::vector<Variant> values;  // the arguments of the panel
  MESSAGE(SERVER_CUSTOMMSG_OPEN_DIALOG, panel, values);
};
