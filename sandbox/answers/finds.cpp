/*
 * Runs three treasure hunts, each with a board of prizes and a luck counter, and two of them with
 * free tries. Dig handles a request: it takes the price or the free try, draws from the board last
 * dealt, puts the prizes into the Shed container, tells the players and deals a new board. Boards
 * are also dealt on entering a scene and when a new style or level changes what is of use.
 */
#include "records/finds.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/moving.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/skills.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/keep_latest.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/today.h"
#include "tables/finds.h"
#include "tables/functions.h"

namespace sandbox {

// Treasure hunts. The board shows what can be won, and prizes wait in a container of their own. Luck grows with each
// draw until a rare prize is certain.

constexpr int LatestFinds = 40;

// Shows the first prizes of the pool that are of use to the player.
static void DealFinds(Player& p, Hunt hunt) {
  constexpr int places = 14;
  Records board = p.Record(NamesOf(hunt).board);
  // Rows are overwritten in place and the surplus goes from the end: if only 10 prizes are left
  // for a board of 14, its last four rows are removed.
  int place = 0;
  for (const TreasureItemInfo& row : ConfigManager::Get<TreasureCfgLoader>()->Pool(hunt).items) {
    if (place == places || StillOfUse(p, row.ItemID).most < 1) continue;
    if (place >= board.Count()) board.Add({row.ID});
    else board.Set(place, 0, row.ID);
    ++place;
  }
  while (board.Count() > place) board.Remove(board.Count() - 1);
}
static void DealAll(Player& p) {
  for (Hunt hunt : {Hunt::Items, Hunt::Runes, Hunt::Skills}) DealFinds(p, hunt);
}

static const TreasureItemInfo& DrawPrize(Player& p, const std::vector<Row<TreasureItemInfo>>& board, const char* luck) {
  // Luck rises before it is checked, so the draw that reaches FullLuck is already certain,
  // provided that the board has a rare prize.
  p.Add(luck, 1);
  const bool isCertain =
      p.Int(luck) >= FullLuck && std::ranges::any_of(board, [](auto& row) { return row->Type == RareFind; });
  auto weight = [&](const Row<TreasureItemInfo>& row) {
    return isCertain ? int(row->Type == RareFind) : WeightOfFind(row->Type);
  };
  int all = 0;
  for (auto& row : board) all += weight(row);
  // Each weight is taken off the roll in turn: with weights 5, 3 and 2 a roll of 7 goes to 2, then
  // to -1, and the second prize wins. Starting at 1 keeps prizes of weight 0 from winning. The
  // board must not be empty.
  int chosen = Roll(1, all);
  auto won = std::ranges::find_if(board, [&](auto& row) { return (chosen -= weight(row)) <= 0; });
  if ((*won)->Type == RareFind) p.Set(luck, 0);
  return **won;
}

static void TellFind(Player& p, Hunt hunt, const TreasureItemInfo& prize) {
  for (const Ref<Player>& other : p.world.accounts.Playing()) {
    if (other.get() != &p && prize.Type == 1) continue;
    auto finds = Finds::Of(*other);
    finds.AddFirst({.hunt = int(hunt),
        .time = p.world.LocalDate(),
        .player = p.name,
        .thing = prize.ItemID,
        .count = prize.ItemCount});
    if (finds.Count() > LatestFinds) finds.Remove(finds.Count() - 1);
  }
}

// Returns when the next try is free. Red points show free tries.
static int64_t NextFree(const Player& p, Hunt hunt) {
  // The interval is in seconds; 30 days make 2,592,000,000 milliseconds, too many for an int.
  return p.Long(NamesOf(hunt).lastFree) + ConfigManager::Get<TreasureCfgLoader>()->IntervalTime(hunt) * int64_t(1000);
}
struct NextFreeTry {
  using EndsWithServer = void;
  int64_t at = 0;
};  // the free try that a timer waits for
static void ShowFreeTries(Player& p) {
  constexpr int finds = 24, onIcon = 22001, onTabs[] = {22002, 22003};
  const bool isOpen = p.Get(prop::Level) >= OpensAt(finds);
  const bool books = isOpen && NextFree(p, Hunt::Skills) <= p.world.Now(),
             runes = isOpen && NextFree(p, Hunt::Runes) <= p.world.Now();
  Light(p, onTabs[0], books);
  Light(p, onTabs[1], runes);
  Light(p, onIcon, books || runes);
  int64_t next = 0;
  for (const Hunt hunt : {Hunt::Skills, Hunt::Runes})
    if (const int64_t at = NextFree(p, hunt); at > p.world.Now()) next = next > 0 ? std::min(next, at) : at;
  // A timer is set only if the awaited time has changed, so that repeated calls don't pile up
  // timers for the same try. The extra 0.1 seconds put it past that time.
  if (std::exchange(p.State<NextFreeTry>().at, next) != next && next > 0)
    p.world.After(double(next - p.world.Now()) / 1000 + 0.1, {&p, [&p] { ShowFreeTries(p); }});
}

using TellPrizes = void (*)(Player&, const Listed<int32_t>& prizes);
static void Dig(Player& p, Hunt hunt, int times, TellPrizes tell, bool isFree = false) {
  auto loader = ConfigManager::Get<TreasureCfgLoader>();
  const HuntNames names = NamesOf(hunt);
  std::vector<Row<TreasureItemInfo>> board;
  for (int id : BoardOf(p, hunt))
    if (auto row = loader->Pool(hunt).Find(id)) board.push_back(row);
  View& shed = p.Bag(Shed);
  if (board.empty() || (times != 1 && times != 10)) return p.Error(NotPossibleNow);
  // Counts one place for each draw, before payment: with 95 of 100 places taken, ten draws are
  // refused and cost nothing.
  if (int(shed.Items().size()) + times > shed.capacity) return p.Notice("find_shed_full");
  if (isFree) {
    if (p.world.Now() < NextFree(p, hunt)) return p.Error(NotPossibleNow);
    p.Set(names.lastFree, p.world.Now());
    ShowFreeTries(p);
  } else if (const ConsumeItemInfo& cost = loader->Cost(hunt); !Pay(p, {{cost.ItemID, cost.NeededFor(times)}})) {
    return p.Error(NotPossibleNow);
  } else {
    // Only paid draws earn coins; a hunt with 5 coins gives 50 for ten.
    Give(p, {{TreasureCoin, loader->Pool(hunt).coins * times}});
  }
  Listed<int32_t> won;
  for (int i = 0; i < times; ++i) {
    // If nothing on the board is of use, it stays whole, because DrawPrize needs at least one row.
    const auto isUseless = [&](auto& row) { return StillOfUse(p, row->ItemID).most < 1; };
    // leaves out what the player has learned with the latest prize
    if (!std::ranges::all_of(board, isUseless)) std::erase_if(board, isUseless);
    const TreasureItemInfo& prize = DrawPrize(p, board, names.luck);
    for (auto [thing, count] : WithUse(p, {{prize.ItemID, prize.ItemCount}})) {
      // What finds no room in the shed is given directly: of 5 pieces with room for 3, Give gets
      // 2.
      const int put = thing > 0 ? shed.PutSome(thing, int(count)) : 0;
      if (put < count) Give(p, {{thing, count - put}});
    }
    TellFind(p, hunt, prize);
    won.push_back(prize.ID);
  }
  tell(p, won);
  DealFinds(p, hunt);
}

template <Hunt hunt>
static void AnswerHunt() {
  static constexpr TellPrizes tell = [](Player& p, const Listed<int32_t>& prizes) { p.Send(FindsDrawn<hunt>{prizes}); };
  On<DrawFinds<hunt>>([](Player& p, const DrawFinds<hunt>& wish) { Dig(p, hunt, wish.times, tell); });
  if constexpr (NamesOf(hunt).lastFree) On<DrawFreeFind<hunt>>([](Player& p) { Dig(p, hunt, 1, tell, true); });
}

static void BuyForCoins(Player& p, const BuyForFindCoins& wish) {
  const TreasureShopItemInfo* goods = nullptr;
  // The first row that has this ID and suits the player's profession counts.
  for (auto& one : ConfigManager::Get<TreasureCfgLoader>()->GetShopItems())
    if (one.ID == wish.goods && one.IsFor(p.Get(prop::Prof)) && !goods) goods = &one;
  if (!goods) return p.Error(NotPossibleNow);
  if (!PayFor(p, {{goods->Item_id, goods->ItemCount}}, {{TreasureCoin, goods->Price}})) return;
  Give(p, {{goods->Item_id, goods->ItemCount}});
  p.Send(BoughtForFindCoins());
}

ANSWERS {
  constexpr int onShed = 22004;
  LightFor(onShed, 0, [](Player& p) { return p.Bag(Shed).Items().empty() ? Parts() : Parts{Shed}; });
  AnswerHunt<Hunt::Items>();
  AnswerHunt<Hunt::Runes>();
  AnswerHunt<Hunt::Skills>();
  On<BuyForFindCoins>(BuyForCoins);
  On<TakeFindsHome>([](Player& p) { BringAllHome(p, p.Bag(Shed)); });
  When(SceneEntered, NewestFirst<Finds>);
  When(SceneEntered, [](Player& p) {
    DealAll(p);
    ShowFreeTries(p);
  });
  When(StyleLearned, DealAll);
  When(LevelReached, [](Player& p, int level) {
    if (level == p.Get(prop::Level)) DealAll(p);  // some prizes are of use only from this level on
    ShowFreeTries(p);
  });
  When(ClockSetBack, [](Player& p) {
    // A last try dated by the later clock would lie ahead and put off the next free one by as
    // much.
    for (const Hunt hunt : {Hunt::Skills, Hunt::Runes}) NotLater(p, {NamesOf(hunt).lastFree});
  });
}

}  // namespace sandbox
