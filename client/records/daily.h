#pragma once  // To know what a player has done today, what it has earned, and what he has missed: DailyActivities, DailyEvents, VitalityPrizes, MissedActivities
#include "net/wire/said.h"
#include "records/rows.h"

// How a player stands with something of the day.
enum DailyFlag : int32_t { NotNow = -1, ToDo = 0, DoneForToday = 1 };

// What is there all day, by the numbers of "active_main_cfg". Clients know bounties by the first row, and spying by
// the sixteenth.
struct DailyActivities : RecordOf<DailyActivities> {
  int32_t activity = 0, done = 0, unlocked = 0, flag = 0;
  RECORD("ActiveInfo", activity, done, unlocked, flag);
};

// What begins at an hour, by those of "active_time_cfg".
struct DailyEvents : RecordOf<DailyEvents> {
  int32_t event = 0, done = 0, unlocked = 0, flag = 0;
  int32_t told = 0;  // he knows that it runs
  int32_t goesOn = 0;  // although he has done it
  RECORD("ActiveTime", event, done, unlocked, flag, told, goesOn);
};

struct EventsToday : RecordOf<EventsToday> {  // that are held, by the same numbers
  int32_t event = 0;
  RECORD("EventValidOpen", event);
};

// What the vitality of a day earns, by how much of it.
struct VitalityPrizes : RecordOf<VitalityPrizes> {
  enum { Waits = -1, Claimable = 0, Claimed = 1 };
  int32_t vitality = 0, state = 0;
  RECORD("ActiveAward", vitality, state);
};

// What he can make up for, by the numbers of "active_main_cfg".
struct MissedActivities : RecordOf<MissedActivities> {
  int32_t activity = 0, times = 0, unused = 0, listed = 0;
  int32_t vipUsed = 0;  // of the times that only VIPs have
  int32_t added = 0;  // entries for today that came of it
  int32_t vipTimes = 0;
  RECORD("play_back_rec", activity, times, unused, listed, vipUsed, added, vipTimes);
};

struct TakeVitalityPrize {
  int32_t vitality = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_AWARD, vitality);
};
struct CloseEventNotice {  // he knows that it runs
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_CLOSE_NOTICE, event);
};
struct BringBackMissed {
  int32_t activity = 0;
  bool forGold = false;  // or for silver
  HowMany times;
  COMMAND(CLIENT_CUSTOMMSG_BACKTO_PLAY, activity, forGold, times);
};
struct BringBackAllMissed {
  bool forGold = false;
  COMMAND(CLIENT_CUSTOMMSG_BACKTO_PLAY_ALL, forGold);
};
struct MissedBroughtBack {
  int32_t row = 0;  // of MissedActivities
  MESSAGE(SERVER_CUSTOMMSG_GETBACK_PLAY, row);
};
