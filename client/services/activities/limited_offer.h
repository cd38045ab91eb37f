#pragma once  // To know what an activity offers for some days, and only so many: LimitedOffers, CanBuy
#include "services/activities/new_activity_manage.h"
#include "tables/activity_deals.h"

// Offers of the template 6: the price, the level or VIP level that they ask for, and how many are left for the player
// and for everybody.
std::optional<int> LeftForAll(const INewActvity& offer);  // none: there are enough
inline int LeftForPlayer(const INewActvity& offer) { return offer.Total_step - offer.Cur_step; }

// All that are open, of those activities that are shown there, or anywhere.
struct LimitedOffer {
  Ref<INewActvity> part;
  Row<ShopOffer> row;
};
std::vector<LimitedOffer> LimitedOffers(std::optional<ActivityPos> shownIn = {});
bool CanBuy(const INewActvity& offer, const ShopOffer& row);  // but for its price
