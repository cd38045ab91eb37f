#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Players that the player knows, from the player's records: recent contacts, friends, and blocked players.
enum class SELECT_TYPE { recent_contacts, friends, enemy, blacklist };

struct Friend_Info {
  std::string m_name;
  int64_t m_RGuid = 0;
  int m_level = 0, m_viplevel = 0;
  int m_isOnline = 0;  // 1: online
  int m_roleKey = 0;
  std::string m_guildName;
  int intimacy = -1;   // below 0: not a friend
  int m_whirsper = 0;  // the number of unread messages
};
// Friends who are online come first, then players with higher levels.
std::vector<Friend_Info> Contacts(SELECT_TYPE kind);
