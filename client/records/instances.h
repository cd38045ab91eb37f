#pragma once  // To know what players have gained and picked up in an instance: CloneProps, FinalDrop
// To know the timers of an instance: Timers
#include "records/rows.h"

// A record of the scene: a row for each player in it.
struct CloneProps : RecordOf<CloneProps> {
  int64_t role = 0, exp = 0;
  int32_t inspired = 0;  // the number of buffs; each gives ten percent
  int32_t expInspiration = 0;
  std::array<int32_t, 2> paidWith{};  // how many buffs were paid with the first currency, and with the second
  RECORD("clone_prop_rec", role, exp, inspired, expInspiration, paidWith);
};
struct CloneInspirations : RecordOf<CloneInspirations> {
  int64_t role = 0;
  int32_t count = 0;
  float bonus = 0;
  RECORD("clone_inspire_rec", role, count, bonus);
};
struct Timers : RecordOf<Timers> {
  int32_t execute = 0;  // the "op_timer" of the event's rule
  int64_t start = 0;
  std::string key;
  RECORD("timer_rec", execute, start, key);
};
struct FinalDrop : RecordOf<FinalDrop> {
  int32_t unused = 0, item = 0, count = 0;
  int64_t owner = 0;  // 0: everybody
  RECORD("npc_final_drop_rec", unused, item, count, owner);
};

// A record of the player: the items picked up in the instance.
struct PickedUp : RecordOf<PickedUp> {
  int32_t item = 0, count = 0;
  RECORD("drop_item_rec", item, count);
};
struct PickedUpInRuin : RecordOf<PickedUpInRuin> {
  int32_t item = 0, count = 0;
  RECORD("drop_item_prepare_rec", item, count);
};

// A record of the scene: the events that run there.
struct EventInfo : RecordOf<EventInfo> {
  int32_t rule = 0, unused1 = 0, status = 0, unused2 = 0;
  int64_t start = 0;
  RECORD("event_info_rec", rule, unused1, status, unused2, start);
};

// A record of a scene where players defend a statue: what each player has done for it.
struct GuardRank : RecordOf<GuardRank> {
  std::string name;
  int64_t damage = 0;
  RECORD("scsw_rank", name, damage);
};
