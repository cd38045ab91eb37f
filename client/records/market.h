#pragma once  // To sell and buy on the market between players: PutOnMarket, BuyOnMarket
// To bid at the auction: AuctionLots
#include "net/wire/said.h"
#include "records/rows.h"

enum Sort_Type : int32_t { No_Sort, Unit_Asc, Unit_Desc, Total_Asc, Total_Desc };

namespace market {
constexpr int PageSize = 100, MostListings = 8, References = 5;
inline std::string EachCosts(int price, int amount) { return price < amount ? "<1" : std::to_string(price / amount); }
// The last two are VIP levels.
constexpr int LeastPrice = 2, MostPrice = 999'999, CodeLength = 6, LevelForLessTax = 1, LevelForCodes = 4;
// The names of the keys for prices and PINs. "C" clears the text.
constexpr std::string_view Keys[] = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "C", "OK"};
}

struct TradeLog : RecordOf<TradeLog> {  // what the player has sold and bought
  enum { Sold, Bought };
  int32_t kind = 0, item = 0, count = 0, price = 0, tax = 0;
  double time = 0;
  RECORD("trade_log_rec", kind, item, count, price, tax, time);
};

// ---- selling, searching and buying

struct GoodsOnSale {
  int64_t serial = 0;
  int32_t item = 0, amount = 0, price = 0;  // `price` is for all pieces together
  std::string pieceData;  // for equipment: the data of this particular piece
  WIRE(serial, item, amount, price, pieceData);
};
struct GoodsFound : GoodsOnSale {  // a search result has more data
  bool needsCode = false, isOwn = false;
  WIRE(serial, item, amount, price, needsCode, isOwn, pieceData);
};

struct AskForOwnGoods {
  COMMAND(CLIENT_CUSTOMMSG_GET_TRADE_GOODS);
};
struct OwnGoods {
  std::vector<GoodsOnSale> goods;
  SUBMESSAGE(SERVER_CUSTOMMSG_TRADE_MSG, MSG_SELF_ITEM_LIST, goods);
};
struct AskForPrices {  // asks for the prices of other sellers of the same item
  int32_t item = 0, most = 0;
  COMMAND(CLIENT_CUSTOMMSG_SELLING_ITEM_LIST, item, most);
};
struct PricesOfOthers {
  int32_t all = 0;  // how many are on sale
  std::vector<GoodsOnSale> cheapest;
  SUBMESSAGE(SERVER_CUSTOMMSG_TRADE_MSG, MSG_SELLING_ITEM_LIST, all, cheapest);
};
struct PutOnMarket {
  int32_t bag = 0;
  ThingPlace thing;
  HowMany count;
  int32_t price = 0;  // for all pieces together
  std::string code;  // the code that buyers need; "": none
  std::string name;  // the name in the seller's language, for searches
  COMMAND(CLIENT_CUSTOMMSG_TRADE_SELL, bag, thing, count, price, code, name);
};
struct TakeOffMarket {
  int64_t serial = 0;
  COMMAND(CLIENT_CUSTOMMSG_TRADE_UNSELL, serial);
};
struct PageOfGoods {
  bool isLocked = false;  // true: only goods that need a code
  Sort_Type order = No_Sort;
  int32_t most = 0, start = 0;
  WIRE(isLocked, order, most, start);
};
struct SearchMarketByName {
  PageOfGoods page;
  std::string name;
  COMMAND(CLIENT_CUSTOMMSG_TRADE_SEARCH_ITEM_ID, page, name);
};
struct SearchMarketByKind {
  int32_t profession = 0, kind = 0, star = 0, rank = 0, color = 0;  // 0: any
  PageOfGoods page;
  COMMAND(CLIENT_CUSTOMMSG_TRADE_SEARCH_FILTER, profession, kind, star, rank, color, page);
};
struct FoundOnMarket {
  int32_t unused = 0;
  int32_t start = 0, amount = 0;  // of this page
  std::vector<GoodsFound> goods;
  SUBMESSAGE(SERVER_CUSTOMMSG_TRADE_MSG, MSG_ITEM_LIST, unused, start, amount, goods);
};
struct BuyOnMarket {
  int64_t serial = 0;
  int32_t price = 0;  // the price that the player has seen
  std::string code;
  COMMAND(CLIENT_CUSTOMMSG_TRADE_BUY, serial, price, code);
};

// ---- the auction: sent on request, see Player::SendVirtualRecord

struct AuctionLots : RecordOf<AuctionLots> {
  int32_t id = 0, config = 0, thing = 0, count = 0;
  int32_t bid = 0;  // 0: no bid yet
  int64_t bidder = 0;
  int64_t end = 0;  // 0: at the end of the day
  int32_t lowest = 0, step = 0, whole = 0, currency = 0;  // `whole` is the price for buying it at once
  int NextBid() const { return bid != 0 ? std::max(bid, lowest) + step : lowest; }
  RECORD("vir_auction_rec", id, config, thing, count, bid, bidder, end, lowest, step, whole, currency);
};
struct AuctionLog : RecordOf<AuctionLog> {
  int32_t thing = 0, count = 0, price = 0;
  int32_t kind = 0;  // 0: by a bid, otherwise at once
  int64_t time = 0, id = 0;
  int32_t currency = 0;
  RECORD("vir_auction_log_rec", thing, count, price, kind, time, id, currency);
};

struct AskForLots {
  COMMAND(CLIENT_CUSTOMMSG_AUCTION_LIST);
};
struct LookAtAuction {
  COMMAND(CLIENT_CUSTOMMSG_LOOK_OVER_AUCTION);
};  // marks the auction as seen
struct AskForGoneLots {
  COMMAND(CLIENT_CUSTOMMSG_AUCTION_LOG);
};
struct BidForLot {
  int32_t lot = 0, bid = 0;
  COMMAND(CLIENT_CUSTOMMSG_AUCTION_BIDDING, lot, bid);
};
struct TakeLotHome {  // buys the lot at once, at its full price
  int32_t lot = 0;
  COMMAND(CLIENT_CUSTOMMSG_AUCTION_BUY, lot);
};
