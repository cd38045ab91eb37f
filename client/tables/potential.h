#pragma once
#include "core/config/loader_of.h"

// What a point of one of the four base values adds to other properties.
struct RolePropertyConversionCfg {
  FIELD(std::string, Base);             // "Str", "Agi", "Phy" or "Wit"
  NAMES(std::string, DesProp, "text");  // the property that increases, such as "MaxHP"
  FIELD(int, ID);
  FIELD(float, Mul);
  FIELD(int, Prof);                     // 0: for all
  FIELD(int, Type);
};
class RolePropertyConversionCfgLoader : public LoaderOf<RolePropertyConversionCfg, "role_property_conversion_cfg"> {
 public:
  // By the property that increases.
  TableOf<std::string, Row<RolePropertyConversionCfg>> GetValueForPropId(int profession) const;
};
