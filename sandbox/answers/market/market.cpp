/*
 * Moves items from a player's bag into listings that the whole world shares, and from there to a
 * buyer or back to the seller. PutOut makes its checks before Keep takes the item; TakeBack and
 * Buy give it out with GiveKept and erase the listing only when that has worked. Searches and
 * price lists read the same listings and send rows through RowOf. A deal goes into the buyer's log
 * and, if the seller is found, into his, and he gets the price less the tax from TaxOf.
 */
#include "records/market.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/kept.h"
#include "sandbox/answers/bag/may_part.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/full_bags.h"
#include "sandbox/world/keep_latest.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/today.h"
#include "tables/equipment.h"
#include "tables/market.h"

namespace sandbox {

// The market: players offer items to each other. An offered item leaves its owner's bag. It comes back, or brings gold,
// less the tax.

namespace {
constexpr int LongestLog = 60;

struct Listing {
  FIELD(int, config);  // config, amount, piece and tips are a KeptThing
  FIELD(int, amount);
  FIELD(std::string, piece);
  FIELD(std::string, tips);
  FIELD(int64_t, seller);  // 0: offered by the server
  FIELD(std::string, name);  // the item's name in the seller's language, for searches
  // Digits that a buyer must give; empty if the offer is open to everybody.
  FIELD(std::string, code);
  // For the whole amount, not for one item: 100 for 8 makes a Unit() of 12.5.
  FIELD(int, price);
  double Unit() const { return double(price) / amount; }
  KeptThing Thing() const {
    KeptThing thing;
    thing.config = config;
    thing.amount = amount;
    thing.piece = piece;
    thing.tips = tips;
    return thing;
  }
};
struct PlayersMarket {
  FIELD(ById<Listing>, listings);
  FIELD(int, last);
};
ById<Listing>& Listings(World& world) { return world.State<PlayersMarket>().listings; }
Listing& AddListing(World& world, const KeptThing& thing, int price) {
  // Serials count up from 1 and aren't used again. The seller stays 0, an offer by the server,
  // until the caller sets it.
  Listing& listing = Listings(world)[++world.State<PlayersMarket>().last];
  listing.config = thing.config;
  listing.amount = thing.amount;
  listing.piece = thing.piece;
  listing.tips = thing.tips;
  listing.price = price;
  return listing;
}

struct GoodsLooks {
  // A prof of 99 stands for all professions: FindKind lets it pass for each of them.
  int color = 0, star = 0, rank = 0, prof = 99;
  std::string kind;
  bool isTraded = false, isPiece = false;
};
// Equipment is looked up first, then other items, which get no star, rank or profession. An
// unknown item comes out as not traded, so PutOut refuses it.
GoodsLooks GoodsLooksOf(int config) {
  if (auto row = FindPiece(config))
    return {row->Color, row->Star, row->Rank, row->Prof, row->EquipType, row->CanTrade == 1, true};
  auto row = GameItemUtil::GetItemMainCfg(config);
  return row ? GoodsLooks{.color = row->Color,
                   .kind = std::string(Split(row->ItemBaseTips, ',')[0]),
                   .isTraded = row->CanTrade == 1}
             : GoodsLooks();
}

// Tells the reader only whether there is a code, not the code itself.
GoodsFound RowOf(int serial, const Listing& listing, const Player& reader) {
  return {{serial, listing.config, listing.amount, listing.price, listing.tips}, !listing.code.empty(),
      listing.seller == reader.guid};
}
// Returns none if the offer is gone.
Listing* FindListing(World& world, int64_t serial) {
  auto& all = Listings(world);
  // Compared in 64 bits, because a serial from a request may not fit an int; cut down, it could
  // match another offer. Callers turn it into an int only after it was found here.
  auto found = std::ranges::find(all, serial, [](auto& entry) { return int64_t(entry.first); });
  return found == all.end() ? nullptr : &found->second;
}
int CountListings(Player& p) {
  return int(std::ranges::count_if(Listings(p.world), [&](auto& entry) { return entry.second.seller == p.guid; }));
}
void TellOwn(Player& p) {
  OwnGoods own;
  for (auto& [serial, listing] : Listings(p.world))
    if (listing.seller == p.guid) own.goods.push_back(RowOf(serial, listing, p));
  p.Send(own);
}

// ---- selling

void PutOut(Player& p, const PutOnMarket& wish) {
  const int slot = wish.thing, price = wish.price;
  const std::string& code = wish.code;
  Ref<Item> item = wish.bag == Bag ? p.Bag().SeenAt(slot) : nullptr;
  const bool hasCode = code.size() == size_t(market::CodeLength) &&
      std::ranges::all_of(code, [](char c) { return c >= '0' && c <= '9'; });
  const bool isPiece = item && FindPiece(item->configId);
  if (!item || !GoodsLooksOf(item->configId).isTraded || (isPiece && !MayPart(*item)) || price < market::LeastPrice ||
      price > market::MostPrice)
    return p.Error(NotPossibleNow);
  // No code at all is fine. One of the wrong length or with other signs than digits is refused,
  // and so is any code below the needed VIP level.
  if (!code.empty() && (!hasCode || p.Get(prop::VIPLevel) < market::LevelForCodes)) return p.Error(NotPossibleNow);
  if (CountListings(p) >= market::MostListings) return p.Notice("market_24");
  const KeptThing thing = Keep(p.Bag(), slot, wish.count);
  if (!thing) return p.Error(NotPossibleNow);
  Gets(p, "a place on the market");
  Listing& listing = AddListing(p.world, thing, price);
  listing.seller = p.guid;
  listing.name = wish.name.substr(0, 64);
  listing.code = code;
  TellOwn(p);
}
void TakeBack(Player& p, const TakeOffMarket& wish) {
  const Listing* listing = FindListing(p.world, wish.serial);
  // The item goes back to the bag before the listing is erased. If it doesn't fit, the offer
  // stays.
  if (!listing || listing->seller != p.guid) p.Notice("market_gone");
  else if (!GiveKept(p, listing->Thing())) TellFull(p, listing->config);
  else Listings(p.world).erase(int(wish.serial));
  TellOwn(p);
}
void TellPrices(Player& p, const AskForPrices& wish) {
  std::vector<std::pair<int, const Listing*>> same;
  for (auto& [serial, listing] : Listings(p.world))
    if (listing.config == wish.item && listing.seller != p.guid) same.emplace_back(serial, &listing);
  std::ranges::stable_sort(same, {}, [](auto& entry) { return entry.second->Unit(); });
  PricesOfOthers prices{.all = int(same.size())};
  for (size_t i = 0; i < same.size() && int(i) < std::clamp(wish.most, 0, market::References); ++i)
    prices.cheapest.push_back(RowOf(same[i].first, *same[i].second, p));
  p.Send(prices);
}

// ---- searching

template <class Fits>
void TellFound(Player& p, const PageOfGoods& page, Fits fits) {
  std::vector<std::pair<int, const Listing*>> found;
  for (auto& [serial, listing] : Listings(p.world))
    if (fits(listing) && (!page.isLocked || !listing.code.empty())) found.emplace_back(serial, &listing);
  const bool isByUnit = page.order != Total_Asc && page.order != Total_Desc,
             isDown = page.order == Unit_Desc || page.order == Total_Desc;
  // Negated keys turn the order round, while offers with equal prices keep their order in both
  // directions.
  std::ranges::stable_sort(found, {},
      [&](auto& entry) { return (isByUnit ? entry.second->Unit() : entry.second->price) * (isDown ? -1 : 1); });
  // Of 25 found, a start of 20 leaves at most 5, and a start of 40 becomes 25 and gives an empty
  // page.
  const int start = std::clamp(page.start, 0, int(found.size()));
  const int count = std::clamp(int(found.size()) - start, 0, std::clamp(page.most, 1, market::PageSize));
  FoundOnMarket told{.start = start, .amount = count};
  for (int i = start; i < start + count; ++i)
    told.goods.push_back(RowOf(found[size_t(i)].first, *found[size_t(i)].second, p));
  p.Send(told);
}
void FindKind(Player& p, const SearchMarketByKind& wish) {
  constexpr int everybodys = 3;  // category for all professions
  const int prof = wish.profession;
  std::string kinds;
  for (auto& [id, rows] : ConfigManager::Get<MarketMainCfgLoader>()->GetData())
    for (const MarketMainCfg& row : rows)
      if (row.Type == wish.kind && (prof == 0 || id == prof)) kinds = row.ItemType;
  const auto wanted = Split(kinds, ';');
  TellFound(p, wish.page, [&](const Listing& listing) {
    const GoodsLooks its = GoodsLooksOf(listing.config);
    // If no row of the table names item types for this kind, all equipment fits.
    const bool isWanted = kinds.empty() ? its.isPiece : std::ranges::count(wanted, its.kind) > 0;
    const bool isForHim = prof == 0 || prof == everybodys || its.prof == 99 || its.prof == prof;
    return isWanted && isForHim && (wish.star == 0 || its.star == wish.star) &&
        (wish.rank == 0 || its.rank == wish.rank) && (wish.color == 0 || its.color == wish.color);
  });
}

// ---- buying

void LogDeal(Player& p, int kind, const Listing& listing, int tax) {
  auto deals = TradeLog::Of(p);
  // The last row is the oldest, since new ones go in front. It makes room, so the log stays at 60.
  if (deals.Count() >= LongestLog) deals.Remove(deals.Count() - 1);
  deals.AddFirst({.kind = kind,
      .item = listing.config,
      .count = listing.amount,
      .price = listing.price,
      .tax = tax,
      .time = p.world.LocalDate()});
}
int TaxOf(Player& seller, int price) {
  constexpr int percent = 10;
  // 64 bits, because price times 1000 can overflow an int. For a price of 1000 and a VIP reduction
  // of 30 it is 1000 * 10 * 70 / 10000 = 70; fractions are dropped.
  return int(int64_t(price) * percent *
      (100 - std::clamp(AllowedByVip(seller, ActionType::VIP_TYPE_TRADE_TAX), 0, 100)) / 10000);
}
void Buy(Player& p, const BuyOnMarket& wish) {
  constexpr int triesADay = 20;
  const Listing* found = FindListing(p.world, wish.serial);
  if (!found) return p.Notice("market_gone");
  const Listing listing = *found;
  if (listing.seller == p.guid || listing.price != wish.price) return p.Error(NotPossibleNow);
  if (listing.code != wish.code) {
    Gets(p, "a try");
    // The 20th wrong code of the day still gets the ordinary answer. The 21st doesn't, and from
    // then on the check below refuses the right code too.
    const bool mayTry = !listing.code.empty() && ++Today(p, "wrong codes") <= triesADay;
    return p.Notice(mayTry ? "market_wrong_code" : "market_no_more_codes");
  }
  if (!listing.code.empty() && Today(p, "wrong codes") > triesADay) return p.Notice("market_no_more_codes");
  if (!HasUseFor(p, listing.config, listing.amount)) return;
  if (!CanPay(p, {{Gold, listing.price}})) return p.Error(NotPossibleNow);
  // The goods come before the payment, so a full bag costs the buyer nothing.
  if (!GiveKept(p, listing.Thing())) return TellFull(p, listing.Thing().config);
  p.Add(prop::GoldCoin, -listing.price);  // the seller gets the gold, so it doesn't count as spent
  Listings(p.world).erase(int(wish.serial));
  LogDeal(p, TradeLog::Bought, listing, 0);
  p.Notice("system_91000018", {listing.amount, "name_" + std::to_string(listing.config)});
  Ref<Player> seller = p.world.accounts.WithGuid(listing.seller);
  // Without a seller nobody gets the gold, and the deal is only in the buyer's log.
  if (!seller) return;
  const int tax = TaxOf(*seller, listing.price);
  Give(*seller, {{Gold, listing.price - tax}});
  LogDeal(*seller, TradeLog::Sold, listing, tax);
  Inform(*seller, "market_sold", {listing.price - tax});
  TellOwn(*seller);
}
}  // namespace

ANSWERS {
  When(SceneEntered, NewestFirst<TradeLog>);
  OnList<AskForOwnGoods>(TellOwn);
  On<PutOnMarket>(PutOut);
  On<AskForPrices>(TellPrices);
  On<TakeOffMarket>(TakeBack);
  On<SearchMarketByName>([](Player& p, const SearchMarketByName& wish) {
    TellFound(p, wish.page, [name = LowerCase(wish.name)](const Listing& listing) {
      // Offers made by the command below have no name, so only an empty search finds them.
      return LowerCase(listing.name).find(name) != std::string::npos;
    });
  });
  On<SearchMarketByKind>(FindKind);
  On<BuyOnMarket>(Buy);
  Word("listings CONFIG TIMES PRICE: offers an item on the market TIMES times, each time for 1 more",
      [](Player& p, Args a) {
    // With TIMES 3 and PRICE 10 the prices are 10, 11 and 12.
    for (int i = 0; i < a.Int(1, 1); ++i) AddListing(p.world, KeepNew(p, a.Int(0)), a.Int(2, 10) + i);
  });
}

}  // namespace sandbox
