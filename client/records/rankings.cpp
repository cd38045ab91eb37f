/*
 * Holds one fixed row for each ranking: its two messages, its text keys and the layout of a
 * player's block. Read and Write both take their offsets from this row, so changing a number
 * changes both directions together.
 */
#include "records/rankings.h"

// Rows must stand in the order of the Ranking enumerators. Arena is 3, so it takes the fourth row:
// blocks of 18 values, the guild at offset 13. With the first block at 3, that guild is at 16, the
// next player's at 34. Only Mounts gives a twelfth number, `kind`; elsewhere it stays -1 and is
// skipped. In Power, `power` and `value` share offset 3, and Write stores `value` last.
const RankingInfo& RankingInfo::Of(Ranking ranking) {
  // width, guild, power, sex, weapon, wing, grade, body, head, style, value
  static const RankingInfo all[] = {
      {CLIENT_CUSTOMMSG_GET_FIGHT_POWER_TOP, SERVER_CUSTOMMSG_SEND_FIGHT_POWER_TOP, "FightPowerTopRec", "common_rank_1",
          "common_rank_1", {15, 4, 3, 7, 9, 10, 11, 12, 13, 14, 3}},
      {CLIENT_CUSTOMMSG_GET_LEVEL_TOP, SERVER_CUSTOMMSG_SEND_LEVEL_TOP, "LevelTopRec", "common_rank_2", "common_rank_2",
          {15, 4, 6, 7, 9, 10, 11, 12, 13, 14, 3}},
      {CLIENT_CUSTOMMSG_GET_SKILL_TOP, SERVER_CUSTOMMSG_SEND_SKILL_TOP, "", "common_rank_10", "common_rank_10",
          {17, 4, 6, 7, 9, 10, 11, 12, 15, 16, 14}},
      {CLIENT_CUSTOMMSG_GET_ARENA_TOP, SERVER_CUSTOMMSG_SEND_ARENA_TOP, "", "common_rank_3", "common_rank_2",
          {18, 13, 3, 4, 8, 14, 11, 7, 16, 17, 5}},
      {CLIENT_CUSTOMMSG_GET_BEAUTY_TOP, SERVER_CUSTOMMSG_SEND_BEAUTY_TOP, "BeautyTopRec", "common_rank_4",
          "common_rank_1", {16, 4, 6, 7, 9, 10, 11, 12, 14, 15, 13}},
      {CLIENT_CUSTOMMSG_GET_CUTE_PET_TOP, SERVER_CUSTOMMSG_SEND_CUTE_PET_TOP, "CutePetTopRec", "common_rank_6",
          "common_rank_1", {16, 4, 6, 7, 9, 10, 11, 12, 14, 15, 13}},
      {CLIENT_CUSTOMMSG_GET_MOUNT_TOP, SERVER_CUSTOMMSG_SEND_MOUNT_TOP, "MountTopRec", "common_rank_5", "common_rank_5",
          {18, 4, 6, 7, 9, 10, 11, 12, 16, 17, 13, 15}},
      {CLIENT_CUSTOMMSG_GET_RUNE_PAGODA_TOP, SERVER_CUSTOMMSG_SEND_RUNE_PAGODA_TOP, "RunePagodaTopRec", "common_rank_7",
          "common_rank_7", {16, 4, 6, 7, 9, 10, 11, 12, 14, 15, 13}},
      {CLIENT_CUSTOMMSG_GET_MOBA_SCORE, SERVER_CUSTOMMSG_SEND_MOBA_SCORE, "MoBaScoreRec", "common_rank_8",
          "rank_name_8", {17, 4, 6, 7, 9, 10, 11, 12, 15, 16, 13}},
      {CLIENT_CUSTOMMSG_GET_LADDER_SCORE, SERVER_CUSTOMMSG_SEND_LADDER_SCORE, "LadderScoreRec", "common_rank_11",
          "rank_name_8", {17, 4, 6, 7, 9, 10, 11, 12, 15, 16, 13}},
      {CLIENT_CUSTOMMSG_GET_LADDER_SCORE_WORLD, SERVER_CUSTOMMSG_SEND_LADDER_SCORE_WORLD, "", "common_rank_11",
          "rank_name_8", {17, 4, 6, 7, 9, 10, 11, 12, 15, 16, 13}},
  };
  // The table is static, so callers may keep the reference.
  return all[size_t(ranking)];
}
