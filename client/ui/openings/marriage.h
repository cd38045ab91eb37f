#pragma once
#include "core/opening.h"

struct ProposeTo {
  int64_t to = 0;
  OPENS("MarryMeetPanel", to);
};

struct HearProposal {
  std::string name;
  int64_t role = 0;
  int grade = 0;
  int64_t until = 0;
  OPENS("JieHunPanel", name, role, grade, until);
};

struct AwaitAnswer {  // to his own proposal
  std::string name;
  int grade = 0;
  int64_t until = 0;
  OPENS("AskMarryPanel", name, grade, until);
};
