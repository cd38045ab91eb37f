#pragma once  // Who is in a quiz, how well he does, and who has drunk at the banquet
#include "records/rows.h"

struct QuizRanks : RecordOf<QuizRanks> {  // of the scene, the best first
  int64_t role = 0;
  std::string name;
  int32_t score = 0, unused = 0;
  int64_t exp = 0;
  RECORD("question_rank_personal", role, name, score, unused, exp);
};
struct Drinkers : RecordOf<Drinkers> {  // of the scene
  int64_t role = 0;
  int32_t drinks = 0;
  int64_t exp = 0;
  RECORD("question_drinking_rec", role, drinks, exp);
};
