#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// What great beasts wear: for each place of theirs where the piece lies among all that are worn.
struct BeastGear : RecordOf<BeastGear> {
  int32_t position = 0;            // the beast's, among the player's
  std::array<int32_t, 5> slot{};   // 0, or where nothing lies: it wears nothing there
  RECORD("god_beast_equip_rec", position, slot);
};

// A beast is named by its position.
struct CallBeast {  // it helps the player
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_HELP_FIGHT, beast);
};
struct SendBeastHome {
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_CALL_BACK, beast);
};
struct LetMoreBeastsHelp {
  COMMAND(CLIENT_CUSTOMMSG_REQ_ADD_CAN_HELP_NUMBER);
};  // one more at a time

struct DressBeast {
  int32_t beast = 0;
  ThingPlace piece;  // in the bag for such pieces
  COMMAND(CLIENT_CUSTOMMSG_REQ_PUT_ON_BEAST_EQUIPMENT, beast, piece);
};
struct UndressBeast {
  int32_t beast = 0;
  ThingPlace piece;  // among all that are worn
  COMMAND(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_GOD_BEAST_EQUIPMENT, beast, piece);
};
struct TakeAllFromBeast {
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_ALL, beast);
};
struct FeedBeastPiece {
  ThingPlace piece;        // among all that are worn
  bool isDouble = false;   // what has never been fed itself counts twice, for gold
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_INTENSIFY_BEAST_EQUIPMENT, piece, isDouble, things);
};
