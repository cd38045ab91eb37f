/*
 * Lists the finished parts of open activities as prizes to collect. Waiting goes through the
 * activities of the menu and takes the parts whose status is Suc, except those where the player
 * has to choose an item. Each prize gets a label, its things from PrizeOf, and a function that
 * claims it later.
 */
#include "services/activities/new_activity_manage.h"
#include "tables/activity_rewards.h"
#include "things/earned_prizes.h"

// What activities give for nothing: for levels, conditions that are met, hours, time played, and days on which he has
// come. Where he picks one himself, it waits.
class PrizesOfActivities : public EarnedPrizes {
  // The cast gives null if the activity uses another table, and then nothing is added. PrizeOf can
  // therefore try one table after the other without asking for the kind first. `of` names the
  // row's field that holds the things.
  template <class Table, class Rewards>
  static void Add(Things& prize, const Ref<Object>& activity, int part, Rewards of) {
    const auto table = activity.As<Table>();
    const auto row = table ? table->GetActivityRow(part) : nullptr;
    for (const ItemInfo& each : row ? ForPlayer((*row).*of) : std::vector<ItemInfo>()) prize.push_back(each);
  }
  static Things PrizeOf(const Ref<Object>& activity, int part) {
    Things prize;
    Add<activity_template_2Loader>(prize, activity, part, &TimedReward::itemInfoList);
    Add<activity_template_7Loader>(prize, activity, part, &ConditionRow::itemInfoList);
    Add<activity_template_50Loader>(prize, activity, part, &OnlineReward::item_list);
    Add<activity_template_53Loader>(prize, activity, part, &SignInDay::NormalDayRewardS);
    Add<activity_template_57Loader>(prize, activity, part, &LevelRewardRow::itemInfoList);
    return prize;
  }
  // Only rows of this one table can demand a choice; for activities of other tables the cast fails
  // and the result is false.
  static bool IsPicked(const Ref<Object>& activity, int part) {
    const auto table = activity.As<activity_template_7Loader>();
    const auto row = table ? table->GetActivityRow(part) : nullptr;
    return row && row->ItemSelect > 0;
  }

  std::vector<Prize> Waiting() const override {
    std::vector<Prize> prizes;
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
      if (!NewActivityManage::IsActivityOpen(activity->ActivityId)) continue;
      // Activity 12 with part 3 is labelled "activity 12 3".
      for (auto& part : *NewActivityManage::GetSubActivityInfoS(activity->ActivityId))
        if (part->Status == NewActivityStatus::Suc && !IsPicked(activity, part->ActivityKey))
          prizes.push_back({Format("activity {0} {1}", {activity->ActivityId, part->ActivityKey}),
              PrizeOf(activity, part->ActivityKey), [id = activity->ActivityId, key = part->ActivityKey] {
            // The ID and the key are copied into the function, because it runs after the loop
            // variables are gone.
            NewActivityManage::GetNewActivityGift(id, key);
          }});
    }
    return prizes;
  }
};
REGISTER(PrizesOfActivities);
