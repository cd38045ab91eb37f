#include "records/rare_offers.h"

#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/world/needs.h"
#include "tables/rare_items.h"

namespace sandbox {

// The trader's chest: for gold, a look into it shows some items. Each can be bought once.

static constexpr int chest = 101, places = 6;
static constexpr const char* looks = "RareItemBuyNumber";

static bool IsRare(const ActivityPart& part) { return part.Number("n") == 1; }
static int ThingIn(const ActivityPart& part) { return ParseInt(Split(part.Text("c"), '_').back()); }

// Returns what the player may find. Leaves out items that the player has no use for, because looking costs gold.
static std::vector<ActivityPart> Pool(Player& p, int activity, bool isRare) {
  std::vector<ActivityPart> pool;
  for (const ActivityPart& part : PartsOfActivity(p, activity)) {
    const bool isHis = isRare || ParseInt(Split(part.Text("c"), '_')[0]) == p.Get(prop::Prof);
    if (IsRare(part) == isRare && isHis && StillToBuy(p, ThingIn(part)).most > 0) pool.push_back(part);
  }
  return pool;
}

// One look out of five shows a rare item.
static void LookInside(Player& p, int activity, int times) {
  const std::vector<ActivityPart> plain = Pool(p, activity, false), rare = Pool(p, activity, true);
  int rares = 0;
  for (int i = 0; i < times; ++i) rares += !rare.empty() && Roll(1, 5) == 1;
  auto offers = RareOffers::Of(p);
  int number = 0;  // number of the last offer; new offers get higher ones, so that requests for old ones fail
  for (const RareOffers& offer : offers) number = std::max<int>(number, offer.offer);
  offers.Clear();
  for (int i = 0; i < places; ++i) {
    const bool isRare = i < rares;
    const std::vector<ActivityPart>& pool = isRare || plain.empty() ? rare : plain;
    if (pool.empty()) return;
    const ActivityPart& found = OneOf(pool);
    const int count = int(std::min<int64_t>(isRare ? 1 : Roll(1, 3), StillToBuy(p, ThingIn(found)).most));
    offers.Add({.offer = ++number,
        .item = ThingIn(found),
        .count = count,
        .price = found.Number("e") * count,
        .rare = isRare});
  }
}

ANSWERS {
  AddActivities({.type = chest, .begin = [](ActivityPart& part) {
    part.player.Set(looks, 0);
    RareOffers::Of(part.player).Clear();
  }});
  On<RerollOffers>([](Player& p, const RerollOffers& wish) {
    if (HasEnded(p, wish.activity)) return;
    const int times = wish.times;
    auto prices = ConfigManager::Get<RareItemCfgLoader>();
    const std::vector<ActivityPart> parts = PartsOfActivity(p, wish.activity);
    if (parts.empty() || parts[0].Type() != chest || (times != 1 && times != 10)) return p.Error(NotPossibleNow);
    if (p.Int(looks) + times > prices->BuyLimit()) return p.Notice("chest_limit", {prices->BuyLimit() - p.Int(looks)});
    if (Pool(p, wish.activity, false).empty() && Pool(p, wish.activity, true).empty()) return p.Error(NotPossibleNow);
    if (prices->PerPrice() < 1 || !Pay(p, {{Gold, int64_t(prices->PerPrice()) * times}}))
      return p.Error(NotPossibleNow);
    p.Add(looks, times);
    LookInside(p, wish.activity, times);
    Gets(p, "other offers");
  });
  On<BuyRareOffer>([](Player& p, const BuyRareOffer& wish) {
    auto offers = RareOffers::Of(p);
    const auto offer = offers.Find(wish.offer);
    if (PartsOfActivity(p, wish.activity).empty() || !offer || offer->bought != 0) return p.Error(NotPossibleNow);
    if (!PayFor(p, {{offer->item, offer->count}}, {{Gold, offer->price}})) return;
    offers.Set(offers.IndexOf(offer->offer), &RareOffers::bought, 1);
    Reward(p, {{offer->item, offer->count}});
  });
}

}  // namespace sandbox
