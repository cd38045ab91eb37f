#pragma once  // To know the fishing rooms, and a player's fishing gear: FishingRooms, FishingGear
#include <array>

#include "net/wire/said.h"
#include "records/rows.h"

struct FishingRooms : RecordOf<FishingRooms> {  // a record of the scene
  std::array<int64_t, 4> member{};  // the first member is the room's leader and ID; 0: a free place
  std::string name;
  std::string lock;  // "" if everybody may enter; the password itself stays on the server
  RECORD("go_fishing_room_list_rec", member, name, lock);

  int64_t Leader() const { return member[0]; }
  bool Has(int64_t role) const { return role > 0 && std::ranges::count(member, role) > 0; }
  int Count() const {
    return int(std::ranges::count_if(member, [](int64_t role) { return role > 0; }));
  }
};

struct FishingGear : RecordOf<FishingGear> {  // one row: the player's gear, and how many catches each part still lasts
  int32_t rod = 0, rodLeft = 0, hook = 0, hookLeft = 0, bait = 0, baitLeft = 0;
  RECORD("fishing_gear_rec", rod, rodLeft, hook, hookLeft, bait, baitLeft);
};

enum class FishingPart { Rod = 3300, Hook = 3301, Bait = 3302 };  // the Type of these items


struct CreateFishingRoom {
  std::string name, word;  // `word` is the password; "": everybody may enter
  COMMAND(CLIENT_CUSTOMMSG_REQ_CREATE_GO_FISHING_ROOM, name, word);
};
struct EnterFishingRoom {
  int64_t leader = 0;
  std::string word;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ENTER_GO_FISHING_ROOM, leader, word);
};
struct EnterAnyFishingRoom {
  COMMAND(CLIENT_CUSTOMMSG_REQ_ENTER_GO_FISHING_ROOM_QUICK);
};
struct LeaveFishingRoom {
  COMMAND(CLIENT_CUSTOMMSG_REQ_LEAVE_GO_FISHING_ROOM);
};

// ---- casting and catching

struct CastLine {
  COMMAND(CLIENT_CUSTOMMSG_REQ_GO_FISHING);
};
struct CastAgainAndAgain {
  COMMAND(CLIENT_CUSTOMMSG_REQ_CHANGE_AUTO_FISHING);
};
struct StopFishing {
  COMMAND(CLIENT_CUSTOMMSG_REQ_STOP_GO_FISHING);
};
struct FishBites {
  int32_t fish = 0;
  MESSAGE(SERVER_CUSTOMMSG_SELECT_FISH_SUCCESS, fish);
};
struct LandFish {
  COMMAND(CLIENT_CUSTOMMSG_REQ_CHECK_SLIP_AWAY_OR_HOOK);
};  // tries to land the fish
struct FishCaught {
  int32_t fish = 0;
  MESSAGE(SERVER_CUSTOMMSG_GO_FISHING_RESULT, fish);
};

// ---- gear and technique

struct UseFishingGear {
  ThingPlace gear;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ADD_OR_CHANGE_FISHING_GEAR, gear);
};
struct CastFar {
  int32_t how = 0;  // 1: far out
  COMMAND(CLIENT_CUSTOMMSG_REQ_CHANGE_POLE_TYPE, how);
};
struct ReelFast {
  int32_t how = 0;  // 1: fast
  COMMAND(CLIENT_CUSTOMMSG_REQ_CHANGE_SPEED_TYPE, how);
};
struct PullHard {
  int32_t how = 0;  // the strength, from 0 to 2
  COMMAND(CLIENT_CUSTOMMSG_REQ_CHANGE_STRENGTH_TYPE, how);
};
