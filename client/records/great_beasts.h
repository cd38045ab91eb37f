#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The equipment of beasts. Each cell is a place in the view of all worn equipment.
struct BeastGear : RecordOf<BeastGear> {
  int32_t position = 0;            // the beast's position among the player's beasts
  std::array<int32_t, 5> slot{};   // 0 or an empty place of that view: nothing is worn here
  RECORD("god_beast_equip_rec", position, slot);
};

// Commands name a beast by its position.
struct CallBeast {  // lets the beast help the player
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_HELP_FIGHT, beast);
};
struct SendBeastHome {
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_CALL_BACK, beast);
};
struct LetMoreBeastsHelp {
  COMMAND(CLIENT_CUSTOMMSG_REQ_ADD_CAN_HELP_NUMBER);
};  // allows one more beast to help

struct DressBeast {
  int32_t beast = 0;
  ThingPlace piece;  // in the bag for such pieces
  COMMAND(CLIENT_CUSTOMMSG_REQ_PUT_ON_BEAST_EQUIPMENT, beast, piece);
};
struct UndressBeast {
  int32_t beast = 0;
  ThingPlace piece;  // in the view of all worn equipment
  COMMAND(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_GOD_BEAST_EQUIPMENT, beast, piece);
};
struct TakeAllFromBeast {
  int32_t beast = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_ALL, beast);
};
struct FeedBeastPiece {
  ThingPlace piece;        // in the view of all worn equipment
  bool isDouble = false;   // true: pays gold so that food counts double, unless the food has been fed itself
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_INTENSIFY_BEAST_EQUIPMENT, piece, isDouble, things);
};
