#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The clothes that the player has added to the wardrobe. Adding the same ones again gives the same bonus again.
struct Fashions : RecordOf<Fashions> {
  static constexpr int Most = 3;
  int32_t fashion = 0;
  int32_t times = 0;
  RECORD("fashion_rec", fashion, times);
};

struct FashionGains : RecordOf<FashionGains> {  // the bonuses of all clothes together, as in AddedProperties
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
struct GiveToWardrobe {  // adds a piece from the bag to the wardrobe
  int32_t fashion = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, fashion);
};
struct ResolveFashions {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, things);
};
