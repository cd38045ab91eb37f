#pragma once
#include "core/config/loader_of.h"

// The children of a married couple.
struct MarryBabyCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(std::string, ModelName);
  FIELD(std::string, Controller);
  FIELD(int, color);
  FIELD(int, NeddActive);
  FIELD(int, PropID);
  FIELD(int, ActiveID);
  FIELD(std::string, SkillBag);
  FIELD(int, Sex);
  FIELD(int, itemID);
};

class MarryBabyCfgLoader : public LoaderOf<MarryBabyCfg, "marry_baby_cfg"> {
 public:
  Row<MarryBabyCfg> GetItemInfoByID(int id) const { return GetConfig(id); }
};
