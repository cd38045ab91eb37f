/*
 * Compares the price of an offer with what other sellers ask for the same thing, and names the
 * cheapest one that the player can pay. SellersOf gathers the shops' offers and the limited ones
 * as Seller records, and Each brings their prices down to gold for one piece, so that packs and
 * currencies can be compared.
 */
#include "kits/shop/for_less.h"

#include "services/activities/limited_offer.h"
#include "core/texts/language.h"
#include "things/store_limits.h"

namespace {
struct Seller {
  std::string name;
  ThingCount price;
  int64_t count = 1;  // for that price

  double Each() const {  // in gold; 0: what nobody can compare
    using enum CapitalType;
    constexpr double silver = 1.0 / SilverForGold, bound = 0.99;  // bound gold is good for less
    const double worth = price.thing == ThingOf(Gold) ? 1
        : price.thing == ThingOf(BoundGold)           ? bound
        : price.thing == ThingOf(Silver)              ? silver
                                                      : 0;
    // A pack of 3 for 30 gold gives 10, and one piece for 100 bound gold gives 99.
    return worth * double(price.count) / double(count);
  }
};
}  // namespace

static Seller ShopOf(const StoreCfg& offer) {
  const std::string name = GameItemUtil::GetLanguage(Format("store_{0}", {offer.ShopType}));
  return {name, {CapitalType(int(offer.CapitalType)), offer.SellValue}};
}
static std::vector<Seller> SellersOf(int thing) {
  std::vector<Seller> sellers;
  constexpr int behindBound = 3;  // has no page
  for (auto& [id, offer] : ConfigManager::Get<StoreCfgLoader>()->GetData())
    if (offer.ItemID == thing && offer.ShopType != behindBound && StoreLimits::IsForHim(offer) &&
        StoreLimits::Left(offer) > 0)
      sellers.push_back(ShopOf(offer));
  for (const LimitedOffer& offer : LimitedOffers()) {
    const std::vector<ItemInfo> goods = ForPlayer(offer.row->itemInfoList);
    const auto activity = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(offer.part->ActivityID);
    // Only rows with a single kind of goods count, since the price of a mixed pack can't be split
    // among its contents.
    if (goods.size() == 1 && goods[0].configid == thing && CanBuy(*offer.part, *offer.row))
      sellers.push_back(
          {activity->MenuName, {CapitalType::Gold, offer.row->limiteShopPrice.Number(0)}, goods[0].number});
  }
  return sellers;
}

std::string WhereForLess(const StoreCfg& offer) {
  const Seller here = ShopOf(offer);
  Seller best = here;
  // The comparison is strict, so a seller at the same price never replaces the offer itself. If
  // that offer's currency can't be compared, its value is 0 and nothing can be below it.
  for (const Seller& seller : SellersOf(offer.ItemID))
    if (seller.Each() > 0 && seller.Each() < best.Each() && CountOf(seller.price.thing) >= seller.price.count)
      best = seller;
  // An equal value means that no seller has replaced the offer.
  if (best.name.empty() || best.Each() == here.Each()) return "";
  return GameItemUtil::GetLanguageThenFormat(best.count > 1 ? "buy_pack_for_less" : "buy_for_less",
      {best.name, Format("{0} {1}", {best.price.count, GameItemUtil::GetItemName(best.price.thing)}), best.count});
}
