#pragma once  // To open a screen of the player's from the server: ShowScreen
#include "net/wire/said.h"

struct ShowScreen {
  std::string panel;
  std::vector<Variant> values;  // for the panel, behind its name
  MESSAGE(SERVER_CUSTOMMSG_OPEN_DIALOG, panel, values);
};
