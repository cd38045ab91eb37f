#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The old pictures that the player completes.
struct Pictures : RecordOf<Pictures> {
  int32_t page = 0;
  int32_t pieces = 0;  // a bit for each piece
  RECORD("qmsht_rec", page, pieces);
};

struct SetPicturePiece {
  int32_t bag = 0;  // the box of pieces
  ThingPlace piece;
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_QMSHT, 1, bag, piece);
};
