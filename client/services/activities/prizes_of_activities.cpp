#include "services/activities/new_activity_manage.h"
#include "tables/activity_rewards.h"
#include "things/earned_prizes.h"

// What activities give for nothing: for levels, for conditions that are met, at certain hours. Of some he picks.
class PrizesOfActivities : public EarnedPrizes {
  template <class Table> static std::vector<ItemInfo> PrizeOf(const Ref<Object>& activity, int part) {
    const auto table = activity.As<Table>();
    return table ? table->GetRewardByProf(part) : std::vector<ItemInfo>();
  }
  static bool IsPicked(const Ref<Object>& activity, int part) {
    const auto table = activity.As<activity_template_7Loader>();
    const auto row = table ? table->GetActivityRow(part) : nullptr;
    return row && row->ItemSelect > 0;
  }

  std::vector<Prize> Waiting() const override {
    std::vector<Prize> prizes;
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
      if (!NewActivityManage::IsActivityOpen(activity->ActivityId)) continue;
      for (auto& part : *NewActivityManage::GetSubActivityInfoS(activity->ActivityId)) {
        if (part->Status != NewActivityStatus::Suc || IsPicked(activity, part->ActivityKey)) continue;
        for (auto* prizeOf : {&PrizeOf<activity_template_2Loader>, &PrizeOf<activity_template_7Loader>,
                 &PrizeOf<activity_template_57Loader>})
          if (const Things things = prizeOf(activity, part->ActivityKey); !things.empty())
            prizes.push_back({Format("activity {0} {1}", {activity->ActivityId, part->ActivityKey}), things,
                [id = activity->ActivityId, key = part->ActivityKey] {
              NewActivityManage::GetNewActivityGift(id, key);
            }});
      }
    }
    return prizes;
  }
};
REGISTER(PrizesOfActivities);
