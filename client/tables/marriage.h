#pragma once
#include "core/config/loader_of.h"

// The three grades of a wedding: what one costs, and what the couple gets.
struct MarryMainCfg {
  FIELD(int, ID);
  FIELD(int, Intimacy);
  FIELD(std::string, Coin);
  FIELD(int, Level);
  FIELD(std::string, item);  // ids, "20310009;20210001"
};
class MarryMainCfgLoader : public LoaderOf<MarryMainCfg, "marry_main_cfg"> {};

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
