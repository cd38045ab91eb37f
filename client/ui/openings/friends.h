#pragma once
#include "core/opening.h"

struct SeeFriends {
  std::string page;  // "GiveHua" lets the player choose who gets flowers
  OPENS("FriendSelectPanel", page);
};

struct ChooseFlowers {
  int flower = 0;
  std::optional<int64_t> to;  // a player's ID
  OPENS("GiveHuaPanel", flower, to);
};

struct ReceiveFlowers {
  int64_t giver = 0;
  OPENS("ReceivingFlowersPanel", giver);
};

struct SeeIntimacy {
  int points = 0;
  OPENS("IntimacyPanel", points);
};
