#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Whom the player knows, as his records have them: whom he has talked to lately, his friends, and whom he has blocked.
enum class SELECT_TYPE { recent_contacts, friends, enemy, blacklist };

struct Friend_Info {
  std::string m_name;
  int64_t m_RGuid = 0;
  int m_level = 0, m_viplevel = 0;
  int m_isOnline = 0;  // 1: he is
  int m_roleKey = 0;
  std::string m_guildName;
  int intimacy = -1;   // below 0: no friend
  int m_whirsper = 0;  // what he has written and nobody has read
};
std::vector<Friend_Info> Contacts(SELECT_TYPE kind);  // friends who are there come first, then the higher levels
