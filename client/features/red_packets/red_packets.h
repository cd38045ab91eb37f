#pragma once
#include <string>
#include <vector>

#include "net/net_object_manager.h"
#include "records/red_packets.h"

std::vector<GuildPackets> ReadRedPackets();  // of the player's guild: those that he has not opened come first
std::string RedPacketAvatar(int profession);
std::string RedPacketMoney(int type);  // what is in it
