#pragma once  // To know the red packets of a guild: GuildPackets
// To give a red packet: GiveRedPacket
#include "net/wire/said.h"
#include "records/rows.h"

// Gold that a player has left for the guild, divided into shares. Each member can open one share.
struct GuildPackets : RecordOf<GuildPackets> {
  int32_t packet = 0, shares = 0, money = 0;
  std::string sender;
  int32_t profession = 0, type = 0;
  int32_t opened = 0;  // 1: by this player
  int32_t left = 0;    // the shares left
  double time = 0;
  RECORD("redbag_list", packet, shares, money, sender, profession, type, opened, left, time);

  bool IsGone() const { return left < 1; }
  bool CanOpen() const { return opened != 1 && !IsGone(); }
};

struct GiveRedPacket {
  int32_t money = 0, shares = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_SEND_REDBAG, money, shares);
};
struct RedPacketCame {
  MESSAGE(SERVER_CUSTOMMSG_NEW_REDBAG);
};
struct OpenRedPacket {
  int32_t packet = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_GET_REDBAG, packet);
};
struct RedPacketOpened {
  Variant unused = 0;
  int32_t hasShare = 0;  // below 1: all shares were gone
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
