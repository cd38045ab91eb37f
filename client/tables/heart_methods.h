#pragma once
#include <array>

#include "core/config/loader_of.h"

// A heart method: a passive skill for who knows certain fighting styles.
struct HeartMethodCfg {
  FIELD(int, Heart_Method);  // also the id of the skill
  FIELD(int, Tricks_1);
  FIELD(int, Tricks_2);
  FIELD(int, Tricks_3);
  FIELD(int, Tricks_4);
  FIELD(std::vector<int>, TrickList);  // the styles by their places; 0 for none
  void Init();
};
class HeartMethodCfgLoader : public LoaderOf<HeartMethodCfg, "heart_method_cfg", &HeartMethodCfg::Heart_Method> {
 public:
  std::vector<int> GetHeartList() const;
};

struct HeartUpCfg {  // what another place for one costs
  FIELD(int, HeartLevelUp);  // the places that there are
  FIELD(int, ItemID);
};
using HeartUpCfgLoader = LoaderOf<HeartUpCfg, "heart_up_cfg", &HeartUpCfg::HeartLevelUp>;
