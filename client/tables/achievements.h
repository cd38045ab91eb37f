#pragma once  // To know the deeds of players, what each asks for and gives: AchievementMainCfgLoader
#include "core/config/loader_of.h"
#include "tables/items.h"

// What a player may achieve once.
struct AchievementMainCfg {
  static constexpr int Overview = 1, Untold = 8;  // of the large classes: 8 belongs to other screens

  FIELD(int, ID);
  FIELD(int, LargeClass);     // its tab
  FIELD(int, smallClass);     // from 1
  FIELD(int, subclass);       // its place in the list
  FIELD(int, AddPoint);
  FIELD(int, ConditionType);  // 0: listed on the overview
  FIELD(std::string, ConditionArgs);
  FIELD(std::string, title);
  FIELD(std::string, content);
  SOURCE_FIELD(std::string, AwardItemList);            // "20210001_5,-3_200"
  SOURCE_FIELD(std::string, OccupationAwardItemList);  // the same for one profession each: "1_20210001_5"
  FIELD(std::vector<DropItem>, AwardItems);
  FIELD(std::vector<DropItem>, OccupationsItems);

  void Init();
  std::optional<int> Target() const;  // none: its condition has more than two values
  std::vector<DropItem> AwardsFor(int profession) const;
};
class AchievementMainCfgLoader : public LoaderOf<AchievementMainCfg, "achievement_main_cfg"> {
 public:
  std::vector<int> GetLargeClassList() const;                // in the order of the table, as all of these
  std::vector<int> GetLargeClassList(int largeClass) const;  // the ids of its deeds
  std::vector<int> GetSmallClassList(int largeClass) const;
  Row<std::vector<DropItem>> GetDropList(int id) const;
};
