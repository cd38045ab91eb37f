#pragma once
#include <array>

#include "core/config/loader_of.h"

// A passive skill for players who know certain fighting styles.
struct HeartMethodCfg {
  NAMES(int, Heart_Method, "skill");   // the ID of the method and of its skill
  NAMES(int, Tricks_1, "style");
  NAMES(int, Tricks_2, "style");
  NAMES(int, Tricks_3, "style");
  NAMES(int, Tricks_4, "style");
  FIELD(std::vector<int>, TrickList);  // the styles by their places; 0: none
  void Init();
};
class HeartMethodCfgLoader : public LoaderOf<HeartMethodCfg, "heart_method_cfg", &HeartMethodCfg::Heart_Method> {
 public:
  std::vector<int> GetHeartList() const;
};

struct HeartUpCfg {  // the price of another place for a passive
  FIELD(int, HeartLevelUp);  // the number of places
  NAMES(int, ItemID, "thing");
};
using HeartUpCfgLoader = LoaderOf<HeartUpCfg, "heart_up_cfg", &HeartUpCfg::HeartLevelUp>;
