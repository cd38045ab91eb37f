#pragma once  // What is said about the red packets of a guild: GiveRedPacket
#include "net/wire/said.h"

struct GiveRedPacket {
  int32_t money = 0, shares = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_SEND_REDBAG, money, shares);
};
struct RedPacketCame { MESSAGE(SERVER_CUSTOMMSG_NEW_REDBAG); };
struct OpenRedPacket {
  int32_t packet = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_GET_REDBAG, packet);
};
struct RedPacketOpened {
  Variant unused = 0;
  bool hasShare = false;  // else others were faster
  MESSAGE(SERVER_CUSTOMMSG_GET_REDBAG_RET, unused, hasShare);
};
struct SeeRedPacket {
  int32_t packet = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_LOOK_REDBAG, packet);
};
struct RedPacketShares {
  struct Share {
    int32_t money = 0;
    int32_t role = 0;
    std::string name;
    int32_t profession = 0;
    WIRE(money, role, name, profession);
  };
  std::vector<Share> shares;
  MESSAGE(SERVER_CUSTOMMSG_LOOK_REDBAG, shares);
};
