#pragma once
#include <string>
#include <vector>

#include "net/net_object_manager.h"

// A sum that somebody has left for his guild, in shares. Each member may open one.
struct RedPacket {
  int id = 0, count = 0, totalMoney = 0;
  std::string name;  // of who has left it
  int prof = 0, type = 0, isAccept = 0, restAmount = 0;  // isAccept: 1 when the player has opened it
  std::string time;

  bool IsGone() const { return restAmount < 1; }
  bool CanOpen() const { return isAccept != 1 && !IsGone(); }
};

std::vector<RedPacket> ReadRedPackets();  // of the player's guild: those that he has not opened come first
std::string RedPacketAvatar(int profession);
std::string RedPacketMoney(int type);  // what is in it
