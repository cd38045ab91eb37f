#pragma once
#include <string>
#include <vector>

#include "net/net_object_manager.h"
#include "records/red_packets.h"

// Red packets of the player's guild; those that the player hasn't opened come first.
std::vector<GuildPackets> ReadRedPackets();
std::string RedPacketAvatar(int profession);
std::string RedPacketCurrency(int type);  // the currency in the packet
