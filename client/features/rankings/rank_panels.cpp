// The rankings of this server, and the ladder of all servers.
#include "features/rankings/ranking_page.h"

// The list order gives the index for ShowPanelInfo: 0 is Power, 9 is Ladder.
class RankMainPanel : public RankingPage {
 public:
  RankMainPanel()
      : RankingPage({Ranking::Power, Ranking::Level, Ranking::Skills, Ranking::Arena, Ranking::Allies, Ranking::Pets,
                        Ranking::Mounts, Ranking::RuneTower, Ranking::TeamBattle, Ranking::Ladder},
            "occupation_text", "function_text") {}
};
REGISTER(RankMainPanel);

// The two text names swap roles compared with RankMainPanel: here "function_text" holds the value
// and "occupation_text" the style.
class WorldRankMainPanel : public RankingPage {
 public:
  WorldRankMainPanel() : RankingPage({Ranking::AllLadders}, "function_text", "occupation_text") {}
};
REGISTER(WorldRankMainPanel);
