#pragma once  // To know the titles of a player: Titles
// To get or show a title: UnlockTitle, ShowOwnTitle
#include "net/wire/said.h"
#include "records/rows.h"

// The player's titles.
struct Titles : RecordOf<Titles> {
  int32_t title = 0;
  int64_t until = 0;  // 0: it never expires
  RECORD("title_rec", title, until);
};

struct UnlockTitle {
  int32_t title = 0, bag = 0;
  ThingPlace thing;  // the item that gives the title, in that bag
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_ACTIVE_TITLE, title, bag, thing);
};
struct WearTitle {  // the bonuses of this title count from now on
  int32_t title = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_FIX_USE_PROP_TITLE, title);
};
struct ShowOwnTitle {  // shown above the player's head
  int32_t title = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_FIX_SHOW_TITLE, title);
};
