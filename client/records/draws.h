#pragma once  // To draw prizes for tickets: DrawForTickets
// To know who has won which prize: PrizesDrawn
#include "net/wire/said.h"

struct BuyTickets {
  int32_t activity = 0;
  HowMany count;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, activity, count);
};
struct DrawForTickets {
  int32_t activity = 0, times = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, activity, times);
};
struct PrizesDrawn {
  int32_t unused = 0, times = 0, unused2 = 0;
  std::string things;  // items and counts: "20210001,5;20210006,1"
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_LOTTERY_ITEM, unused, times, unused2, things);
};

struct PrizeWinner {
  std::string player;
  int32_t unused = 0, unused2 = 0;
  std::string things;
  WIRE(player, unused, unused2, things);
};
struct PrizeWinners {  // the latest first
  int32_t activity = 0;
  std::vector<PrizeWinner> winners;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_NOTE_REF, activity, winners);
};
