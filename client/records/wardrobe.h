#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The pieces of fashion that a player has made his own. Each time gives as much as the first one.
struct Fashions : RecordOf<Fashions> {
  static constexpr int Most = 3;
  int32_t fashion = 0;
  int32_t times = 0;
  RECORD("fashion_rec", fashion, times);
};

struct FashionGains : RecordOf<FashionGains> {  // of all of them together, as AddedProperties
  std::string property;
  float value = 0;
  RECORD("fashion_prop_rec", property, value);
};

struct WearFashion {
  int32_t fashion = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, fashion);
};
struct TakeOffFashion {
  int32_t fashion = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_FASHION, fashion);
};
struct ShowFashion {
  bool isShown = true;
  COMMAND(CLIENT_CUSTOMMSG_REQ_HIDE_OR_SHOW_FASHION, isShown);
};
struct GiveToWardrobe {  // a piece from the bag becomes his own
  int32_t fashion = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, fashion);
};
struct ResolveFashions {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, things);
};
