#pragma once  // To know the limited offers of activities and whether the player can buy them: LimitedOffers, CanBuy
#include "services/activities/new_activity_manage.h"
#include "tables/activity_deals.h"

// Offers of template 6. Each has a price, a required level or VIP level, and a limit for the player and for the whole
// server.
std::optional<int> LeftForAll(const INewActvity& offer);  // none if there is no limit
inline int LeftForPlayer(const INewActvity& offer) { return offer.Total_step - offer.Cur_step; }

// All open offers of activities shown at one place, or at any place.
struct LimitedOffer {
  Ref<INewActvity> part;
  Row<ShopOffer> row;
};
std::vector<LimitedOffer> LimitedOffers(std::optional<ActivityPos> shownIn = {});
bool CanBuy(const INewActvity& offer, const ShopOffer& row);  // ignores the price
