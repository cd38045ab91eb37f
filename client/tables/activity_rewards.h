#pragma once
#include "tables/activity_templates.h"

// The documents of activities that give something in steps: for days, hours, levels and what was paid. The number
// is the template's, see activity_templates.h.

// 2: rewards at certain hours.
struct TimedReward {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, ItemList, itemInfoList);
  ATTRIBUTE(c, CommaList, itemTimeList);  // from when to when: "12:00,14:00"
  ATTRIBUTE(t, int, timeReward);
  ATTRIBUTE(n, CommaList, itemVIPList);
  std::vector<std::string> TimeParts(size_t time) const;  // of one of the times, "12" and "00"
};
class activity_template_2Loader : public ActivityTable<TimedReward> {
 public:
  std::vector<CommaList> GetTime(int activity) const;  // of all rows in their order; only for the activity 10002
};

// 4: rewards for what was spent.
struct ConsumeReward {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, consumeDescription);  // as it stands
  ATTRIBUTE(b, int, consumeNum);
};
class activity_template_4Loader : public ActivityTable<ConsumeReward> {};

// 8: goods of a day.
struct DayProduct {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(r, CommaList, productDayAndPrice);
  ATTRIBUTE(b, int, productDay);
};
class activity_template_8Loader : public ActivityTable<DayProduct> {};

// 9: a fund that is bought once and pays back by and by.
struct FundRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, activityName);
  ATTRIBUTE(b, CommaList, actvityCondition);
  ATTRIBUTE(t, int, server_umber);        // 1 and more: the row that buys it; others pay back
  ATTRIBUTE(r, CommaList, activityBuy);   // for whom, and how many have bought
};
class activity_template_9Loader : public ActivityTable<FundRow> {
 public:
  std::vector<ItemInfo> GetRewardByProf(int id) const;  // for everybody
  int GetGoldCount() const;               // that it pays back altogether
  Row<FundRow> GetServerumber() const;    // the row that buys it, or none
};

// 14: the deal of a day.
struct DailyDeal {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, int, giftNum);
  ATTRIBUTE(n, int, rechargeId);
  ATTRIBUTE(t, int, vipLimit);
  ATTRIBUTE(c, ItemList, itemInfoList);
};
class activity_template_14Loader : public ActivityTable<DailyDeal> {};

// 15: rewards for what was paid altogether. An id may have several rows.
struct RechargeSum {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(n, ItemList, itemInfoList);
  ATTRIBUTE(b, int, Condition);
};
class activity_template_15Loader : public ActivityTable<RechargeSum, &RechargeSum::ID> {
 public:
  const std::deque<RechargeSum>& GetActRows() const { return rows_; }
  Row<RechargeSum> GetRowByID(int id) const;  // the first
  Row<RechargeSum> GetActivityRow(int id) const { return GetRowByID(id); }
};

// 16: rewards for the first payment of a day, by stages.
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

// 50: rewards for the time that one plays.
struct OnlineReward {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(c, int, onlineType);
  ATTRIBUTE(t, int, timeType);
  ATTRIBUTE(n, ItemList, item_list);
  ATTRIBUTE(b, int, time);
};
class activity_template_50Loader : public ActivityTable<OnlineReward, &OnlineReward::ID> {};

// 53: rewards for the days on which one has come.
struct SignInDay {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(b, int, Days);
  ATTRIBUTE(t, int, CumulativeDayS);        // below 1: a missed day can be made up for
  ATTRIBUTE(f, ItemList, FirstDayRewardS);  // the first time round
  ATTRIBUTE(n, ItemList, NormalDayRewardS);
  ATTRIBUTE(c, std::string, VIPLevelData);
  ATTRIBUTE(r, int, Retroactive);           // what making up for it costs
};
class activity_template_53Loader : public ActivityTable<SignInDay, &SignInDay::ID> {
 public:
  const auto& GetInfoS() const { return byId_.Entries(); }  // lasting: for (auto& [id, day] : loader->GetInfoS())
};
