#pragma once  // To know how strong his meridians are: Meridians; to make the player himself stronger: SpendPoints, StrengthenMeridian, TakeGrade, UseFullJade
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
  int32_t help = 0;  // an item that brings luck
  COMMAND(CLIENT_CUSTOMMSG_REQ_PULSE_STRONG, meridian, help);
};
struct ReflectOnMeridian {
  int32_t meridian = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_PULSE_UNDERSTAND, meridian);
};

struct TakeGrade {
  COMMAND(CLIENT_CUSTOMMSG_PROMOTE_GRADE);
};  // the next one

struct UseFullJade {
  ThingPlace jade;
  int32_t way = 0;  // of those that its row has
  COMMAND(CLIENT_CUSTOMMSG_REQ_USE_EXPJADE, jade, way);
};
