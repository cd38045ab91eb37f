/*
 * Wakes and feeds a player's named weapons and uses their skills: the commands for waking and
 * feeding have server messages that name the weapon again, while level, experience and bonuses
 * stand in the rows of GodWeapons.
 */
#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The player's named weapons.
struct GodWeapons : RecordOf<GodWeapons> {
  int32_t weapon = 0;
  int32_t open = 0;
  int32_t level = 0;
  int32_t exp = 0;
  std::array<int64_t, 3> property{};  // packed: the current bonuses
  RECORD("fantasy_kongfu_rec", weapon, open, level, exp, property);
};

struct WakeGodWeapon {
  int32_t weapon = 0;
  COMMAND(CLIENT_CUSTOMMSG_OPEN_FANTASY_KONGFU, weapon);
};
struct GodWeaponWoken {
  int32_t weapon = 0;
  MESSAGE(SERVER_CUSTOMMSG_OPEN_FANTASY_KONGFU, weapon);
};
struct FeedGodWeapon {
  int32_t weapon = 0, food = 0;  // `food` is an item
  COMMAND(CLIENT_CUSTOMMSG_UPGRADE_FANTASY_KONGFU, weapon, food);
};
struct GodWeaponFed {
  int32_t weapon = 0;
  MESSAGE(SERVER_CUSTOMMSG_UPGRADE_FANTASY_KONGFU, weapon);
};
// Carries the skill alone, so unlike waking and feeding it doesn't tell the server which weapon is
// meant.
struct UseGodWeaponSkill {
  int32_t skill = 0;
  COMMAND(CLIENT_CUSTOMMSG_SKILL_USE_FANTAST_KONGFU, skill);
};
