#pragma once  // To know what a player has done today: DailyActivities, DailyEvents
// To know the rewards for vitality: VitalityPrizes
// To know what a player has missed: MissedActivities
#include "net/wire/said.h"
#include "records/rows.h"

// The player's progress with a daily activity or event.
enum DailyFlag : int32_t { NotNow = -1, ToDo = 0, DoneForToday = 1 };

// Activities that are open all day, by their IDs in "active_main_cfg". Clients find bounties in the first row and
// spying in the sixteenth.
struct DailyActivities : RecordOf<DailyActivities> {
  int32_t activity = 0, done = 0, unlocked = 0, flag = 0;
  RECORD("ActiveInfo", activity, done, unlocked, flag);
};

// Events that begin at a certain time, by their IDs in "active_time_cfg".
struct DailyEvents : RecordOf<DailyEvents> {
  int32_t event = 0, done = 0, unlocked = 0, flag = 0;
  int32_t told = 0;  // the player has been told that it runs
  int32_t goesOn = 0;  // it continues although the player has finished it
  RECORD("ActiveTime", event, done, unlocked, flag, told, goesOn);
};

struct EventsToday : RecordOf<EventsToday> {  // the events that take place today, by the same IDs
  int32_t event = 0;
  RECORD("EventValidOpen", event);
};

// The rewards for the vitality of a day, by the vitality needed.
struct VitalityPrizes : RecordOf<VitalityPrizes> {
  enum { Waits = -1, Claimable = 0, Claimed = 1 };
  int32_t vitality = 0, state = 0;
  RECORD("ActiveAward", vitality, state);
};

// What the player can make up for, by the IDs of "active_main_cfg".
struct MissedActivities : RecordOf<MissedActivities> {
  int32_t activity = 0, times = 0, unused = 0, listed = 0;
  int32_t vipUsed = 0;  // how many of the additional VIP times are used
  int32_t added = 0;  // additional entries for today, gained by making up
  int32_t vipTimes = 0;
  RECORD("play_back_rec", activity, times, unused, listed, vipUsed, added, vipTimes);
};

struct TakeVitalityPrize {
  int32_t vitality = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_AWARD, vitality);
};
struct CloseEventNotice {  // the player has seen that it runs
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_CLOSE_NOTICE, event);
};
struct BringBackMissed {
  int32_t activity = 0;
  bool forGold = false;  // false: for silver
  HowMany times;
  COMMAND(CLIENT_CUSTOMMSG_BACKTO_PLAY, activity, forGold, times);
};
struct BringBackAllMissed {
  bool forGold = false;
  COMMAND(CLIENT_CUSTOMMSG_BACKTO_PLAY_ALL, forGold);
};
struct MissedBroughtBack {
  int32_t row = 0;  // the row of MissedActivities
  MESSAGE(SERVER_CUSTOMMSG_GETBACK_PLAY, row);
};
