#include "features/red_packets/red_packets.h"

#include <algorithm>

#include "net/server_time_manager.h"
#include "things/things.h"

std::vector<RedPacket> ReadRedPackets() {
  std::vector<RedPacket> packets;
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum("redbag_list"); ++row) {
    auto value = [&](int column) -> const Variant& { return player->GetRecordValue("redbag_list", row, column); };
    packets.push_back({value(0).GetInt(), value(1).GetInt(), value(2).GetInt(), value(3).GetString(), value(4).GetInt(),
        value(5).GetInt(), value(6).GetInt(), value(7).GetInt(),
        ServerTimeManager::ConvertDoubleToDateTime(value(8).GetDouble()).ToString("yyyy-MM-dd HH:mm")});
  }
  std::ranges::stable_sort(packets, {}, &RedPacket::isAccept);
  return packets;
}

std::string RedPacketAvatar(int profession) { return profession < 2 ? "icon_role_1" : "icon_role_2"; }

std::string RedPacketMoney(int type) {
  constexpr int ofPlayers = 100;
  return GameItemUtil::GetItemName(
      ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(type == ofPlayers ? 1 : 2));
}
