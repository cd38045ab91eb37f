#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The card dungeon: a board of 36 cards, and the player's progress.
enum class CARD_STATE { CARD_STATE_DRAWED = 0, CARD_STATE_UNLOCK, CARD_STATE_LOCK, CARD_STATE_UNDRAWABLE };
enum class CARD_TYPE {
  CARD_TYPE_NONE = 0,
  CARD_TYPE_FREE_PRIZE,
  CARD_TYPE_PAID_PRIZE,
  CARD_TYPE_MONSTER,
  CARD_TYPE_BOSS,
  CARD_TYPE_TRAP,
  CARD_TYPE_EXIT,
  CARD_TYPE_MAX
};

struct BoardCards : RecordOf<BoardCards> {  // a row for each card, by its place
  int32_t state = 0;   // a CARD_STATE
  int32_t card = 0;    // a CARD_TYPE; known before the card is turned
  int32_t price = 0;   // the hammers needed for the fight
  int32_t prize = 0;   // a row of "card_prize_view_cfg"
  std::string items;   // "id,count;..."
  CARD_STATE State() const { return CARD_STATE(state); }
  CARD_TYPE Type() const { return CARD_TYPE(card); }
  RECORD("card_main_rec", state, card, price, prize, items);
};

struct BoardValues : RecordOf<BoardValues> {  // a row for each value of CARD_ASSIST_REC
  int32_t value = 0;
  RECORD("card_assist_rec", value);
};
enum CARD_ASSIST_REC : int32_t {
  CARD_ASSIST_SERIAL,
  CARD_ASSIST_PASSED,
  CARD_ASSIST_LEVEL,
  CARD_ASSIST_REC_FIRST,
  CARD_ASSIST_BOSS_CLEAR,
  CARD_ASSIST_PRIZE_BOSS,
  CARD_ASSIST_PRIZE_ALL_DRAW,
  CARD_ASSIST_PRIZE_ALL_PASSED,
  CARD_ASSIST_REC_REST,
  CARD_ASSIST_REC_TYPE_COUNT
};
// The rewards of a board. Their rows begin at CARD_ASSIST_PRIZE_BOSS.
enum class PRIZE_TYPE { BOSS_KILLED_PRIZE = 0, CARD_ALL_DRAWED_PRIZE, ALL_PASSED_PRIZE };

// True if the player has earned this reward of the board, claimed or not.
template <class Values>
bool HasEarned(const Values& values, PRIZE_TYPE prize) {
  switch (prize) {
    case PRIZE_TYPE::BOSS_KILLED_PRIZE: return values[CARD_ASSIST_BOSS_CLEAR].value != 0;
    case PRIZE_TYPE::CARD_ALL_DRAWED_PRIZE: return values.Count() > 0 && values[CARD_ASSIST_REC_REST].value < 1;
    case PRIZE_TYPE::ALL_PASSED_PRIZE: return values[CARD_ASSIST_PASSED].value != 0;
  }
  return false;
}
template <class Values>
bool HasTaken(const Values& values, PRIZE_TYPE prize) {
  return values[CARD_ASSIST_PRIZE_BOSS + int(prize)].value != 0;
}

struct BoardLog : RecordOf<BoardLog> {
  std::string time, text, values;  // `text` is a key; `values` are "5,20210001"
  RECORD("card_info_rec", time, text, values);
};

struct AskForCards {
  COMMAND(CLIENT_CUSTOMMSG_STEP_CARD_REQUIRE);
};  // asks for a new board if there is none
struct CardsAnswer {
  enum { Closed, Refreshed };
  int32_t answer = Closed;
  MESSAGE(SERVER_STEP_CARD_RESPONSE, answer);
};
struct TurnCard {
  int32_t card = 0;  // the place of the card
  COMMAND(CLIENT_CUSTOMMSG_DRAW_CARD, card);
};
struct StepOnCard {  // fights, buys or goes on, once the card is turned
  int32_t card = 0;
  std::optional<bool> several;  // true: buys several of the item at once
  COMMAND(CLIENT_CUSTOMMSG_STEP_CARD_CLICK, card, several);
};
struct CardEmptied {
  int32_t card = 0;
  MESSAGE(SERVER_STEP_CARD_SUCCESS, card);
};
struct CardRefused {
  enum { NotEnoughMoney, NotEnoughHammers };
  int32_t reason = NotEnoughMoney;
  MESSAGE(SERVER_DRAW_CARD_RESULT_ERROR, reason);
};
struct BuyHammers {
  bool several = false;  // true: buys all missing hammers
  COMMAND(CLIENT_CUSTOMMSG_BUY_HAMMER, several);
};
struct TakeCardPrize {
  int32_t prize = 0;  // a PRIZE_TYPE
  COMMAND(CLIENT_CUSTOMMSG_SEEK_PRIZE, prize);
};
struct CardPrizeTaken {
  int32_t prize = 0;
  std::string things;
  MESSAGE(SERVER_STEP_CARD_PRIZE, prize, things);
};
struct CardsOver {
  MESSAGE(SERVER_STEP_CARD_FINISH);
};  // the dungeon is finished for today
