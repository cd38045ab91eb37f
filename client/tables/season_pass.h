#pragma once  // To know the levels of the season pass: SeasonCardMainCfgLoader
// To know the quests of the season pass: SeasonCardTaskCfgLoader
// To know the prices of the season pass: SeasonCardPublicCfgLoader
#include "core/config/loader_of.h"
#include "tables/items.h"

template <class Loader>
auto RowsOfSeason(const Loader& loader, int season) {
  std::vector<Row<std::remove_cvref_t<decltype(*loader.GetConfig(0))>>> rows;
  for (auto& [id, row] : loader.GetData())
    if (row.Season == season) rows.push_back(&row);
  return rows;
}

struct SeasonCardMainCfg {  // a level
  FIELD(int, ID);
  FIELD(int, Level);
  FIELD(int, UpgradeExp);  // the experience for the next level
  FIELD(int, Season);
  NAMES(std::string, SilverPrize, "prize,count;");  // "20210001,5"
  NAMES(std::string, GoldPrize, "prize,count;");  // one or two, separated by ";"
  FIELD(int, IsStatus);  // 1: a milestone, shown in advance
  FIELD(int, IsDivision);  // 1: a new page begins after it
};
class SeasonCardMainCfgLoader : public LoaderOf<SeasonCardMainCfg, "season_card_main_cfg"> {
 public:
  std::vector<Row<SeasonCardMainCfg>> GetInfo(int season) const { return RowsOfSeason(*this, season); }
};

struct SeasonCardTaskCfg {
  FIELD(int, ID);
  FIELD(int, Season);
  FIELD(int, Week);  // from 1; 0: open for the whole season
  FIELD(int, Type);  // the goal, see the texts Seasoncard_TaskContent_TYPE
  FIELD(std::string, Value);  // the target value
  FIELD(int, Exp);
  NAMES(std::string, Title, "text");
  FIELD(std::string, Content);
  NAMES(int, HrefEvent, "link");  // leads the player there; 0: none
};
class SeasonCardTaskCfgLoader : public LoaderOf<SeasonCardTaskCfg, "season_card_task_cfg"> {
 public:
  std::vector<Row<SeasonCardTaskCfg>> GetInfo(int season) const { return RowsOfSeason(*this, season); }
};

struct SeasonCardShopCfg {  // products for season coins
  FIELD(int, ID);
  NAMES(int, ItemID, "prize");
  FIELD(int, Count);
  FIELD(int, Price);
  FIELD(int, IsWeekly);  // 1: the limit is for a week, otherwise for the season
  FIELD(int, Most);
};
using SeasonCardShopCfgLoader = LoaderOf<SeasonCardShopCfg, "season_card_shop_cfg">;

struct SeasonCardPublicCfg {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class SeasonCardPublicCfgLoader
    : public LoaderOf<SeasonCardPublicCfg, "season_card_public_cfg", &SeasonCardPublicCfg::Key, TableFormat::Xml> {
 public:
  std::string Text(const std::string& key) const;  // "" if there is no row
  int Number(const std::string& key) const { return ParseInt(Text(key)); }

  int LevelPrice(int levels) const;  // in gold, with the discount for several levels
  int FullPrice(int levels) const;
  std::optional<float> Discount(int levels) const;  // the share that is paid; none if there is no discount
  std::string CardPrice(int offer) const;  // `offer` is 1 or 2
  std::string CardGift(int offer) const;  // "20210024,10"
};
