#pragma once  // To know whom somebody may fight, by his "PKMode" and his "Camp": PK_MODE, CAMP_TYPE, the RedSide and BlueSide of a battle
#include "base/enum_names.h"

// A player chooses by his mode whom he attacks, see ChooseFoes; a scene says which modes there are.
ENUM(PK_MODE, PK_MODE_PEACE, PK_MODE_FRIEND, PK_MODE_KILL, PK_MODE_INVADE, PK_MODE_GUARD, PK_MODE_CAMP,
    PK_MODE_STRONGHOLD, PK_MODE_MAX);
constexpr bool AllowsMode(int scene, int mode) {  // the "PKMode" of a scene: the mode m has the bit m + 1
  return mode >= 0 && mode < int(PK_MODE::PK_MODE_MAX) && (scene >> (mode + 1) & 1) != 0;
}
constexpr bool SparesSome(int mode) {  // players: then it matters who the others are
  return PK_MODE(mode) != PK_MODE::PK_MODE_PEACE && PK_MODE(mode) != PK_MODE::PK_MODE_KILL;
}

ENUM(CAMP_TYPE, CAMP_NPC_ENEMY, CAMP_PLAYER, CAMP_NPC_FRIEND, CAMP_NPC_NEUTRALITY, CAMP_NPC_RED, CAMP_NPC_BLUE);
constexpr int RedSide = int(CAMP_TYPE::CAMP_NPC_RED), BlueSide = int(CAMP_TYPE::CAMP_NPC_BLUE);
// What "camp_relation_rec" of a scene says of two camps.
enum CAMP_RELATION { CAMP_RELATION_NONE = -1, CAMP_RELATION_ENEMY, CAMP_RELATION_FRIEND, CAMP_RELATION_NEUTRALITY };
