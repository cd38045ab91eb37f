#pragma once  // To know what players have gained, bought and picked up in an instance, and its timers: CloneProps, FinalDrop, Timers
#include "records/rows.h"

// Of a scene: each player in it.
struct CloneProps : RecordOf<CloneProps> {
  int64_t role = 0, exp = 0;
  int32_t inspired = 0;  // ten percent each
  int32_t expInspiration = 0;
  std::array<int32_t, 2> paidWith{};  // how often with the first currency, and with the second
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

// Of the player: what he has picked up there.
struct PickedUp : RecordOf<PickedUp> {
  int32_t item = 0, count = 0;
  RECORD("drop_item_rec", item, count);
};
struct PickedUpInRuin : RecordOf<PickedUpInRuin> {
  int32_t item = 0, count = 0;
  RECORD("drop_item_prepare_rec", item, count);
};

// Of a scene: the events that are on there.
struct EventInfo : RecordOf<EventInfo> {
  int32_t rule = 0, unused1 = 0, status = 0, unused2 = 0;
  int64_t start = 0;
  RECORD("event_info_rec", rule, unused1, status, unused2, start);
};

// Of a scene where a statue is defended: what each has done for it.
struct GuardRank : RecordOf<GuardRank> {
  std::string name;
  int64_t damage = 0;
  RECORD("scsw_rank", name, damage);
};
