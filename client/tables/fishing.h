#pragma once  // What can be caught, and what it does to the line: FishGameCfgLoader
#include "core/config/loader_of.h"

struct FishGameCfg {
  FIELD(int, ID);
  // what one sees before it bites: the texts "fish_condition_ID", in this order
  FIELD(std::vector<int>, condition);
  FIELD(std::vector<int>, Receivingpole);   // and how it was landed
  FIELD(int, Receivingpole1);
  FIELD(int, Receivingpole2);
  FIELD(int, Receivingpole3);
  NAMES(std::string, Item, "thing,count");  // "20271011,1"
  FIELD(int, probability);                  // its share of all bites; the server alone reads it
};
using FishGameCfgLoader = LoaderOf<FishGameCfg, "fishgame_cfg">;

struct FishPublicCfg {
  static constexpr int Company = 5;  // the row for each companion at the water
  FIELD(int, ID);
  FIELD(std::string, Property);
  FIELD(std::string, Value);  // "5%"
  int Percent() const { return ParseInt(std::string_view(Value).substr(0, Value.find('%'))); }
};
using FishGamePublicLoader = LoaderOf<FishPublicCfg, "fishgame_public">;
