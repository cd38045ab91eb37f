#pragma once  // What players sell to one another, and the lots of the auction
#include "base/variant.h"
#include "records/rows.h"

// Something that somebody has put out, as the answers about the market have it.
struct SelfItemList {
  int64_t serial_no = 0;
  int32_t item_id = 0, amount = 0, price = 0;  // the price is that of all pieces
  int32_t need_passwd = 0, isMySell = 0;       // a search alone tells
  std::string xmlstr;                          // of equipment: what is special about this very piece
};

enum Sort_Type { No_Sort, Unit_Asc, Unit_Desc, Total_Asc, Total_Desc };
enum class LockFilter { All, Locked, Open };

// A search sends two values more a row than the other answers.
inline void AddListing(std::vector<Variant>& values, const SelfItemList& row, bool isSearch) {
  values.insert(values.end(), {row.serial_no, row.item_id, row.amount, row.price});
  if (isSearch) values.insert(values.end(), {row.need_passwd, row.isMySell});
  values.push_back(row.xmlstr);
}
inline std::vector<SelfItemList> ListingsIn(const QuickVarList& answer, int first, bool isSearch) {
  const int width = isSearch ? 7 : 5;
  std::vector<SelfItemList> rows;
  for (int at = first; at + width <= answer.Count(); at += width)
    rows.push_back({answer.GetLong(at), answer.GetInt(at + 1), answer.GetInt(at + 2), answer.GetInt(at + 3),
        isSearch ? answer.GetInt(at + 4) : 0, isSearch ? answer.GetInt(at + 5) : 0, answer.GetString(at + width - 1)});
  return rows;
}

namespace market {
constexpr int PageSize = 100, MostListings = 8, References = 5;
inline std::string EachCosts(int price, int amount) { return price < amount ? "<1" : std::to_string(price / amount); }
constexpr int LeastPrice = 2, MostPrice = 999'999, CodeLength = 6, LevelForLessTax = 2, LevelForCodes = 4;  // of VIPs
}

struct TradeLog : RecordOf<TradeLog> {  // what the player has sold and bought
  enum { Sold, Bought };
  int32_t kind = 0, item = 0, count = 0, price = 0, tax = 0;
  double time = 0;
  RECORD("trade_log_rec", kind, item, count, price, tax, time);
};

// ---- the auction: sent to whoever asks, see Player::SendVirtualRecord

struct AuctionLots : RecordOf<AuctionLots> {
  int32_t id = 0, config = 0, thing = 0, count = 0;
  int32_t bid = 0;      // 0: nobody has
  int64_t bidder = 0;
  int64_t end = 0;      // 0: with the day
  int32_t lowest = 0, step = 0, whole = 0, currency = 0;  // `whole` takes it home at once
  int NextBid() const { return bid != 0 ? std::max(bid, lowest) + step : lowest; }
  RECORD("vir_auction_rec", id, config, thing, count, bid, bidder, end, lowest, step, whole, currency);
};
struct AuctionLog : RecordOf<AuctionLog> {
  int32_t thing = 0, count = 0, price = 0;
  int32_t kind = 0;  // 0: by a bid, else for the whole price
  int64_t time = 0, id = 0;
  int32_t currency = 0;
  RECORD("vir_auction_log_rec", thing, count, price, kind, time, id, currency);
};
