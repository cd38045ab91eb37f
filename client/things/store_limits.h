#pragma once  // To know how many of a product the player may still buy today or this week: StoreLimits::Left
#include <optional>

#include "net/net_object_manager.h"
#include "records/player_records.h"
#include "records/shop.h"
#include "tables/shops.h"

// How many units of a product the player may still buy. If there is a limit for the day, the one for the week is
// ignored.
//
//   if (StoreLimits::Left(*offer) < 1) ...
class StoreLimits {
 public:
  struct Period {
    int left = 0, most = 0;
  };
  // None if there is no limit, or if the server hasn't sent it.
  static std::optional<Period> Of(const StoreCfg& offer) {
    auto find = [&]<class Limits>(Limits) -> std::optional<Period> {
      auto limit = Limits::Find(MainPlayer(), offer.ID);
      return limit ? std::optional(Period{std::max(0, limit->most - limit->bought), limit->most}) : std::nullopt;
    };
    if (offer.DayLimit > 0) return find(StoreDayLimits());
    return offer.WeekLimit > 0 ? find(StoreWeekLimits()) : std::nullopt;
  }
  static bool IsForHim(const StoreCfg& offer) { return offer.VIPLevel < 1 || GameItemUtil::IsTrueVIP(offer.VIPLevel); }
  static int Left(const StoreCfg& offer) {
    const auto period = Of(offer);
    return period ? period->left : int(offer.MaxNum);
  }
};
