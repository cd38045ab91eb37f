#pragma once
#include "tables/activity_templates.h"

// The documents of activities that give rewards step by step: for days, hours, levels and payments. The number before
// each is that of its template, see activity_templates.h.

// 2: rewards at certain hours.
struct TimedReward {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, ItemList, itemInfoList);
  ATTRIBUTE(c, CommaList, itemTimeList);  // begin and end: "12:00,14:00"
  ATTRIBUTE(t, int, timeReward);
  ATTRIBUTE(n, CommaList, itemVIPList);
  std::vector<std::string> TimeParts(size_t time) const;  // hours and minutes of a time: "12" and "00"
};
class activity_template_2Loader : public ActivityTable<TimedReward> {
 public:
  // The times of all rows in their order; empty except for activity 10002.
  std::vector<CommaList> GetTime(int activity) const;
};

// 4: rewards for spending.
struct ConsumeReward {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, consumeDescription);  // the text itself, not a key
  ATTRIBUTE(b, int, consumeNum);
};
class activity_template_4Loader : public ActivityTable<ConsumeReward> {};

// 8: products that are sold for a day.
struct DayProduct {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(r, CommaList, productDayAndPrice);
  ATTRIBUTE(b, int, productDay);
};
class activity_template_8Loader : public ActivityTable<DayProduct> {};

// 9: a fund that players buy once and that pays back step by step.
struct FundRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, activityName);
  ATTRIBUTE(b, CommaList, actvityCondition);
  ATTRIBUTE(t, int, server_umber);        // 1 and more: the row that buys the fund; the other rows pay back
  ATTRIBUTE(r, CommaList, activityBuy);   // first for whom the fund is, third its price
};
class activity_template_9Loader : public ActivityTable<FundRow> {
 public:
  std::vector<ItemInfo> GetRewardByProf(int id) const;  // the same for every player
  int GetGoldCount() const;               // the gold that the fund pays back in total
  Row<FundRow> GetServerumber() const;    // the row that buys the fund, or none
};

// 14: the offer of a day.
struct DailyDeal {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, int, giftNum);
  ATTRIBUTE(n, int, rechargeId);
  ATTRIBUTE(t, int, vipLimit);
  ATTRIBUTE(c, ItemList, itemInfoList);
};
class activity_template_14Loader : public ActivityTable<DailyDeal> {};

// 15: rewards for the sum of all payments. Several rows may share an ID.
struct RechargeSum {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(n, ItemList, itemInfoList);
  ATTRIBUTE(b, int, Condition);
};
class activity_template_15Loader : public ActivityTable<RechargeSum, &RechargeSum::ID> {
 public:
  const std::deque<RechargeSum>& GetActRows() const { return rows_; }
  Row<RechargeSum> GetRowByID(int id) const;  // the first row with that ID
  Row<RechargeSum> GetActivityRow(int id) const { return GetRowByID(id); }
};

// 16: rewards for the first payment of a day, in stages.
struct FirstRecharge {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(t, int, rechargeType);
  ATTRIBUTE(r, int, rechargeNum);
  ATTRIBUTE(b, int, recgargeStage);
  ATTRIBUTE(n, CommaList, rechargeVIPLevel);
};
class activity_template_16Loader : public ActivityTable<FirstRecharge> {
 public:
  std::vector<Row<FirstRecharge>> GetActivityStateRows(int stage) const;
};

// 50: rewards for time spent in the game.
struct OnlineReward {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(c, int, onlineType);
  ATTRIBUTE(t, int, timeType);
  ATTRIBUTE(n, ItemList, item_list);
  ATTRIBUTE(b, int, time);
};
class activity_template_50Loader : public ActivityTable<OnlineReward, &OnlineReward::ID> {};

// 53: rewards for days on which the player has signed in.
struct SignInDay {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(b, int, Days);
  ATTRIBUTE(t, int, CumulativeDayS);        // below 1: a missed day can be signed later
  ATTRIBUTE(f, ItemList, FirstDayRewardS);  // rewards of the first round
  ATTRIBUTE(n, ItemList, NormalDayRewardS);
  ATTRIBUTE(c, std::string, VIPLevelData);
  ATTRIBUTE(r, int, Retroactive);           // the price of signing a missed day
};
class activity_template_53Loader : public ActivityTable<SignInDay, &SignInDay::ID> {
 public:
  const auto& GetInfoS() const { return byId_.Entries(); }  // lasting: for (auto& [id, day] : loader->GetInfoS())
};
