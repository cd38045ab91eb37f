#pragma once  // To know the levels of a player's meridians: Meridians
// To make the player's character stronger: SpendPoints, StrengthenMeridian, TakeGrade, UseFullJade
#include "net/wire/said.h"
#include "records/rows.h"

struct PointsInto {
  std::string value;  // "StrAdd", "AgiAdd", "PhyAdd" or "WitAdd"
  HowMany points;
  WIRE(value, points);
};
struct SpendPoints {
  std::vector<PointsInto> points;
  COMMAND(CLIENT_CUSTOMMSG_PROP_POINT, points);
};

struct Meridians : RecordOf<Meridians> {
  int32_t meridian = 0, level = 0, open = 0;
  RECORD("pulse_rec", meridian, level, open);
};
struct StrengthenMeridian {
  int32_t meridian = 0;
  int32_t help = 0;  // an item that improves the chance
  COMMAND(CLIENT_CUSTOMMSG_REQ_PULSE_STRONG, meridian, help);
};
struct ReflectOnMeridian {
  int32_t meridian = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_PULSE_UNDERSTAND, meridian);
};

struct TakeGrade {
  COMMAND(CLIENT_CUSTOMMSG_PROMOTE_GRADE);
};  // raises the player to the next grade

struct UseFullJade {
  ThingPlace jade;
  int32_t way = 0;  // the index in the row's list of ways
  COMMAND(CLIENT_CUSTOMMSG_REQ_USE_EXPJADE, jade, way);
};
