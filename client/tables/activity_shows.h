#pragma once
#include "tables/activity_templates.h"

// The documents of activities that show something, and of activities with parts. The number before each is that of its
// template, see activity_templates.h.

// 5: a reward that is shown as a figure.
struct ShownReward {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(b, int, Type);
  ATTRIBUTE(n, std::string, Content);
  ATTRIBUTE(c, ShownModel, model);
};
class activity_template_5Loader : public ActivityTable<ShownReward, &ShownReward::ID> {};

// 51: activities by kind.
ENUM(ActivityLimitType, None = 0, Level = 1);
struct KindRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, ItemList, itemInfoList);
  ATTRIBUTE(c, CommaList, limit);  // the kind of limit, and its value
  ATTRIBUTE(n, std::string, activityDes);
  ATTRIBUTE(r, CommaList, shown);  // the day, and the kind of activity
  ActivityLimitType limitType() const { return ActivityLimitType(limit.Number(0)); }
  int limitNum() const { return limit.Number(1); }  // lasting
  int showDay() const { return shown.Number(0); }  // lasting
  int activityType() const { return shown.Number(1); }
};
class activity_template_51Loader : public ActivityTable<KindRow> {
 public:
  std::vector<Row<KindRow>> GetActivityRows(int kind) const;  // for an unknown kind: empty, and a line in the log
  std::vector<int> GetSamllActivityType(int activity) const override;  // the kinds, without duplicates
};

// 56: prayers.
struct Prayer {
  ATTRIBUTE(a, int, ID);
  ATTRIBUTE(t, int, Type);
  ATTRIBUTE(b, int, RewardCount);
  ATTRIBUTE(c, std::string, VIPInfo);
  ATTRIBUTE(n, int, speedCount);
  ATTRIBUTE(r, int, speedCoin);  // the price of one, in gold
};
class activity_template_56Loader : public ActivityTable<Prayer, &Prayer::ID> {};

// 58: a gift whose price is paid back later.
struct PaidBackGift {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, int, level);
  ATTRIBUTE(n, int, costMoney);
  ATTRIBUTE(c, int, waitTime);
  ATTRIBUTE(t, int, backMoney);
  ATTRIBUTE(r, ItemList, itemInfoList);
  ATTRIBUTE(e, ShownModel, model);
};
class activity_template_58Loader : public ActivityTable<PaidBackGift> {};

// 59: the parts of a festival. Each is an activity of its own.
struct FestivalPart {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, std::string, name);  // "party_draw"
};
class activity_template_59Loader : public ActivityTable<FestivalPart> {
 public:
  int GetIDByName(std::string_view name) const;  // 0 if there is none
};
