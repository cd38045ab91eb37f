#pragma once  // To know what companions wear, have eaten and can do: Keepsakes, FosterCounts, CompanionSkills; to say what a pet, an ally or grown wings are asked to do, or given: RaiseCompanion, BringCompanion, GiveLore
#include "net/wire/said.h"
#include "records/rows.h"

// Of a companion.
struct Keepsakes : RecordOf<Keepsakes> {
  int32_t position = 0, item = 0;
  RECORD("EquipRec", position, item);
};
struct CompanionSkills : RecordOf<CompanionSkills> {
  int32_t skill = 0;
  int32_t active = 0;  // the same: clients read this one
  RECORD("PassiveSkillRec", skill, active);
};
struct LoreGains : RecordOf<LoreGains> {  // one row: what it gives beyond its own, as a share of that
  std::string unused;
  float share = 0;
  RECORD("SelfAddPropRec", unused, share);
};

// Of the player: how often each food has been given, by its row of "growth_foster_cfg".
struct FosterCounts : RecordOf<FosterCounts> {
  int32_t foster = 0, fed = 0;
  RECORD("FosterRec", foster, fed);
};

// A companion is named by its bag, which is a view, and its place there.

struct RaiseCompanion {  // by a step, for what that takes
  int32_t bag = 0;
  ThingPlace companion;
  std::optional<int32_t> comesFree;  // 1: the player is just shown his first ally, who comes along for nothing
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_COMMON_GROWTH, bag, companion, comesFree);
};
struct FeedCompanion {
  int32_t bag = 0;
  ThingPlace companion;
  int32_t food = 0;  // an item
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_COMMON_GROWTH, bag, companion, food);
};
struct FosterCompanions {  // all of a kind, with food that has its row in "growth_foster_cfg"
  int32_t food = 0;
  COMMAND(CLIENT_CUSTOMMSG_GROWTH_FOSTER, food);
};

// A skill as it is known, or the first level of a new one. One companion learns it, or all allies together: then it
// travels alone.
struct TeachCompanion {
  static TeachCompanion AllAllies(int skill) { return {.skillOrBag = skill, .companion = {}, .skill = {}}; }
  static TeachCompanion One(int bag, ThingPlace companion, int skill) { return {bag, companion, skill}; }
  bool IsForAllAllies() const { return !companion; }

  int32_t skillOrBag = 0;
  std::optional<ThingPlace> companion;
  std::optional<int32_t> skill;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, skillOrBag, companion, skill);
};

struct BringCompanion {  // a pet goes with the player, or grown wings are worn
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_GROWTH_BATTLE, place);
};

struct DressCompanion {
  int32_t bag = 0;
  ThingPlace companion, thing;  // which lies in the player's bag
  COMMAND(CLIENT_CUSTOMMSG_PUT_ON_GROWTH_EQUIP, bag, companion, thing);
};
struct UndressCompanion {
  int32_t bag = 0;
  ThingPlace companion;
  int32_t what = 0;  // the place of a piece that all allies wear, or the item of a keepsake
  COMMAND(CLIENT_CUSTOMMSG_TAKE_OFF_GROWTH_EQUIP, bag, companion, what);
};

struct GiveLore {  // all allies learn from things of the player's bag
  int32_t bag = 0;
  ThingPlace companion;
  Listed<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, bag, companion, things);
};
struct LoreGiven {
  bool isLearned = false;
  MESSAGE(SERVER_CUSTOMMSG_GROWTH_OBJECT_UPGRADE_RESULT, isLearned);
};
