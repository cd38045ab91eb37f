#pragma once  // To know what the wardrobe says about a look, and what a level of fashion gives
#include "core/config/loader_of.h"

// A look of the wardrobe: what it says about it, and where one gets it.
struct FacadeUICfg {
  NAMES(int, ID, "name_*");  // of clothes, a weapon, wings, a mount or its other look, a pet, an ally
  FIELD(int, FacadeType);
  NAMES(std::string, Describe, "text");
  FIELD(int, Type);          // 0: Path is a text; else a link
  NAMES(std::string, Path, "Type=0: text | link");
};
using FacadeUICfgLoader = LoaderOf<FacadeUICfg, "facade_ui_cfg">;

struct FashionUpgradeExpCfg {  // a level of the player's fashion
  FIELD(int, ID);
  FIELD(int, UpgradeExp);              // towards the next one
  NAMES(std::string, Prop, "bonus,");  // all that it gives, packed; the same properties at each level
  std::vector<int64_t> Props() const;
};
using FashionUpgradeExpCfgLoader = LoaderOf<FashionUpgradeExpCfg, "fashion_upgrade_exp_cfg">;
