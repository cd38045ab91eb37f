#pragma once  // To know what can be caught, and how each catch pulls the line: FishGameCfgLoader
#include "core/config/loader_of.h"

struct FishGameCfg {
  FIELD(int, ID);
  // the signs before it bites, in this order: the texts "fish_condition_ID"
  FIELD(std::vector<int>, condition);
  FIELD(std::vector<int>, Receivingpole);   // how it must be landed
  FIELD(int, Receivingpole1);
  FIELD(int, Receivingpole2);
  FIELD(int, Receivingpole3);
  NAMES(std::string, Item, "thing,count");  // "20271011,1"
  FIELD(int, probability);                  // its share of all bites; only the server uses it
};
using FishGameCfgLoader = LoaderOf<FishGameCfg, "fishgame_cfg">;

struct FishPublicCfg {
  static constexpr int Company = 5;  // the row with the bonus for each companion at the water
  FIELD(int, ID);
  FIELD(std::string, Property);
  FIELD(std::string, Value);  // "5%"
  int Percent() const { return ParseInt(std::string_view(Value).substr(0, Value.find('%'))); }
};
using FishGamePublicLoader = LoaderOf<FishPublicCfg, "fishgame_public">;
