/*
 * Copies the guild's packet records into display order and picks the avatar and the currency name
 * for the panels.
 */
#include "features/red_packets/red_packets.h"

#include <algorithm>

#include "net/server_time_manager.h"
#include "core/texts/language.h"
#include "things/things.h"

std::vector<GuildPackets> ReadRedPackets() {
  std::vector<GuildPackets> packets;
  for (const GuildPackets& packet : GuildPackets::Of(MainPlayer())) packets.push_back(packet);
  // The sort is stable, so packets with the same opened value keep the order of the records.
  std::ranges::stable_sort(packets, {}, &GuildPackets::opened);
  return packets;
}

std::string RedPacketAvatar(int profession) { return profession < 2 ? "icon_role_1" : "icon_role_2"; }

std::string RedPacketCurrency(int type) {
  constexpr int ofPlayers = 100;
  // Type 100 takes the currency of capital type 1, and other types take that of capital type 2.
  const int item = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(type == ofPlayers ? 1 : 2);
  return GameItemUtil::GetLanguage("name_" + std::to_string(item));
}
