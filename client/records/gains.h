#pragma once  // To tell a player about gains: GainsThings, GainsExperience, GainsHealth, OpensBox, FindsThing
#include "net/wire/said.h"

// Lists of items are texts with IDs and counts: "20210001,5;20210002,1".
struct GainsThings {
  int32_t unused = 0;
  std::string things;
  MESSAGE(SERVER_CUSTOMMSG_GET_ITEM, unused, things);
};
struct OpensBox {
  std::string box, things;  // the box's ID, and the items in it
  MESSAGE(SERVER_CUSTOMMSG_GET_ITEM_BY_DROP, box, things);
};
struct FindsThing {  // an item picked up from the ground at that position
  int32_t thing = 0, count = 0, x = 0, y = 0, z = 0;
  MESSAGE(SERVER_CUSTOMMSG_PICKUP_ITEM_SUCCESS, thing, count, x, y, z);
};
struct GainsReward {  // the reward for a daily activity
  int32_t thing = 0;
  MESSAGE(SERVER_CUSTOMMSG_ACTIVE_REWARD_SUCCESS, thing);
};

struct GainsExperience {
  int64_t amount = 0;
  int32_t source = 0;  // an ADDEXP_TYPE
  int32_t unused = 0;
  MESSAGE(SERVER_CUSTOMMSG_ADD_EXP, amount, source, unused);
};
struct GainsPractice {
  int32_t amount = 0;
  MESSAGE(SERVER_CUSTOMMSG_ADD_SP, amount);
};
struct GainsHealth {
  int64_t amount = 0;
  MESSAGE(SERVER_CUSTOMMSG_ADD_HP, amount);
};
struct GainsEnergy {
  int64_t amount = 0;
  MESSAGE(SERVER_CUSTOMMSG_ADD_MP, amount);
};

// ---- gains while the player was away

struct AskWhatWasLearned {
  COMMAND(CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP);
};
struct LearnedAway {
  int32_t minutes = 0, level = 0;
  MESSAGE(SERVER_CUSTOMMSG_OFFLINE_GET_EXP, minutes, level);
};
struct TakeWhatWasLearned {
  bool isHalf = false;
  COMMAND(CLIENT_CUSTOMMSG_FIND_OFFLINE_EXP, isHalf);
};
struct LearnedTaken {
  MESSAGE(SERVER_CUSTOMMSG_OFFLINE_GET_EXP_COMPLETE);
};


struct TakeNewcomerGift {
  COMMAND(CLIENT_CUSTOMMSG_GET_EQUIP_GIVE);
};
