#pragma once  // To know whom a character may attack, by "PKMode" and "Camp": PK_MODE, CAMP_TYPE
// To know the sides of a battle: RedSide, BlueSide
#include "base/enum_names.h"

// The players choose by their mode whom they can attack, see ChooseFoes. The scene says which modes are allowed.
ENUM(PK_MODE, PK_MODE_PEACE, PK_MODE_FRIEND, PK_MODE_KILL, PK_MODE_INVADE, PK_MODE_GUARD, PK_MODE_CAMP,
    PK_MODE_STRONGHOLD, PK_MODE_MAX);
// `scene` is the "PKMode" of the scene, where mode m has the bit m + 1.
constexpr bool AllowsMode(int scene, int mode) {
  return mode >= 0 && mode < int(PK_MODE::PK_MODE_MAX) && (scene >> (mode + 1) & 1) != 0;
}
constexpr bool SparesSome(int mode) {  // true if players in this mode can attack some players but not others
  return PK_MODE(mode) != PK_MODE::PK_MODE_PEACE && PK_MODE(mode) != PK_MODE::PK_MODE_KILL;
}

ENUM(CAMP_TYPE, CAMP_NPC_ENEMY, CAMP_PLAYER, CAMP_NPC_FRIEND, CAMP_NPC_NEUTRALITY, CAMP_NPC_RED, CAMP_NPC_BLUE);
constexpr int RedSide = int(CAMP_TYPE::CAMP_NPC_RED), BlueSide = int(CAMP_TYPE::CAMP_NPC_BLUE);
// The relation of two camps in "camp_relation_rec" of a scene.
enum CAMP_RELATION { CAMP_RELATION_NONE = -1, CAMP_RELATION_ENEMY, CAMP_RELATION_FRIEND, CAMP_RELATION_NEUTRALITY };
