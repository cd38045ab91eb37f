/*
 * Sells tickets, draws prizes, trades points for goods and settles ranks for two activity types,
 * which share functions that branch on the type of a part. Buying only turns gold into a ticket
 * counter on the player. Use then takes tickets away, rolls the parts on the board by weight,
 * stores the result in a list of the world, advances the counters for sure prizes or ranks, and
 * gives the things at the end. Players who have a list of winners open get it again after each
 * draw. Once a lottery is over, EndDraws converts a player's leftovers, while AwardPlaces settles
 * the ranks at midnight.
 */
#include <numeric>
#include <set>

#include "core/config/config_manager.h"
#include "records/activities.h"
#include "records/draws.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/keep_latest.h"
#include "sandbox/world/needs.h"
#include "tables/activities.h"

namespace sandbox {

// Lotteries with tickets, which cost gold. In one, a certain number of draws gives a sure prize. In the other, each
// draw gives points, which buy items and decide the ranking.

static constexpr int lottery = 12, forPoints = 11;
// Starts at 1 because KindOf returns 0 for parts of other types, which then match none of these.
enum { IsPrize = 1, IsPlace, IsGoods };  // kinds of rows in the second lottery
// Ten draws add 100 to the points that can be spent and 100 to the total behind the ranking.
// Trading lowers only the former.
static constexpr int isMilestone = 2, pointsForDraw = 10;

// A type other than `lottery` gets the second counter, so callers must have made sure that the
// activity is one of the two.
static const char* TicketsOf(int type) { return type == lottery ? "LotteryBuyNumber" : "XSCJBuyNumber"; }
static constexpr const char* points = "TotalRemainScore";
static int KindOf(const ActivityPart& part) { return part.Type() == forPoints ? part.Number("b") : 0; }
static bool IsCertain(const ActivityPart& part) { return part.Type() == lottery && part.Number("r") == isMilestone; }
// The parts that Draw can choose: everything but sure prizes in the first lottery, only prize rows
// in the second.
static bool IsOnBoard(const ActivityPart& part) {
  return part.Type() == lottery ? !IsCertain(part) : KindOf(part) == IsPrize;
}
// The first suitable row decides. The result is 0 if there is none, also for an empty list, and
// BuyTickets refuses that price.
static int TicketPrice(const std::vector<ActivityPart>& parts) {
  for (const ActivityPart& part : parts)
    if (IsCertain(part) || KindOf(part) == IsPrize) return part.Number("e");
  return 0;
}

// Returns an empty list unless the activity is one of the two lotteries and runs for this player.
// The first part stands for the whole activity.
static std::vector<ActivityPart> PartsOfDraw(Player& p, int activity) {
  std::vector<ActivityPart> parts = PartsOfActivity(p, activity);
  const bool isDraw = !parts.empty() && (parts[0].Type() == lottery || parts[0].Type() == forPoints);
  return isDraw && Runs(p, activity) ? parts : std::vector<ActivityPart>();
}

// Marks the goods that the player has enough points for.
static void ShowGoods(Player& p) {
  // Works in both directions: after a trade, goods that have become too expensive fall back to
  // NotReached. Goods bought up to their limit are Claimed and stay so.
  for (ActivityPart& part : PartsOf(p, forPoints))
    if (KindOf(part) == IsGoods && part.GetStatus() != ActivityPart::Claimed)
      part.SetStatus(p.Int(points) >= part.Number("r") ? ActivityPart::Reached : ActivityPart::NotReached);
}
// Use and Trade both change points through here, the latter with a negative count, so the marks on
// the goods always follow the balance.
static void AddPoints(Player& p, int count) {
  p.Add(points, count);
  ShowGoods(p);
}

// ---- winners and rankings

struct Won {
  FIELD(int, activity);
  FIELD(std::string, player);
  FIELD(std::string, things);
};
struct LatestDraws {
  FIELD(std::vector<Won>, won);
};  // of the world

struct WatchedDraw {
  using EndsWithServer = void;
  // Stays 0 until TellWon has run for the player, so draws by others don't open a list on the
  // screen of somebody who never asked.
  int activity = 0;
};  // the list that the player has asked for last, because clients show any list that comes

// Also subscribes the player: Use sends the list again to those whose watched activity is the one
// just drawn from.
static void TellWon(Player& p, int activity) {
  p.State<WatchedDraw>().activity = activity;
  PrizeWinners latest{.activity = activity};
  for (const Won& won : p.world.State<LatestDraws>().won)
    if (won.activity == activity) latest.winners.push_back({.player = won.player, .things = won.things});
  p.Send(latest);
}
// The 30 entries are shared by all lotteries of the world, so the list for a single one can be
// shorter.
static void Remember(World& w, const Won& won) {
  constexpr size_t latest = 30;
  KeepLatest(w.State<LatestDraws>().won, won, latest);
}

struct DrawPlace {
  Player* player;
  int points;
  int64_t since;
};  // all points that the player has won
// Ranks all roles of the world, including those who are offline, but not those without points. It
// takes the first place row of each role, which is enough because Use advances all of them by the
// same amount.
static std::vector<DrawPlace> Ranking(World& w, int activity) {
  std::vector<DrawPlace> places;
  for (auto& [name, player] : w.accounts.AllRoles()) {
    const std::vector<ActivityPart> parts = PartsOfActivity(*player, activity);
    auto part = std::ranges::find(parts, int(IsPlace), KindOf);
    if (part != parts.end() && part->Steps() > 0) places.push_back({&*player, part->Steps(), SinceOf(*part)});
  }
  // More points come first, and among equals whoever got there earlier. With 300 points each since
  // 1000 and 2000, the pairs (300, -1000) and (300, -2000) put the first player ahead.
  std::ranges::stable_sort(
      places, std::greater(), [](const DrawPlace& place) { return std::pair(place.points, -place.since); });
  return places;
}
// The ranking is sorted once for all recipients. Players below rank 20 get the same list, without
// themselves in it.
static void TellRanking(World& w, int activity, const std::vector<Ref<Player>>& players) {
  constexpr int shown = 20;
  LeadingPlayers leading{.activity = activity};
  int rank = 0;
  for (const DrawPlace& place : Ranking(w, activity))
    if (++rank <= shown) leading.players.push_back({rank, place.player->name, place.points});
  for (const Ref<Player>& p : players) p->Send(leading);
}
static void SendPlacePrize(ActivityPart& part, int rank) {
  const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(part.Activity());
  const std::string name = menu ? menu->MenuName : "";
  // Marked before the letter goes out, so that a failure in sending can't bring the prize a second
  // time on the next midnight.
  part.SetStatus(ActivityPart::Claimed);
  SendLetter(part.player, "letter_contest", Format("letter_contest_text#{0}#{1}", {name, rank}), part.Things("n"));
}
// When the lottery has ended, players can claim the prize of their rank. Unclaimed prizes come by letter.
static void AwardPlaces(World& w) {
  // Whether a lottery is over is found from the rows of the roles, so one that nobody has rows for
  // is not looked at.
  std::set<int> over;
  for (auto& [name, player] : w.accounts.AllRoles())
    for (const ActivityPart& part : PartsOf(*player, forPoints))
      if (!Runs(*player, part.Activity())) over.insert(part.Activity());
  for (const int activity : over) {
    int rank = 0;
    for (const DrawPlace& place : Ranking(w, activity)) {
      ++rank;
      std::vector<ActivityPart> prizes;
      for (const ActivityPart& part : PartsOfActivity(*place.player, activity))
        if (KindOf(part) == IsPlace) prizes.push_back(part);
      // the ranks stay the same if another role is deleted meanwhile
      const bool isSettled = std::ranges::any_of(
          prizes, [](const ActivityPart& part) { return part.GetStatus() != ActivityPart::NotReached; });
      for (ActivityPart& part : prizes)
        Guarded([&] {
          const int first = part.Number("t"), last = part.Number("t", 1);
          // The first midnight after the end compares the rank with the range of the row. Later
          // ones go by the stored status, so a row once marked Reached keeps its owner, and a
          // Claimed one is left alone.
          const bool isHis = isSettled ? part.GetStatus() == ActivityPart::Reached : first <= rank && rank <= last;
          if (!isHis) return;
          // The rank may have moved since it was settled. If a player was given the row for ranks
          // 4 to 10 and now counts as third, the letter says 4, which fits the prize.
          if (CanClaim(*place.player, activity)) part.SetStatus(ActivityPart::Reached);
          else SendPlacePrize(part, std::clamp(rank, first, last));
        });
    }
  }
}

// ---- drawing

static int ChanceOf(const ActivityPart& part) {
  // Parts off the board and negative weights count as 0. The column differs because "b" holds the
  // kind of the row in the second lottery.
  return IsOnBoard(part) ? std::max(0, part.Number(part.Type() == lottery ? "b" : "c")) : 0;
}
static int ChancesOf(const std::vector<ActivityPart>& parts) {
  return std::accumulate(
      parts.begin(), parts.end(), 0, [](int sum, const ActivityPart& part) { return sum + ChanceOf(part); });
}
// Needs a sum of chances of at least 1, which Use checks; otherwise no part would be found to
// return. With weights 50, 30 and 20, a roll of 60 leaves 10 after the first part and -20 after
// the second, so the second is drawn.
static const ActivityPart& Draw(const std::vector<ActivityPart>& parts) {
  int chosen = Roll(1, ChancesOf(parts));
  return *std::ranges::find_if(
      parts, [&](const ActivityPart& part) { return ChanceOf(part) > 0 && (chosen -= ChanceOf(part)) <= 0; });
}
static void Use(Player& p, int activity, int times) {
  std::vector<ActivityPart> parts = PartsOfDraw(p, activity);
  // A sum below 1 also covers the empty list from PartsOfDraw, so parts[0] exists from here on.
  if (times < 1 || times > 999 || ChancesOf(parts) < 1) return p.Error(NotPossibleNow);
  const int type = parts[0].Type();
  if (p.Int(TicketsOf(type)) < times) return p.Error(NotPossibleNow);
  p.Add(TicketsOf(type), -times);
  // Tickets count as spent only now, because unused ones are paid back.
  MoneySpent(p, Gold, int64_t(TicketPrice(parts)) * times);

  Amounts won;
  for (int i = 0; i < times; ++i)
    for (auto& thing : Draw(parts).Things(type == lottery ? "c" : "n")) won.push_back(thing);
  Remember(p.world, {activity, p.name, won.Text()});
  p.Send(PrizesDrawn{.times = times, .things = won.Text()});
  for (ActivityPart& part : parts)
    if (IsCertain(part)) part.Step(part.Steps() + times);
    else if (KindOf(part) == IsPlace) CountForPlace(part, pointsForDraw * times);
  // The ranking goes to everybody who is playing, because one player's draws can move the ranks of
  // others.
  if (type == forPoints) {
    AddPoints(p, pointsForDraw * times);
    TellRanking(p.world, activity, p.world.accounts.Playing());
  }
  Give(p, won);
  for (const Ref<Player>& other : p.world.accounts.Playing())
    if (other->State<WatchedDraw>().activity == activity) TellWon(*other, activity);
}

static int PriceOf(const ActivityPart& part) { return part.Number("r"); }
// Goods without a price can't be traded at all, even if ShowGoods has marked them as Reached.
static bool CanTrade(const ActivityPart& part) {
  return part.GetStatus() == ActivityPart::Reached && PriceOf(part) > 0 && part.player.Int(points) >= PriceOf(part);
}
static void Trade(ActivityPart& part) {
  const int price = PriceOf(part), limit = part.Number("r", 1);  // 0: unlimited
  if (!CanTrade(part)) return part.player.Error(NotPossibleNow);
  // With a limit of 3, the third purchase raises the steps to 3 and makes the row Claimed.
  // ShowGoods, which AddPoints calls next, then leaves it alone.
  part.Count(part.Steps() + 1);
  if (limit > 0 && part.Steps() >= limit) part.SetStatus(ActivityPart::Claimed);
  AddPoints(part.player, -price);
  Reward(part.player, part.Things("n"));
}

// Ends a lottery. Unused tickets are paid back, and points buy as many goods as possible.
static void EndDraws(ActivityPart& any) {
  // Any row of the lottery will do as the argument, since everything else is looked up from its
  // player and activity.
  Player& p = any.player;
  std::vector<ActivityPart> goods;
  const std::vector<ActivityPart> parts = PartsOfActivity(p, any.Activity());
  for (ActivityPart part : parts)
    if (KindOf(part) == IsGoods) goods.push_back(part);
    else if (part.GetStatus() == ActivityPart::Reached) part.Claim(part.Type() == lottery ? "c" : "n");
  // CanTrade is asked first because Trade would otherwise show the player an error. The returned
  // value tells TradeRest whether something was bought.
  TradeRest(goods, PriceOf, [](ActivityPart& part) {
    const bool can = CanTrade(part);
    if (can) Trade(part);
    return can;
  });
  // The counter is cleared before the gold is given, so another call finds nothing left to refund.
  // Three tickets at 50 gold bring back 150.
  if (const int left = p.Int(TicketsOf(any.Type())); left > 0) {
    p.Set(TicketsOf(any.Type()), 0);
    Give(p, {{Gold, int64_t(left) * TicketPrice(parts)}});
  }
}

ANSWERS {
  AddActivities({.type = lottery, .target = "t", .rewards = "c", .earned = EndDraws, .list = TellWon});
  AddActivities({.type = forPoints, .target = "r", .place = 1, .begin = [](ActivityPart& part) {
    // Goods without a limit get a target that the number of purchases won't reach.
    if (KindOf(part) == IsGoods && part.Number("r", 1) == 0) part.SetTarget(INT32_MAX);
    ShowGoods(part.player);
  }, .claim = [](ActivityPart& part, const Picked&) {
    // An impossible trade is passed on deliberately, because Trade reports the error. Whether the
    // player has a use for the goods is asked only if the trade could succeed.
    if (KindOf(part) == IsPlace && part.GetStatus() == ActivityPart::Reached) part.Claim("n");
    else if (KindOf(part) == IsGoods && (!CanTrade(part) || HasUseForSome(part.player, part.Things("n")))) Trade(part);
  }, .earned = EndDraws, .list = [](Player& p, int activity) {
    TellWon(p, activity);
    TellRanking(p.world, activity, {&p});
  }});
  When(Midnight, AwardPlaces);
  LatestFollowNames<LatestDraws, &LatestDraws::won, &Won::player>();

  On<DrawForTickets>([](Player& p, const DrawForTickets& wish) {
    if (wish.times == 0 || HasEnded(p, wish.activity)) return;  // 0: the player has just used the last ticket
    Use(p, wish.activity, wish.times);
  });
  On<BuyTickets>([](Player& p, const BuyTickets& wish) {
    if (HasEnded(p, wish.activity)) return;
    const std::vector<ActivityPart> parts = PartsOfDraw(p, wish.activity);
    const int count = wish.count, price = TicketPrice(parts);
    // An activity that isn't a running lottery has the price 0 and ends here, so parts[0] below
    // exists.
    if (count > 999 || price < 1 || !CanPay(p, {{Gold, int64_t(price) * count}})) return p.Error(NotPossibleNow);
    // The gold is only moved here. Use reports it through MoneySpent when a ticket is drawn.
    p.Add(prop::GoldCoin, -price * count);
    p.Add(TicketsOf(parts[0].Type()), count);
  });
}

}  // namespace sandbox
