#pragma once  // To say how the player moves: RideMount, TakePose
#include "net/wire/said.h"

struct RideMount {
  bool rides = false;  // if he does already, he gets off all the same
  std::optional<int32_t> more;  // nobody here needs them
  std::optional<std::string> text;
  COMMAND(CLIENT_CUSTOMMSG_RIDE_MOUNT, rides, more, text);
};
struct TakePose {
  enum Pose : int32_t { Gathers, Stands, Fishes };
  Pose pose = Gathers;
  COMMAND(CLIENT_CUSTOMMSG_PICK_ACTION, pose);
};
