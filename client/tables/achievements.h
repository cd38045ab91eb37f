#pragma once  // To know the deeds of players, what each asks for and gives: AchievementMainCfgLoader
#include "base/enum_names.h"
#include "core/config/loader_of.h"
#include "tables/items.h"

// The kinds of conditions. Three have two values: which, and how many.
ENUM(Deed,
    Points,       // of all other deeds: listed on the overview
    Level,
    Story,        // a task, 1
    Power,
    Errands,      // bounties, spying, for the guild
    Victories,    // in events
    GreatBeasts,  // felled
    Friends,
    Worn,         // of a quality or better, so many pieces
    Titles, Pets, Allies,
    Mount,        // its stage
    Guild,
    Duels,        // won
    Forged,       // to a level, so many pieces
    Skills,       // known
    Beasts,       // felled, of any kind
    Silver,       // spent
    Battles = 101, BattlesWon, RivalsFelled, TowersDown, Unhurt);  // between two teams, which have a book of their own

// What a player may achieve once.
struct AchievementMainCfg {
  static constexpr int Overview = 1, Untold = 8;  // of the large classes: 8 belongs to other screens

  FIELD(int, ID);
  FIELD(int, LargeClass);  // its tab
  FIELD(int, smallClass);  // from 1
  FIELD(int, subclass);  // its place in the list
  FIELD(int, AddPoint);
  FIELD(Deed, ConditionType);
  FIELD(std::string, ConditionArgs);
  NAMES(std::string, title, "text");
  NAMES(std::string, content, "text");
  NAMES(std::string, AwardItemList, "prize_count,");  // "20210001_5,-3_200"
  // the same for one profession each: "1_20210001_5"
  NAMES(std::string, OccupationAwardItemList, "profession_prize_count,");
  FIELD(std::vector<DropItem>, AwardItems);
  FIELD(std::vector<DropItem>, OccupationsItems);

  void Init();
  std::optional<int> Target() const;  // none: its condition has more than two values
  std::vector<DropItem> AwardsFor(int profession) const;
};
class AchievementMainCfgLoader : public LoaderOf<AchievementMainCfg, "achievement_main_cfg"> {
 public:
  std::vector<int> GetLargeClassList() const;  // in the order of the table, as all of these
  std::vector<int> GetLargeClassList(int largeClass) const;  // the ids of its deeds
  std::vector<int> GetSmallClassList(int largeClass) const;
  Row<std::vector<DropItem>> GetDropList(int id) const;
};
