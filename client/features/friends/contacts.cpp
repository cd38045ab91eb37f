#include "features/friends/contacts.h"

#include <algorithm>

#include "base/text.h"
#include "net/net_object_manager.h"
#include "net/player_records.h"
#include "tables/roles.h"

std::vector<Friend_Info> Contacts(SELECT_TYPE kind) {
  std::vector<Friend_Info> contacts;
  Ref<NetObject> player = MainPlayer();
  const char* record = kind == SELECT_TYPE::friends ? "friend_rec" : kind == SELECT_TYPE::blacklist ? "blacklist_rec" : "recent_rec";
  for (int row = 0; player && kind != SELECT_TYPE::enemy && row < player->GetRecordRowNum(record); ++row) {
    auto value = [&](int column) -> const Variant& { return player->GetRecordValue(record, row, column); };
    Friend_Info who;
    who.m_name = value(0).GetString();
    if (who.m_name.empty()) continue;
    if (kind == SELECT_TYPE::recent_contacts) {
      who.m_roleKey = value(2).GetInt(), who.m_whirsper = value(3).GetInt();
      who.intimacy = GameItemUtil::GetIntimacyByPlayerName(who.m_name);
    } else {
      const bool isFriend = kind == SELECT_TYPE::friends;
      who.m_RGuid = value(1).GetInt64(), who.m_level = value(2).GetInt(), who.m_viplevel = value(3).GetInt();
      who.m_isOnline = isFriend ? value(4).GetInt() : 0;
      who.m_roleKey = value(isFriend ? 6 : 4).GetInt(), who.m_guildName = value(isFriend ? 8 : 6).GetString();
      who.intimacy = isFriend ? value(13).GetInt() : -1;
    }
    contacts.push_back(who);
  }
  if (kind == SELECT_TYPE::friends)
    std::ranges::stable_sort(contacts, [](auto& a, auto& b) { return std::pair(a.m_isOnline == 1, a.m_level) > std::pair(b.m_isOnline == 1, b.m_level); });
  return contacts;
}
