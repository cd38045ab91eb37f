/*
 * Keeps a player's board, its values and its log in records, and the hammers in two properties.
 * AskForCards deals a board if there is none. TurnCard leads to Draw, which turns an unlocked
 * card, and StepOnCard leads to Step, which deals with what lies on a turned one: a foe, a prize
 * for sale or the exit. Both pay through Spend. A card goes from locked to unlocked to drawn, and
 * its type becomes CARD_TYPE_NONE once its content is gone. Returning hammers are computed from a
 * stored time, so Hammers has to run before the stored count is relied on.
 */
#include <algorithm>

#include "base/date_time.h"
#include "core/config/system_cfg.h"
#include "properties/cards.h"
#include "records/cards.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/today.h"
#include "tables/card_clones.h"
#include "tables/items.h"

namespace sandbox {

// The card game: a board of 36 cards, new each day. Turning a card unlocks its neighbours. A monster's neighbours are
// unlocked once it is beaten. Both cost hammers, which come back with time.

constexpr int Side = 6, Cards = Side * Side;

static std::string Setting(const char* key) { return SystemValue("cardclone", key); }
static int MaxHammers() { return ParseInt(Setting("cardclone_maxhammer")); }

static bool IsOpen(Player& p) {
  const auto game = ConfigManager::Get<CardCloneMainCfgLoader>()->GetCardClone();
  return game && p.Get(prop::Level) >= game->needLevel && game->IsOpen(p.world.LocalTime());
}
static void TellState(Player& p) { p.Send(CardsAnswer{IsOpen(p) ? CardsAnswer::Refreshed : CardsAnswer::Closed}); }
// The log holds at most 30 entries; the oldest, in row 0, makes room for a new one.
static void Note(Player& p, const char* text, const std::string& values) {
  constexpr int Most = 30;
  auto log = BoardLog::Of(p);
  if (log.Count() >= Most) log.Remove(0);
  log.Add({.time = p.world.LocalTime().ToString("HH:mm"), .text = text, .values = values});
}

// ---- hammers

static int64_t Interval() { return std::max<int64_t>(1, ParseInt(Setting("cardclone_Hammer_intervaltime"))) * 60'000; }
// CardRecover is the time at which all hammers will be back, or 0 if none is missing. The hammer
// that is already on its way keeps its progress. With a maximum of 10, an interval of 5 minutes
// and 2 minutes left for the next hammer, a count of 7 gives now + 2 + 2 * 5 = 12 minutes. If none
// is on its way, it is 3 * 5 = 15 minutes.
static void SetHammers(Player& p, int count) {
  const int64_t now = p.world.Now(), missing = MaxHammers() - count,
                running = std::max<int64_t>(0, p.Get(prop::CardRecover) - now) % Interval();
  p.Set(prop::CardHammer, count);
  p.Set(prop::CardRecover,
      missing > 0 ? now + (running > 0 ? running + (missing - 1) * Interval() : missing * Interval()) : int64_t(0));
}
// Returns the player's hammers, with those that have come back meanwhile.
static int Hammers(Player& p) {
  const int64_t left = std::max<int64_t>(0, p.Get(prop::CardRecover) - p.world.Now());
  // Rounds up, as a hammer that is still on its way is missing: 12 minutes left at an interval of
  // 5 means 3 missing, so 7 of 10. The larger number counts, so this never takes hammers away.
  // CardRecover needs no change, since the time of the last hammer stays the same.
  const int count = std::max(p.Get(prop::CardHammer), MaxHammers() - int((left + Interval() - 1) / Interval()));
  if (count != p.Get(prop::CardHammer)) p.Set(prop::CardHammer, count);
  return count;
}
// True while a timer of WaitForNext is running, so that a player has no more than one.
struct Recovery {
  using EndsWithServer = void;
  bool waits = false;
};
static void WaitForNext(Player& p) {
  const int64_t left = p.Get(prop::CardRecover) - p.world.Now();
  // The exchange has to come last: it marks the timer as running, which must not happen if one of
  // the other conditions returns first. The chain of timers ends when all hammers are back or the
  // client is gone; SceneEntered starts it again.
  if (left <= 0 || !p.client || std::exchange(p.State<Recovery>().waits, true)) return;
  const int64_t next = left % Interval() ? left % Interval() : Interval();
  // The extra tenth of a second makes sure that the interval is over when Hammers computes the
  // count. The flag is cleared first, or WaitForNext would not set the next timer.
  p.world.After(double(next) / 1000 + 0.1, {&p, [&p] {
    p.State<Recovery>().waits = false;
    Hammers(p);
    WaitForNext(p);
  }});
}
// Hammers that were spent after the client had sent the current request.
struct GoneHammers {
  using EndsWithServer = void;
  int count = 0;
  int64_t since = 0;
};
// Counts as 0 as soon as the client knows of the latest spending, because `since` is moved on by
// each one.
static int GoneUnseen(Player& p) {
  const GoneHammers& gone = p.State<GoneHammers>();
  return gone.since > KnownUntil(p) ? gone.count : 0;
}
// Returns false, after telling the client, if there are too few hammers; nothing has changed then.
// Callers must therefore spend before they touch the board.
static bool Spend(Player& p, int hammers) {
  if (Hammers(p) < hammers) {
    p.Send(CardRefused{CardRefused::NotEnoughHammers});
    return false;
  }
  // Adds to what the client hasn't seen yet. An older sum that it has seen is dropped here, as
  // GoneUnseen then returns 0.
  p.State<GoneHammers>() = {GoneUnseen(p) + hammers, RealNow()};
  SetHammers(p, p.Get(prop::CardHammer) - hammers);
  Gets(p, "a look at a card");
  WaitForNext(p);
  return true;
}

// ---- the board

static void SetValue(Player& p, int which, int value) { BoardValues::Of(p).Set(which, {.value = value}); }
static int BoardValue(Player& p, int which) { return BoardValues::Of(p)[which].value; }

// `price` is what a foe on the card costs in Step, while turning the card costs OpenNeed of its
// kind. The prize is drawn from the rows of the same type and level; without such a row the card
// has no items.
static BoardCards Dealt(int level, const CardCloneCfg& kind) {
  BoardCards card{.state = int(CARD_STATE::CARD_STATE_LOCK), .card = kind.CardType};
  int least = 0, most = 0;
  if (GameItemUtil::SerializeItemString(kind.ClearNeedHammer, least, most)) card.price = Roll(least, most);
  std::vector<const CardPrizeCfg*> prizes;
  for (auto& [id, prize] : ConfigManager::Get<CardPrizeCfgLoader>()->GetData())
    if (prize.CardType == kind.CardType && prize.Level == level) prizes.push_back(&prize);
  if (prizes.empty()) return card;
  const CardPrizeCfg& prize = *OneOf(prizes);
  card.prize = prize.ID;
  card.items = std::to_string(prize.RandomPrize) + "," + std::to_string(prize.MaxDropNum);
  return card;
}
// Each card that isn't turned counts, blank ones too. Has to run after every deal and every turn,
// as the number is stored with the board's values.
static void CountRest(Player& p) {
  int rest = 0;
  for (const BoardCards& card : BoardCards::Of(p)) rest += card.State() != CARD_STATE::CARD_STATE_DRAWED;
  SetValue(p, CARD_ASSIST_REC_REST, rest);
}
static void DealCard(Player& p, int level, CARD_TYPE inCorner = CARD_TYPE::CARD_TYPE_FREE_PRIZE) {
  std::vector<BoardCards> cards;
  for (auto& [type, kind] : ConfigManager::Get<CardCloneCfgLoader>()->OfLevel(level))
    for (int i = 0; i < kind.CardNum && int(cards.size()) < Cards; ++i) cards.push_back(Dealt(level, kind));
  // Fills up with blank cards if the table has fewer than 36, so that each place of the board has
  // a row. Then shuffles from the last place down, swapping each card with one at or before it.
  cards.resize(Cards, {.state = int(CARD_STATE::CARD_STATE_LOCK)});
  for (int i = Cards - 1; i > 0; --i) std::swap(cards[size_t(i)], cards[size_t(Roll(0, i))]);
  // The card in the corner is open from the start. It must be a prize and not the exit.
  auto first = std::ranges::find(cards, int(inCorner), &BoardCards::card);
  if (first != cards.end()) std::swap(cards.front(), *first);
  cards.front().state = int(CARD_STATE::CARD_STATE_UNLOCK);

  auto board = BoardCards::Of(p);
  // SetValue writes to existing rows, so they are added first if Begin has just cleared them. On
  // the way to the next level they are kept, and with them the prizes already taken.
  auto values = BoardValues::Of(p);
  while (values.Count() < CARD_ASSIST_REC_TYPE_COUNT) values.Add({});
  SetValue(p, CARD_ASSIST_LEVEL, level);
  board.Clear();
  for (const BoardCards& card : cards) board.Add(card);
  CountRest(p);
}
static void Begin(Player& p) {  // begins a new game
  BoardLog::Of(p).Clear();
  BoardValues::Of(p).Clear();
  DealCard(p, 1);
  // Only after DealCard, which creates the rows of the values.
  SetValue(p, CARD_ASSIST_SERIAL, int(p.world.day));
}
static void OpenAround(Player& p, int index) {
  auto board = BoardCards::Of(p);
  const int x = index % Side, y = index / Side;
  for (auto [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
    const int nx = x + dx, ny = y + dy, next = ny * Side + nx;
    // The edges are checked before the board is read. Without them, card 5 at the end of the first
    // row would unlock card 6 at the start of the second. Card 7, at x 1 and y 1, has the
    // neighbours 8, 6, 13 and 1. Cards that are already unlocked or drawn keep their state.
    if (nx < 0 || nx >= Side || ny < 0 || ny >= Side || board[next].State() != CARD_STATE::CARD_STATE_LOCK) continue;
    board.Set(next, &BoardCards::state, int(CARD_STATE::CARD_STATE_UNLOCK));
  }
}
static Amounts ItemsOf(const BoardCards& card, int times = 1) {
  Amounts items = GameItemUtil::AnalyseItemString(card.items);
  for (auto& [thing, count] : items) count *= times;
  return items;
}
// The card stays drawn but has no type any more, so another Step on it does nothing and its
// content can't be had twice.
static void Empty(Player& p, int index) {  // removes what lies on the card
  auto board = BoardCards::Of(p);
  p.Send(CardEmptied{index});
  board.Set(index, &BoardCards::card, int(CARD_TYPE::CARD_TYPE_NONE));
}

static void Draw(Player& p, int index) {
  auto board = BoardCards::Of(p);
  const BoardCards card = board[index];
  if (index < 0 || index >= board.Count() || card.State() != CARD_STATE::CARD_STATE_UNLOCK) return;
  const CardCloneCfg* kind =
      ConfigManager::Get<CardCloneCfgLoader>()->Find(BoardValue(p, CARD_ASSIST_LEVEL), card.card);
  constexpr int TrapTakes = 1;
  if (!Spend(p, kind ? kind->OpenNeed : 1)) return;
  const bool isFoe = card.Type() == CARD_TYPE::CARD_TYPE_MONSTER || card.Type() == CARD_TYPE::CARD_TYPE_BOSS;
  board.Set(index, &BoardCards::state, int(CARD_STATE::CARD_STATE_DRAWED));
  // The neighbours of a foe stay locked until Step has beaten it.
  if (!isFoe) OpenAround(p, index);
  // A trap takes one more hammer on top of the cost of the turn. If the turn took the last one, it
  // takes nothing and isn't logged.
  if (card.Type() == CARD_TYPE::CARD_TYPE_TRAP && Hammers(p) > 0) {
    Spend(p, TrapTakes);
    Note(p, "cards_trap", std::to_string(TrapTakes));
  }
  if (card.Type() == CARD_TYPE::CARD_TYPE_FREE_PRIZE) {
    const Amounts items = ItemsOf(card);
    Give(p, items);
    if (!items.empty()) Note(p, "system_91000047", std::to_string(items.front().thing));
    Empty(p, index);
  }
  CountRest(p);
}

// True if hammers are still of use: for cards to turn, monsters, or another board.
static bool TakesHammers(Player& p) {
  const bool isLast = BoardValue(p, CARD_ASSIST_LEVEL) >= ConfigManager::Get<CardCloneCfgLoader>()->MaxLevel;
  for (const BoardCards& card : BoardCards::Of(p))
    if (card.State() != CARD_STATE::CARD_STATE_DRAWED || card.Type() == CARD_TYPE::CARD_TYPE_MONSTER ||
        card.Type() == CARD_TYPE::CARD_TYPE_BOSS || (card.Type() == CARD_TYPE::CARD_TYPE_EXIT && !isLast))
      return true;
  return BoardCards::Of(p).Count() == 0;
}

// `several` buys a multiple of the items at a price of its own, not at a multiple of the single
// price. Either way the card is empty afterwards. Use and payment are checked before anything is
// given, so a refused purchase leaves the card as it was.
static void Buy(Player& p, int index, const BoardCards& card, bool several) {
  const auto prize = ConfigManager::Get<CardPrizeCfgLoader>()->GetConfig(card.prize);
  int currency = 0, amount = 0;
  if (!prize || !GameItemUtil::SerializeItemString(several ? prize->MoreHuoBi : prize->BuyHuoBi, currency, amount))
    return;
  const Amounts items = ItemsOf(card, several ? prize->MorePrizeNum : 1);
  if (!HasUseForSome(p, items)) return;
  if (!Pay(p, {{CapitalType(currency), amount}})) return p.Send(CardRefused{CardRefused::NotEnoughMoney});
  Give(p, items);
  if (!items.empty()) Note(p, "system_91000048", std::to_string(amount) + "," + std::to_string(items.front().thing));
  Empty(p, index);
}
static void TakePrize(Player& p, int type) {  // `type` is one of the board's three prizes
  if (type < 0 || type > int(PRIZE_TYPE::ALL_PASSED_PRIZE)) return;
  const auto values = BoardValues::Of(p);
  if (!HasEarned(values, PRIZE_TYPE(type)) || HasTaken(values, PRIZE_TYPE(type))) return;
  // The marks for taken prizes follow each other from CARD_ASSIST_PRIZE_BOSS on, in the order of
  // PRIZE_TYPE. The mark is set before the prize is given.
  SetValue(p, CARD_ASSIST_PRIZE_BOSS + type, 1);
  const std::string prize = Setting(("prize_" + std::to_string(type)).c_str());
  Give(p, GameItemUtil::AnalyseItemString(prize));
  if (!p.collected) p.Send(CardPrizeTaken{.prize = type, .things = prize});
}

static void Step(Player& p, int index, bool several) {
  const BoardCards card = BoardCards::Of(p)[index];
  if (index < 0 || index >= BoardCards::Of(p).Count() || card.State() != CARD_STATE::CARD_STATE_DRAWED) return;
  switch (card.Type()) {
    case CARD_TYPE::CARD_TYPE_MONSTER:
    case CARD_TYPE::CARD_TYPE_BOSS:
      if (!Spend(p, card.price)) return;
      if (card.Type() == CARD_TYPE::CARD_TYPE_BOSS) SetValue(p, CARD_ASSIST_BOSS_CLEAR, 1);
      Note(p, "cards_beaten", std::to_string(card.price));
      Empty(p, index);
      return OpenAround(p, index);
    case CARD_TYPE::CARD_TYPE_PAID_PRIZE: return Buy(p, index, card, several);
    case CARD_TYPE::CARD_TYPE_EXIT: {
      const int next = BoardValue(p, CARD_ASSIST_LEVEL) + 1;
      if (next > ConfigManager::Get<CardCloneCfgLoader>()->MaxLevel) {
        SetValue(p, CARD_ASSIST_PASSED, 1);
        Empty(p, index);
      } else {
        // Must come before DealCard, which overwrites the values for the level and the remaining
        // cards. TakePrize does nothing if the prize wasn't earned or was already taken.
        SendEarned(p, "cards_of_level", [&] { TakePrize(p, int(PRIZE_TYPE::CARD_ALL_DRAWED_PRIZE)); });
        DealCard(p, next);
      }
      return p.Send(CardsAnswer{CardsAnswer::Refreshed});
    }
    default: return;
  }
}

ANSWERS {
  When(NewRole, [](Player& p) { p.Set(prop::CardHammer, MaxHammers()); });
  When(SceneEntered, [](Player& p) {
    // for roles from before this game existed
    if (BoardValues::Of(p).Count() == 0 && p.Get(prop::CardRecover) == 0) p.Set(prop::CardHammer, MaxHammers());
    Hammers(p);
    WaitForNext(p);
  });
  When(ClockSetBack, [](Player& p) { NotLater(p, {"CardRecover"}); });
  When(NewDay, [](Player& p) {
    if (BoardCards::Of(p).Count() == 0) return;
    SendEarned(p, "cards_of_day", [&] {
      // The last chance for prizes that were earned but not taken, as the next Begin clears the
      // values. TakePrize itself skips the others. The board is removed afterwards, so that the
      // next AskForCards deals a new one.
      for (int type = 0; type <= int(PRIZE_TYPE::ALL_PASSED_PRIZE); ++type) TakePrize(p, type);
    });
    BoardCards::Of(p).Clear();
    p.Send(CardsOver());
  });
  On<AskForCards>([](Player& p) {
    if (IsOpen(p) && BoardCards::Of(p).Count() == 0) Begin(p);
    TellState(p);
  });
  On<TurnCard>([](Player& p, const TurnCard& wish) {
    if (IsOpen(p)) {
      Draw(p, wish.card);
    } else {
      TellState(p);
    }
  });
  On<StepOnCard>([](Player& p, const StepOnCard& wish) {
    if (IsOpen(p)) {
      Step(p, wish.card, wish.several.value_or(false));
    } else {
      TellState(p);
    }
  });
  On<BuyHammers>([](Player& p, const BuyHammers& wish) {
    const int missing = MaxHammers() - Hammers(p);  // as many as the player has read, or one
    // Hammers spent since the client's last news are left out, so the player pays for no more than
    // was shown. With 7 of 10 shown, 2 more spent make 5 missing, and 5 - 2 = 3 are bought.
    const int count = wish.several ? missing - GoneUnseen(p) : std::min(1, missing);
    int currency = 0, amount = 0;
    GameItemUtil::SerializeItemString(PriceNamed("cardclone", "cardclone_hammer_huobi"), currency, amount);
    if (count < 1) return;
    if (!TakesHammers(p)) return p.Notice("cards_all_turned");
    if (!Pay(p, {{CapitalType(currency), amount * count}})) return p.Send(CardRefused{CardRefused::NotEnoughMoney});
    SetHammers(p, p.Get(prop::CardHammer) + count);
  });
  On<TakeCardPrize>([](Player& p, const TakeCardPrize& wish) { TakePrize(p, wish.prize); });

  Word("cards [LEVEL] [TYPE]: deals a new board of cards, with a card of that type in the first corner",
      [](Player& p, Args a) {
    Begin(p);
    // Replaces the board that Begin has just dealt; without a level, that one stays.
    if (a.Int(0) > 0) DealCard(p, a.Int(0), CARD_TYPE(a.Int(1, 1)));
    p.Send(CardsAnswer{CardsAnswer::Refreshed});
  });
}

}  // namespace sandbox
