#pragma once  // To know which titles the player has: Titles; what is said about them: UnlockTitle
#include "net/wire/said.h"
#include "records/rows.h"

// The titles that the player has.
struct Titles : RecordOf<Titles> {
  int32_t title = 0;
  int64_t until = 0;  // 0: for good
  RECORD("title_rec", title, until);
};

struct UnlockTitle {
  int32_t title = 0, bag = 0;
  ThingPlace thing;  // which gives it, in that bag
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_ACTIVE_TITLE, title, bag, thing);
};
struct WearTitle {  // what it adds counts from now on
  int32_t title = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_FIX_USE_PROP_TITLE, title);
};
struct ShowOwnTitle {  // above his head
  int32_t title = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_FIX_SHOW_TITLE, title);
};
