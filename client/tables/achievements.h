#pragma once  // To know the achievements, what each asks for and gives: AchievementMainCfgLoader
#include "base/enum_names.h"
#include "core/config/loader_of.h"
#include "tables/items.h"

// The kinds of conditions. Some have two values: a kind and a count.
ENUM(Deed,
    Points,       // achievement points; these achievements are listed on the overview
    Level,
    Story,        // a quest done; the second value is always 1
    Power,
    Errands,      // bounties, spying and guild errands done
    Victories,    // events won
    GreatBeasts,  // bosses defeated
    Friends,
    Worn,         // pieces worn, of a quality or better
    Titles, Pets, Allies,
    Mount,        // the stage of a mount
    Guild,
    Duels,        // duels won
    Forged,       // pieces forged to a level
    Skills,       // skills learned
    Beasts,       // monsters of any kind defeated
    Silver,       // silver spent
    // Battles between two teams; these have a book of their own.
    Battles = 101, BattlesWon, RivalsFelled, TowersDown, Unhurt);

// An achievement. Each player gets it once.
struct AchievementMainCfg {
  // Large classes: the overview, and achievements that other screens show.
  static constexpr int Overview = 1, Untold = 8;

  FIELD(int, ID);
  FIELD(int, LargeClass);  // the tab
  FIELD(int, smallClass);  // the group within the tab, from 1
  FIELD(int, subclass);  // the position in the list
  FIELD(int, AddPoint);
  FIELD(Deed, ConditionType);
  FIELD(std::string, ConditionArgs);
  NAMES(std::string, title, "text");
  NAMES(std::string, content, "text");
  NAMES(std::string, AwardItemList, "prize_count,");  // "20210001_5,-3_200"
  // the same for a single profession: "1_20210001_5"
  NAMES(std::string, OccupationAwardItemList, "profession_prize_count,");
  FIELD(std::vector<DropItem>, AwardItems);
  FIELD(std::vector<DropItem>, OccupationsItems);

  void Init();
  std::optional<int> Target() const;  // none if the condition has more than two values
  std::vector<DropItem> AwardsFor(int profession) const;
};
class AchievementMainCfgLoader : public LoaderOf<AchievementMainCfg, "achievement_main_cfg"> {
 public:
  std::vector<int> GetLargeClassList() const;  // in the order of the table, as for the functions below
  std::vector<int> GetLargeClassList(int largeClass) const;  // the IDs of its achievements
  std::vector<int> GetSmallClassList(int largeClass) const;
  Row<std::vector<DropItem>> GetDropList(int id) const;
};
