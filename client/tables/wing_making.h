#pragma once
#include <optional>

#include "core/config/loader_of.h"

// Wings that are made: classes by the wing's rank, of which some have a recipe for every profession.
struct WingCompoundCfg {
  FIELD(float, BaseRate);                        // 0.3: three in ten succeed
  NAMES(std::string, GetItem, "thing,");         // "20000041,20000043": one of these
  FIELD(int, ID);                                // the class
  FIELD(float, MaxLimitRate);                    // as far as feathers help
  NAMES(std::string, NeedItem, "thing,count;");  // "20210065,4;20210024,1": things and how many
  FIELD(std::string, NeedWing);                  // "1,1": a wing of that rank, and how many
  FIELD(int, Prof);
  NAMES(std::string, RankName, "text");
  NAMES(std::string, TypeName, "text");          // the key of the profession's name
  int WornFrom() const;                          // the level from which on he can wear whatever comes of it
};
class WingCompoundCfgLoader : public GroupsOf<WingCompoundCfg, "wing_compound_cfg"> {
 public:
  Row<WingCompoundCfg> GetConfig(int wingClass, int prof) const;  // the only one, or that of the profession
  std::vector<int> GetLargeClassList() const;
  std::vector<int> GetSmallClassList(int wingClass) const;  // professions; none where there is one recipe for all
  std::string GetRankName(int wingClass) const;  // lasting
  bool IsMixtureProf(int wingClass) const;  // it has a recipe for every profession
};

// What a pair of wings has by luck: up to two properties, each between two amounts.
struct WingRandomPropCfg {
  FIELD(int, ID);
  FIELD(int64_t, AddProp0);
  NAMES(std::string, AddProp1, "bonus,");  // the least and the most of the first one by luck,
  NAMES(std::string, AddProp2, "bonus,");  // and of the second
  FIELD(int64_t, Prop1And0);  // the same as numbers
  FIELD(int64_t, Prop1And1);
  FIELD(int64_t, Prop2And0);
  FIELD(int64_t, Prop2And1);

  void Init();
  std::vector<std::pair<int64_t, int64_t>> Ranges() const;  // those that it has
};
class WingRandomPropCfgLoader : public LoaderOf<WingRandomPropCfg, "wing_random_prop_cfg"> {};

// What a refining of worn wings takes, and between what it adds to a property.
struct WingRefineCfg {
  FIELD(int, ID);  // the Refine of the wings
  NAMES(std::string, AddProp1, "bonus,");  // the least and the most, packed
  NAMES(std::string, AddProp2, "bonus,");
  NAMES(std::string, NeedItem, "thing,count;");
  std::optional<std::pair<int, int>> RangeOf(int property) const;  // the second one counts before the first
};
using WingRefineCfgLoader = LoaderOf<WingRefineCfg, "wing_refine_cfg">;
