#pragma once  // To know who has how many points in a contest: SyzfRank, XianmoRank
#include "records/rows.h"

// Of a scene, the best first.
struct SyzfRank : RecordOf<SyzfRank> {  // each for himself
  std::string name;
  int32_t unused = 0, score = 0;
  RECORD("syzf_rank", name, unused, score);
};
struct XianmoRank : RecordOf<XianmoRank> {  // of two camps
  std::string name;
  int32_t kills = 0, deaths = 0, score = 0, unused1 = 0;
  int32_t mostInARow = 0, fightPower = 0, unused2 = 0;
  int32_t camp = 0;
  RECORD("xianmo_rank", name, kills, deaths, score, unused1, mostInARow, fightPower, unused2, camp);
};
