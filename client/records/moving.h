#pragma once  // To move a player: RideMount, TakePose, LeapTo, TravelAtOnce
// To tell the server whom the player targets: AimAt, ComeUpTo
#include "net/wire/said.h"

struct RideMount {
  bool rides = false;  // ignored if the player is riding already: the player gets off then
  std::optional<int32_t> more;  // not used here
  std::optional<std::string> text;
  COMMAND(CLIENT_CUSTOMMSG_RIDE_MOUNT, rides, more, text);
};
struct TakePose {
  enum Pose : int32_t { Gathers, Stands, Fishes };
  Pose pose = Gathers;
  COMMAND(CLIENT_CUSTOMMSG_PICK_ACTION, pose);
};

// ---- movement reports

// A MovementMode and its values: see client/entity/movement.
struct TellMovement {
  std::vector<Variant> movement;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_MOVE, movement);
};
struct SomebodyMoves {
  int64_t who = 0;
  std::vector<Variant> movement;
  MESSAGE(SERVER_CUSTOMMSG_MOVE, who, movement);
};
struct SomebodyIsPut {  // moves a character there at once
  enum What : int32_t { Place = 1, Orient = 2, PlaceAndOrient = 3 };
  int64_t who = 0;
  int32_t what = PlaceAndOrient;
  std::vector<float> values;  // x, y, z, or the orientation, or both
  MESSAGE(SERVER_CUSTOMMSG_RELOCATE, who, what, values);
};
struct SomebodyTurns {
  int64_t who = 0;
  float from = 0, to = 0, speed = 0;  // in radians, and radians per second
  MESSAGE(SERVER_CUSTOMMSG_ROTATE, who, from, to, speed);
};
struct ActionBegins {
  int64_t who = 0;
  int32_t skill = 0, action = 0;
  MESSAGE(SERVER_CUSTOMMSG_PLAY_SKILL_ACTION, who, skill, action);
};
struct ActionEnds {
  int64_t who = 0;
  MESSAGE(SERVER_CUSTOMMSG_STOP_SKILL_ACTION, who);
};

// ---- jumps and flights

struct TravelAtOnce {
  float x = 0, y = 0, z = 0, orient = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_TRANSMIT, x, y, z, orient);
};
struct TravelEnds {
  bool isThere = false;
  MESSAGE(SERVER_CUSTOMMSG_TASK_TRANSMIT_RESULT, isThere);
};
struct LeapTo {
  float x = 0, y = 0, z = 0, orient = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_POSITION, x, y, z, orient);
};

// ---- targets

struct AimAt {
  int64_t who = 0;  // 0: nobody
  COMMAND(CLIENT_CUSTOMMSG_SELECT_TARGET, who);
};
struct ComeUpTo {
  int64_t who = 0;
  COMMAND(CLIENT_CUSTOMMSG_SELECT, who);
};
