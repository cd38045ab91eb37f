#pragma once  // To know the texts about a look: FacadeUICfgLoader
// To know the bonuses of a fashion level: FashionUpgradeExpCfgLoader
#include "core/config/loader_of.h"

// A look of the wardrobe: its text, and where to get it.
struct FacadeUICfg {
  NAMES(int, ID, "name_*");  // the ID of clothes, a weapon, wings, a mount, a mount's other look, a pet or an ally
  FIELD(int, FacadeType);
  NAMES(std::string, Describe, "text");
  FIELD(int, Type);          // 0: Path is a text; otherwise a link
  NAMES(std::string, Path, "Type=0: text | link");
};
using FacadeUICfgLoader = LoaderOf<FacadeUICfg, "facade_ui_cfg">;

struct FashionUpgradeExpCfg {  // a level of the player's fashion
  FIELD(int, ID);
  FIELD(int, UpgradeExp);              // the experience for the next level
  NAMES(std::string, Prop, "bonus,");  // all bonuses so far, packed; each level has the same properties
  std::vector<int64_t> Props() const;
};
using FashionUpgradeExpCfgLoader = LoaderOf<FashionUpgradeExpCfg, "fashion_upgrade_exp_cfg">;
