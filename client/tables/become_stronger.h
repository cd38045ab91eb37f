#pragma once
#include "core/config/loader_of.h"

// Areas in which players can gain power, with the goals of each.
ENUM(StrengthArea, Equipment = 1, Suits, Enhancement, Grade, Wings, Runes, Beauties, Mount, GodWeapons, Gems, KingRing,
    SpeedRing, Styles);
struct TobestrongCfg {
  FIELD(int, BeStrongType);              // a StrengthArea
  NAMES(int, hyperlinkevent, "link");
  NAMES(std::string, icon, "picture");
  FIELD(int, ID);
  NAMES(std::string, language, "text");  // a key: the advice
  FIELD(std::vector<std::vector<int>>, typeList);  // the goals: "4,3,1;6,4,2"
};
class TobestrongCfgLoader : public LoaderOf<TobestrongCfg, "tobestrong_cfg", &TobestrongCfg::ID,
                                TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  std::vector<Row<TobestrongCfg>> GetList() const;
};
