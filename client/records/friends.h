#pragma once  // To know a player's friends, blocked players and recent contacts: Friends, Blacklist, RecentContacts
// To answer or send a friend request: FriendRequests, AskForFriend
#include "net/wire/said.h"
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
  int32_t team = 0;  // 0: no team
  int32_t intimacy = 0;
  RECORD("friend_rec", name, role, level, vipLevel, online, lastSeen, roleKey, fightPower, guild, title, profession,
      transferStage, team, intimacy);
};

// Players whose messages this player doesn't get.
struct Blacklist : RecordOf<Blacklist> {
  std::string name;
  int64_t role = 0;
  int32_t level = 0, vipLevel = 0, roleKey = 0, fightPower = 0;
  std::string guild;
  int32_t title = 0;
  RECORD("blacklist_rec", name, role, level, vipLevel, roleKey, fightPower, guild, title);
};

// Players with whom this player has chatted recently.
struct RecentContacts : RecordOf<RecentContacts> {
  std::string name;
  int32_t unused = 0, roleKey = 0;
  int32_t unread = 0;  // unread messages
  RECORD("recent_rec", name, unused, roleKey, unread);
};

// Players who have sent this player a friend request.
struct FriendRequests : RecordOf<FriendRequests> {
  std::string name;
  int32_t unused = 0, level = 0, unused2 = 0, unused3 = 0, fightPower = 0;
  RECORD("friend_request_rec", name, unused, level, unused2, unused3, fightPower);
};

// ---- requests and friends

struct AskForFriend {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 0, name);
};
struct DropFriend {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 1, name);
};
struct BlockPlayer {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 2, name);
};
struct UnblockPlayer {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 3, name);
};
struct AcceptFriends {
  std::string name;
  bool all = false;  // true: answers all requests; `name` is ignored
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 5, name, all);
};
struct RefuseFriends {
  std::string name;
  bool all = false;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 6, name, all);
};

struct SearchPlayer {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 4, name);
};
struct PlayerFound {
  struct Card {
    std::string name;
    int32_t level = 0;
    Variant unused = 0;
    WIRE(name, level, unused, unused, unused, unused, unused, unused);
  };
  std::optional<Card> player;  // none if no player has this name
  MESSAGE(SERVER_CUSTOMMSG_SEARCH_RESULT, player);
};
struct SeeNewFriends {
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 7);
};  // asks for players who could become friends
struct FriendsToMake {
  struct Card {
    std::string name;
    int32_t level = 0, vipLevel = 0, online = 1, roleKey = 0, fightPower = 0;
    std::string guild;
    int32_t title = 0;
    Variant unused = 0;
    WIRE(name, level, vipLevel, online, roleKey, fightPower, guild, title, unused, unused, unused);
  };
  std::vector<Card> players;
  MESSAGE(SERVER_CUSTOMMSG_AROUND_PLAYER_RESULT, players);
};

struct HonourFriend {
  enum Way : int32_t { Flower = 1, Kiss };  // a kiss is the answer to flowers
  Way way = Flower;
  int64_t role = 0;
  std::optional<int32_t> flower, count;
  SUBCOMMAND(CLIENT_CUSTOMMSG_FRIEND, 15, way, role, flower, count);
};
struct FlowersArrived {
  enum Way : int32_t { Received = -1, Given = 1 };
  Way way = Given;
  int64_t role = 0;  // the other player
  MESSAGE(SERVER_CUSTOMMSG_ADD_DENSITY_OK, way, role);
};

struct SeePlayer {
  std::string name;
  COMMAND(CLIENT_CUSTOMMSG_OTHER_ROLE_INFO, name);
};
struct PlayerLooks {
  std::string document;  // XML: the player's data and equipment
  MESSAGE(SERVER_CUSTOMMSG_CHECK_ROLE_INFO, document);
};
