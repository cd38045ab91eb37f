#pragma once  // To know the equipment, food and skills of companions: Keepsakes, FosterCounts, CompanionSkills
// To raise, dress or teach a companion: RaiseCompanion, BringCompanion, GiveLore
#include "net/wire/said.h"
#include "records/rows.h"

// A record of the companion.
struct Keepsakes : RecordOf<Keepsakes> {
  int32_t position = 0, item = 0;
  RECORD("EquipRec", position, item);
};
struct CompanionSkills : RecordOf<CompanionSkills> {
  int32_t skill = 0;
  int32_t active = 0;  // the same as `skill`; clients read this one
  RECORD("PassiveSkillRec", skill, active);
};
struct LoreGains : RecordOf<LoreGains> {  // one row: the additional bonus, as a share of the companion's own
  std::string unused;
  float share = 0;
  RECORD("SelfAddPropRec", unused, share);
};

// A record of the player: how often each food has been given, by its row of "growth_foster_cfg".
struct FosterCounts : RecordOf<FosterCounts> {
  int32_t foster = 0, fed = 0;
  RECORD("FosterRec", foster, fed);
};

// Commands name a companion by its bag, which is a view, and by its place there.

struct RaiseCompanion {  // raises it by a step, for the items or money needed
  int32_t bag = 0;
  ThingPlace companion;
  std::optional<int32_t> comesFree;  // 1: does nothing if the step has a price; the screen has called the ally free
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_COMMON_GROWTH, bag, companion, comesFree);
};
struct FeedCompanion {
  int32_t bag = 0;
  ThingPlace companion;
  int32_t food = 0;  // an item
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_COMMON_GROWTH, bag, companion, food);
};
struct FosterCompanions {  // feeds all companions of a kind; the food needs a row in "growth_foster_cfg"
  int32_t food = 0;
  COMMAND(CLIENT_CUSTOMMSG_GROWTH_FOSTER, food);
};

// Teaches a skill. `skill` is the level that the companion knows, or the first level of a new skill. If all allies
// learn it together, only the skill is sent.
struct TeachCompanion {
  static TeachCompanion AllAllies(int skill) { return {.skillOrBag = skill, .companion = {}, .skill = {}}; }
  static TeachCompanion One(int bag, ThingPlace companion, int skill) { return {bag, companion, skill}; }
  bool IsForAllAllies() const { return !companion; }

  int32_t skillOrBag = 0;
  std::optional<ThingPlace> companion;
  std::optional<int32_t> skill;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, skillOrBag, companion, skill);
};

struct BringCompanion {  // takes a pet along, or puts on grown wings
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_GROWTH_BATTLE, place);
};

struct DressCompanion {
  int32_t bag = 0;
  ThingPlace companion, thing;  // `thing` is in the player's bag
  COMMAND(CLIENT_CUSTOMMSG_PUT_ON_GROWTH_EQUIP, bag, companion, thing);
};
struct UndressCompanion {
  int32_t bag = 0;
  ThingPlace companion;
  int32_t what = 0;  // the place of a piece that all allies wear, or the item ID of an accessory
  COMMAND(CLIENT_CUSTOMMSG_TAKE_OFF_GROWTH_EQUIP, bag, companion, what);
};

struct GiveLore {  // teaches all allies with items of the player's bag
  int32_t bag = 0;
  ThingPlace companion;
  Listed<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, bag, companion, things);
};
struct LoreGiven {
  bool isLearned = false;
  MESSAGE(SERVER_CUSTOMMSG_GROWTH_OBJECT_UPGRADE_RESULT, isLearned);
};
