#pragma once
#include <optional>

#include "core/config/loader_of.h"

// Recipes for wings. Wings are grouped into classes by rank; some classes have a recipe for each profession.
struct WingCompoundCfg {
  FIELD(float, BaseRate);                        // the chance of success: 0.3 is 30 %
  NAMES(std::string, GetItem, "thing,");         // the player gets one of these: "20000041,20000043"
  FIELD(int, ID);                                // the class
  FIELD(float, MaxLimitRate);                    // the highest chance that feathers can reach
  NAMES(std::string, NeedItem, "thing,count;");  // items and counts: "20210065,4;20210024,1"
  FIELD(std::string, NeedWing);                  // the rank and number of wings needed: "1,1"
  FIELD(int, Prof);
  NAMES(std::string, RankName, "text");
  NAMES(std::string, TypeName, "text");          // the key of the profession's name
  int WornFrom() const;                          // the level at which the player can wear all possible results
};
class WingCompoundCfgLoader : public GroupsOf<WingCompoundCfg, "wing_compound_cfg"> {
 public:
  // The class's only recipe, or the one for the profession.
  Row<WingCompoundCfg> GetConfig(int wingClass, int prof) const;
  std::vector<int> GetLargeClassList() const;
  std::vector<int> GetSmallClassList(int wingClass) const;  // the professions; empty if there is one recipe for all
  std::string GetRankName(int wingClass) const;  // lasting
  bool IsMixtureProf(int wingClass) const;  // true if there is a recipe for each profession
};

// The random properties of wings: up to two, each between two amounts.
struct WingRandomPropCfg {
  FIELD(int, ID);
  FIELD(int64_t, AddProp0);
  NAMES(std::string, AddProp1, "bonus,");  // the lowest and highest amount of the first random property
  NAMES(std::string, AddProp2, "bonus,");  // the same for the second one
  FIELD(int64_t, Prop1And0);  // AddProp1 and AddProp2 as numbers
  FIELD(int64_t, Prop1And1);
  FIELD(int64_t, Prop2And0);
  FIELD(int64_t, Prop2And1);

  void Init();
  std::vector<std::pair<int64_t, int64_t>> Ranges() const;  // without empty ones
};
class WingRandomPropCfgLoader : public LoaderOf<WingRandomPropCfg, "wing_random_prop_cfg"> {};

// The price of refining worn wings, and the range that it adds to each property.
struct WingRefineCfg {
  FIELD(int, ID);  // the wings' column Refine
  NAMES(std::string, AddProp1, "bonus,");  // the lowest and highest amount, packed
  NAMES(std::string, AddProp2, "bonus,");
  NAMES(std::string, NeedItem, "thing,count;");
  std::optional<std::pair<int, int>> RangeOf(int property) const;  // looks at AddProp2 before AddProp1
};
using WingRefineCfgLoader = LoaderOf<WingRefineCfg, "wing_refine_cfg">;
