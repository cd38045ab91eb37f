#pragma once
#include "tables/activity_templates.h"

// The documents of activities in which players exchange or buy something, and of rankings. The number before each is
// that of its template, see activity_templates.h.

// 1: items to collect and hand in.
struct CollectAct {
  ATTRIBUTE(a, int, CollectID);
  ATTRIBUTE(c, ItemList, CollectItems);
  ATTRIBUTE(b, ItemList, RewardItems);
  ATTRIBUTE(n, CommaList, daily);    // limits a day: for one player, and for all players together
  ATTRIBUTE(r, CommaList, overall);  // limits for the whole activity, in the same order
  ATTRIBUTE(t, CommaList, limits);
  int DailyPerson() const { return daily.Number(0); }
  int DailyAllServer() const { return daily.Number(1); }
  int AllPerson() const { return overall.Number(0); }
  int AllServer() const { return overall.Number(1); }
  int level() const { return limits.Number(0); }
  int vipLevel() const { return limits.Number(1); }
};
class activity_template_1Loader : public ActivityTable<CollectAct, &CollectAct::CollectID> {
 public:
  Row<CollectAct> GetCollectAct(int id) const { return GetActivityRow(id); }
};

// 3: rewards for places in a ranking.
ENUM(ActivityRankType, None = 0, FightPower, Level, Recharge, Gold, Coin);
struct RankActivityCfg {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(b, CommaList, range);  // the places: "4,10", or just one
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, int, Condition);
  ATTRIBUTE(t, ActivityRankType, type);
  int RangeLeft() const { return range.Number(0); }
  int RangeRight() const { return range.Number(range.size() > 1 ? 1 : 0); }
};
class activity_template_3Loader : public ActivityTable<RankActivityCfg, &RankActivityCfg::ID> {
 public:
  const std::deque<RankActivityCfg>& GetDatas() const { return rows_; }
  std::vector<ItemInfo> GetShowItemList(int id) const { return GetRewardByProf(id); }
};

// 6: a shop that is open for some days.
struct ShopOffer {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, ItemList, itemInfoList);
  ATTRIBUTE(n, CommaList, limiteShopPrice);
  ATTRIBUTE(c, CommaList, limiteShopGrade);  // the player level and VIP level needed
  ATTRIBUTE(t, CommaList, limiteShopNum);
  ATTRIBUTE(r, int, limiteShopRefreshType);
  ATTRIBUTE(e, int, limiteShopResetType);
  ATTRIBUTE(d, ShownModel, model);
};
class activity_template_6Loader : public ActivityTable<ShopOffer> {};

// 11: draws that give points, a ranking by points, and rewards to buy with them.
struct PointsRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(n, ItemList, itemInfoList);
  ATTRIBUTE(c, CommaList, drawProbability);
  ATTRIBUTE(t, CommaList, drawGrade);
  ATTRIBUTE(r, CommaList, drawCount);
  ATTRIBUTE(e, CommaList, needGradeNum);
  ATTRIBUTE(b, int, type);  // 1 draw, 2 ranking, 3 exchange
};
class activity_template_11Loader : public ActivityTable<PointsRow> {
 public:
  using Rows = std::vector<Row<PointsRow>>;
  Rows GetActivitydrawList() const { return OfType(1); }
  Rows GetActivityrankList() const { return OfType(2); }
  Rows GetActivityConvertList() const { return OfType(3); }

 private:
  Rows OfType(int type) const;
};

// 12: a chest with prizes to draw from.
struct TreasureRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(e, CommaList, treasurePrice);
  ATTRIBUTE(b, double, treasurePro);
  ATTRIBUTE(n, int, treasureNum);
  ATTRIBUTE(t, int, treasureLuck);
  ATTRIBUTE(r, int, treasureMark);  // 2: the draw itself; others are prizes
};
struct Draw {
  int id = 0, count = 0;
  bool IsRaward = false;  // marked on the screen as already drawn
};
class activity_template_12Loader : public ActivityTable<TreasureRow> {
 public:
  std::vector<Draw> GetItemIDList() const;  // the first item of each prize
  std::vector<Row<TreasureRow>> GetActivityListRow() const;  // the prizes without the draw itself
};

// 17: items to exchange during a festival.
struct FestivalExchange {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(n, ItemList, itemInfoList);
  ATTRIBUTE(b, int, conditionExchange);
  ATTRIBUTE(c, CommaList, conditionType);  // the second value is the limit
  ATTRIBUTE(t, int, exchangeType);
  ATTRIBUTE(r, int, refreshType);
  ATTRIBUTE(e, std::string, language);     // the text itself, not a key
  ATTRIBUTE(d, int, hyperlink);
};
class activity_template_17Loader : public ActivityTable<FestivalExchange> {};

// 101: rare items by profession.
struct RareThing {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(n, int, rare);
  ATTRIBUTE(c, std::string, itemID);  // "profession_0_item"
  int GetProf() const { return Part(0); }
  int Configid() const { return Part(2); }

 private:
  int Part(size_t place) const;
};
class activity_template_101Loader : public ActivityTable<RareThing> {
 public:
  const auto& GetActivityRows() const { return byId_.Entries(); }
};
