#include "kits/instances/trial_page.h"

// The way into the spy's errand, as a team.
class SpyGamePanel : public TrialPage {
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
};
REGISTER(SpyGamePanel);
