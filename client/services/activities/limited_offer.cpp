/*
 * Collects the open offers of template 6 and decides whether the player can buy one. LimitedOffers
 * pairs each part, which has the player's progress, with its row in the table. CanBuy needs both:
 * the row for the required levels, the part for its status and the two limits.
 */
#include "services/activities/limited_offer.h"

#include "core/config/config_manager.h"
#include "net/net_object_manager.h"

// Reads the number left from "1:3,10", where 3 of 10 have been sold. More values may follow after another colon.
std::optional<int> LeftForAll(const INewActvity& offer) {
  // "1:3,10;0" is cut to "1:3,10" and then to "3,10", which leaves 7.
  const auto halves = Split(Split(offer.ActivityData, ';')[0], ':');
  const auto counts = halves.size() > 1 ? Split(halves[1], ',') : std::vector<std::string_view>();
  return counts.size() == 2 ? std::optional(ParseInt(counts[1]) - ParseInt(counts[0])) : std::nullopt;
}

std::vector<LimitedOffer> LimitedOffers(std::optional<ActivityPos> shownIn) {
  std::vector<LimitedOffer> all;
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
    auto table = activity.As<activity_template_6Loader>();
    // Without a place, the activity's own place is compared with itself, so each place passes.
    if (!table || activity->ShowInActivityList != shownIn.value_or(activity->ShowInActivityList) ||
        !NewActivityManage::IsActivityOpen(activity->ActivityId))
      continue;
    // The list can be dereferenced because the activity was found open above. For a closed one it
    // would be none.
    for (auto& part : *NewActivityManage::GetSubActivityInfoS(activity->ActivityId))
      if (auto row = table->GetActivityRow(part->ActivityKey)) all.push_back({part, row});
  }
  return all;
}

bool CanBuy(const INewActvity& offer, const ShopOffer& row) {
  const int level = row.limiteShopGrade.Number(0), vip = row.limiteShopGrade.Number(1);
  // The level or the VIP level is enough.
  const bool isForHim = MainPlayer()->Get(prop::Level) >= level || MainPlayer()->Get(prop::VIPLevel) >= vip;
  // An offer without a limit for the server counts as having 1 left, so it passes the last test.
  return isForHim && offer.Status != NewActivityStatus::Completed && LeftForPlayer(offer) > 0 &&
      LeftForAll(offer).value_or(1) > 0;
}
