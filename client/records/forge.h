#pragma once  // To improve worn equipment: RaisePlace, RefinePiece, WashPiece, PutGemIn, ForgeToSuit
#include "net/wire/said.h"

// Commands name a piece by the place where it is worn, and weapons in their box by their kind.

// ---- levels of places

struct RaisePlace {
  int32_t bag = 1;
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_EQUIP, bag, place);
};
struct RaiseAllPlaces {
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_ALL_EQUIP);
};  // raises each place once, while the money lasts
struct AllPlacesRaised {
  MESSAGE(SERVER_CUSTOMMSG_UPGRADE_ALL_EQUIP_RESULT);
};


struct PutGemIn {
  int32_t bag = 1;
  int32_t place = 0, groove = 0;
  ThingPlace gem;
  COMMAND(CLIENT_CUSTOMMSG_ENCHASE_EQUIP, bag, place, groove, gem);
};
struct TakeGemOut {
  int32_t bag = 1;
  int32_t place = 0, groove = 0;
  COMMAND(CLIENT_CUSTOMMSG_DISASSEMBLE_JEWEL, bag, place, groove);
};
struct RaiseGem {  // the gem counts as one of those needed for the better gem
  int32_t bag = 1;
  int32_t place = 0, groove = 0;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_JEWEL, bag, place, groove);
};


struct ForgeToSuit {
  int32_t bag = 1;
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_SUIT_EQUIP, bag, place);
};
struct ForgeBack {
  int32_t bag = 1;
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_UNSUIT_EQUIP, bag, place);
};

// ---- refining, enchanting and rerolling

struct RefinePiece {
  int32_t place = 0;
  int32_t part = 1;  // 1 the piece, 2 its gems
  bool keepsLevel = false;  // true: pays gold to keep the level if the attempt fails
  COMMAND(CLIENT_CUSTOMMSG_REQ_EQUIQ_REFINE, place, part, keepsLevel);
};
struct PieceRefined {
  int32_t result = 0;  // 1: success, 0: failure
  MESSAGE(SERVER_CUSTOMMSG_EQUIP_REFINE_RET, result);
};

struct CastSoulInto {
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_EQUIQ_INSP, place);
};

struct WashPiece {
  int32_t place = 0, weaponType = 0;
  int32_t way = 0;  // a Wash: what pays for the reroll
  Listed<int32_t> lines;
  COMMAND(CLIENT_CUSTOMMSG_REQ_EQUIQ_WASH, place, weaponType, way, lines);
};
struct OpenWashLine {
  static constexpr int most = 4, price = 100;  // the most properties of a piece, and the price of one more in gold
  int32_t place = 0, weaponType = 0;
  int32_t line = 0;
  COMMAND(CLIENT_CUSTOMMSG_EQUIQ_WASH_ACTIVE, place, weaponType, line);
};
