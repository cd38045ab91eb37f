/*
 * Carries a player's choices to the server, a request for each setting, and reads lists of
 * switches back from the player's records. Single settings travel as one number or one bool. The
 * lists travel as Switched elements, while their records hold a row for each switch, with its key
 * in the first column. A bool starts as false, so a request left unfilled says off.
 */
#pragma once  // To send a player's settings to the server: auto-fight, auto-pickup and notifications
#include "net/wire/said.h"
#include "records/rows.h"

// ---- auto-fight

struct DrinkBelowHealth {
  int32_t percent = 0;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_SET_HP, percent);
};
struct DrinkBelowEnergy {
  int32_t percent = 0;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_SET_MP, percent);
};
struct PickUpByItself {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_AUTO_PICKUP, isOn);
};
struct BuyByItself {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_AUTO_BUY, isOn);
};
struct SellByItself {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_AUTO_SELL, isOn);
};
struct ReviveByItself {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_AUTO_RELIVE, isOn);
};
struct FeedAlliesByItself {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_BEAUTY_AUTO_EAT_EQUIP, isOn);
};

// ---- lists of switches

struct Switched {
  // Its meaning depends on the request that holds the list.
  int32_t id = 0;
  bool isOn = false;
  WIRE(id, isOn);
};
struct PickUpChoices : RecordOf<PickUpChoices> {
  // The check of columns drops the underscore, which only avoids the C++ keyword.
  int32_t class_ = 0, on = 0;  // `class_` is an OFFLINE_PICKUP_ENUM
  RECORD("offline_pickup_rec", class_, on);
};
// Find for an activity without a row reads on as 0 too; only its conversion to bool tells this
// from a stored 0.
struct ActivityNews : RecordOf<ActivityNews> {
  int32_t activity = 0, on = 0;
  RECORD("activity_push_rec", activity, on);
};
struct NewsWhileAway : RecordOf<NewsWhileAway> {
  int32_t push = 0, on = 0;
  RECORD("offline_push_rec", push, on);
};
struct PickUpKinds {  // each is an OFFLINE_PICKUP_ENUM
  std::vector<Switched> switches;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_SET_PICKUP_TYPE, switches);
};
struct TellOfActivities {
  std::vector<Switched> switches;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVITY_PUSH, switches);
};
struct TellWhileAway {
  std::vector<Switched> switches;
  COMMAND(CLIENT_CUSTOMMSG_OFFLINE_PUSH, switches);
};

// ---- notifications and display

struct TellNothing {
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_CLIENT_PUSH_OPEN_OR_CLOSE, isOn);
};
// For 22:30, begin is 22 * 3600 + 30 * 60 = 81000.
struct LeaveInPeace {
  bool isOn = false;
  int32_t begin = 0, end = 0;  // in seconds since midnight
  COMMAND(CLIENT_CUSTOMMSG_BOTHER_PUSH, isOn, begin, end);
};
struct ShowOthers {  // limits the number of other players shown
  int32_t count = 0;
  COMMAND(CLIENT_CUSTOMMSG_VISUALPLAYER, count);
};
