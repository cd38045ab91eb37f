#pragma once
#include "core/opening.h"

struct HearProposal {
  std::string name;
  int64_t role = 0;
  int grade = 0;
  OPENS("JieHunPanel", name, role, grade);
};

struct AwaitAnswer {  // the answer to the player's own proposal
  std::string name;
  int grade = 0;
  OPENS("AskMarryPanel", name, grade);
};
