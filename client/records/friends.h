#pragma once  // To know friends, blocked players and those one has talked to: Friends, Blacklist, RecentContacts, FriendRequests
#include "records/rows.h"

struct Friends : RecordOf<Friends> {
  std::string name;
  int64_t role = 0;
  int32_t level = 0, vipLevel = 0;
  int32_t online = 0;
  int64_t lastSeen = 0;
  int32_t roleKey = 0, fightPower = 0;
  std::string guild;
  int32_t title = 0, profession = 0, transferStage = 0;
  int32_t team = 0;  // 0: he has none
  int32_t intimacy = 0;
  RECORD("friend_rec", name, role, level, vipLevel, online, lastSeen, roleKey, fightPower, guild, title, profession,
      transferStage, team, intimacy);
};

// Those whom the player doesn't want to hear of.
struct Blacklist : RecordOf<Blacklist> {
  std::string name;
  int64_t role = 0;
  int32_t level = 0, vipLevel = 0, roleKey = 0, fightPower = 0;
  std::string guild;
  int32_t title = 0;
  RECORD("blacklist_rec", name, role, level, vipLevel, roleKey, fightPower, guild, title);
};

// Those with whom he has talked lately.
struct RecentContacts : RecordOf<RecentContacts> {
  std::string name;
  int32_t unused = 0, roleKey = 0;
  int32_t unread = 0;  // lines of theirs
  RECORD("recent_rec", name, unused, roleKey, unread);
};

// Who would like to be his friend.
struct FriendRequests : RecordOf<FriendRequests> {
  std::string name;
  int32_t unused = 0, level = 0, unused2 = 0, unused3 = 0, fightPower = 0;
  RECORD("friend_request_rec", name, unused, level, unused2, unused3, fightPower);
};
