/*
 * Keeps the lots and the list of gone lots in the world's Auction state and sends both to the
 * players after changes. A bid passes FindLot, NeedsLot and the price checks, returns the earlier
 * bid and takes the new one from the bidder's gold. A lot leaves by TakeHome at its full price or
 * by EndLot at midnight, and both end in HandLotOver. The gold has been taken before HandLotOver,
 * which only then counts it as spent.
 */
#include "records/market.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/keep_latest.h"
#include "sandbox/world/needs.h"
#include "tables/shops.h"

namespace sandbox {

// The auction: new lots each day. Players pay when they bid, and get the gold back when somebody bids more. At midnight
// the highest bidders get the lots, unless they have no use for them any more.

namespace {
// bid is gold that the bidder has already paid; bidder is 0 while nobody has bid. whole is the
// price for taking the lot at once.
struct Lot {
  FIELD(int, id);
  FIELD(int, thing);
  FIELD(int, count, 1);
  FIELD(int, bid);
  FIELD(int64_t, bidder);
  FIELD(int, lowest);
  FIELD(int, step);
  FIELD(int, whole);
  AuctionLots Row() const {
    return {.id = id,
        .config = id,
        .thing = thing,
        .count = count,
        .bid = bid,
        .bidder = bidder,
        .lowest = lowest,
        .step = step,
        .whole = whole,
        .currency = int(Gold)};
  }
};
struct GoneLot {
  FIELD(int, thing);
  FIELD(int, count);
  FIELD(int, price);
  FIELD(int, kind);
  FIELD(int64_t, time);
};
struct Auction {
  FIELD(std::vector<Lot>, lots);
  FIELD(std::vector<GoneLot>, gone);  // the latest first
  // The latest lot number. It isn't set back at midnight, so a request for yesterday's lot can't
  // hit a new one.
  FIELD(int, last);
  FIELD(bool, hasBegun);  // after the first lots, new ones only come at midnight
};

void AddLot(World& world, const LotRow& row) {
  Auction& auction = world.State<Auction>();
  Lot& lot = auction.lots.emplace_back();
  lot.id = ++auction.last;
  lot.thing = row.thing;
  lot.count = row.count;
  const int inShops = GoldToReplace(row.thing) * row.count;  // no lot costs more than the same items in shops
  lot.whole = inShops > 0 ? std::min(inShops, row.lowest * 5) : row.lowest * 5;
  // With a lowest of 100 in the table, an item without a shop price gets whole 500, lowest 100 and
  // step 10. If shops ask 300, whole is 300, so lowest falls to 60 and step to 6.
  lot.lowest = std::max(1, lot.whole / 5);
  lot.step = std::max(1, lot.lowest / 10);
}
void PutOutLots(World& world) {
  world.State<Auction>().hasBegun = true;
  for (const LotRow& row : world.tables.auctionLots) AddLot(world, row);
}

void TellLots(Player& p) {
  std::vector<RecordRow> rows;
  for (const Lot& lot : p.world.State<Auction>().lots) rows.push_back(lot.Row().Cells());
  p.SendVirtualRecord(AuctionLots::Record, rows);
}
void TellGone(Player& p) {
  std::vector<RecordRow> rows;
  for (const GoneLot& lot : p.world.State<Auction>().gone)
    rows.push_back(AuctionLog{.thing = lot.thing,
        .count = lot.count,
        .price = lot.price,
        .kind = lot.kind,
        .time = lot.time,
        .id = int64_t(rows.size()),
        .currency = int(Gold)}
            .Cells());
  p.SendVirtualRecord(AuctionLog::Record, rows);
}
void TellAuction(World& world) {
  for (const Ref<Player>& who : world.accounts.Playing()) {
    TellLots(*who);
    TellGone(*who);
  }
}

// Leaves bid and bidder in the lot as they are, so the caller must replace them or drop the lot.
// Without a notice the gold comes back in silence.
void PayBidBack(World& world, const Lot& lot, const char* notice) {
  Ref<Player> bidder = lot.bidder ? world.accounts.WithGuid(lot.bidder) : nullptr;
  if (!bidder) return;
  Give(*bidder, {{Gold, lot.bid}});
  if (notice) Inform(*bidder, notice, {lot.bid});
}
void HandLotOver(World& world, Player& to, const Lot& lot, int price, int kind) {
  constexpr size_t longest = 40;
  constexpr int won = 0;
  MoneySpent(to, Gold, price);
  // The winner of the night may be offline, so the lot goes by letter; a buyer who took it home is
  // here and gets it directly.
  if (kind == won)
    SendLetter(to, "letter_auction", Format("letter_auction_text#{0}", {price}), {{lot.thing, lot.count}});
  else Give(to, {{lot.thing, lot.count}});
  KeepLatest(world.State<Auction>().gone, {lot.thing, lot.count, price, kind, world.Now()}, longest);
}

void EndLot(World& world, const Lot& lot) {  // called at midnight
  Ref<Player> winner = lot.bidder ? world.accounts.WithGuid(lot.bidder) : nullptr;
  if (!winner) return;
  // The lots have already left the Auction state, so this lot doesn't count as on its way to the
  // winner.
  if (StillToBuy(*winner, lot.thing).most < 1) return PayBidBack(world, lot, "auction_no_need");
  winner->Notice("auction_won", {lot.bid});
  HandLotOver(world, *winner, lot, lot.bid, 0);
}

// Returns none if the lot is gone. The player is told so, and gets the current list.
Lot* FindLot(Player& p, int id) {
  auto& lots = p.world.State<Auction>().lots;
  auto lot = std::ranges::find_if(lots, [&](const Lot& each) { return each.id == id; });
  // Points into the vector: adding or erasing lots makes it invalid.
  if (lot != lots.end()) return &*lot;
  p.Notice("auction_gone");
  TellLots(p);
  return nullptr;
}
// Returns whether the player can use this lot. Ignores the player's own bid for it, which would count as an item on its
// way.
bool NeedsLot(Player& p, Lot& lot) {
  const int64_t bidder = std::exchange(lot.bidder, 0);
  const bool hasUse = HasUseFor(p, lot.thing, lot.count);
  lot.bidder = bidder;
  return hasUse;
}
void BidFor(Player& p, const BidForLot& wish) {
  Lot* lot = FindLot(p, wish.lot);
  if (!lot) return;
  const int bid = wish.bid;
  if (lot->bidder == p.guid) return p.Notice("auction_leads");
  if (bid < lot->Row().NextBid()) {
    p.Notice("auction_too_low");
    return TellLots(p);
  }
  if (!NeedsLot(p, *lot)) return;
  // A bid of the full price or more is refused; TakeHome is the way to pay that.
  if (bid >= lot->whole || !CanPay(p, {{Gold, bid}})) return p.Error(NotPossibleNow);
  // Before the lot is changed, because the old bid and bidder are read from it.
  PayBidBack(p.world, *lot, "auction_outbid");
  p.Add(prop::GoldCoin, -bid);
  Gets(p, "the best bid");
  lot->bid = bid;
  lot->bidder = p.guid;
  TellAuction(p.world);
}
void TakeHome(Player& p, const TakeLotHome& wish) {
  Lot* lot = FindLot(p, wish.lot);
  if (!lot) return;
  if (!NeedsLot(p, *lot)) return;
  // A copy, because the lot is erased before it is handed over.
  const Lot bought = *lot;
  const bool isOwn = bought.bidder == p.guid;
  // The player's own bid comes back first, so with a price of 300 and a bid of 80, having 220 is
  // enough.
  if (!CanPay(p, {{Gold, bought.whole - (isOwn ? bought.bid : 0)}})) return p.Error(NotPossibleNow);
  PayBidBack(p.world, bought, isOwn ? nullptr : "auction_outbid");
  p.Add(prop::GoldCoin, -bought.whole);
  std::erase_if(p.world.State<Auction>().lots, [&](const Lot& each) { return each.id == bought.id; });
  HandLotOver(p.world, p, bought, bought.whole, 1);
  TellAuction(p.world);
}
}  // namespace

ANSWERS {
  On<AskForLots>([](Player& p) {
    // The first request puts out the first lots, unless the lot command has added some; then they
    // come at midnight.
    if (const Auction& auction = p.world.State<Auction>(); !auction.hasBegun && auction.lots.empty())
      PutOutLots(p.world);
    TellLots(p);
  });
  On<LookAtAuction>([](Player&) {});
  On<AskForGoneLots>(TellGone);
  On<BidForLot>(BidFor);
  On<TakeLotHome>(TakeHome);
  When(Midnight, [](World& world) {
    for (const Lot& lot : std::exchange(world.State<Auction>().lots, {})) Guarded([&] { EndLot(world, lot); });
    PutOutLots(world);
    TellAuction(world);
  });
  When(ThingAwaited, [](Player& p, int thing, int64_t& count) {
    for (const Lot& lot : p.world.State<Auction>().lots)
      if (lot.bidder == p.guid && lot.thing == thing) count += lot.count;
  });
  When(Deleted, [](Player& p) {  // others can bid for the lot again
    for (Lot& lot : p.world.State<Auction>().lots)
      if (lot.bidder == p.guid) {
        lot.bid = 0;
        lot.bidder = 0;
      }
    TellAuction(p.world);
  });
  Word("lot THING COUNT LOWEST: adds a lot to the auction", [](Player& p, Args a) {
    AddLot(p.world, {.thing = a.Int(0), .count = a.Int(1, 1), .lowest = a.Int(2, 10)});
    TellAuction(p.world);
  });
}

}  // namespace sandbox
