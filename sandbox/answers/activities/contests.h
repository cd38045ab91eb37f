#pragma once  // To let players compete in an activity, see who leads, keep how it ended, and send the prizes: AddContest, OrderOf, EndContest, SendPrizes
#include "sandbox/answers/activities/activities.h"
#include "tables/activity_deals.h"

// An activity of template 3: what each place of a ranking gives. Its file of answers only says what counts:
//
//   AddContest(21012, [](Player& p) -> int64_t { return p.Get(prop::Level); });
//
// Clients ask for the list and for the look of whoever leads. When it is over, SendPrizes writes to all who have won.
namespace sandbox {

// `unit`: how much of that is 1 of what its document asks for.
void AddContest(int activity, int64_t (*reached)(Player&), int64_t unit = 1);
// who has reached anything, the best first
std::vector<std::pair<int64_t, Ref<Player>>> OrderOf(World& world, int activity);

// As its page shows it: now, or as it was at its end, since whoever does better afterwards is too late.
struct ContestPlace {
  FIELD(std::string, name);
  FIELD(int, reached);
};
struct ContestList {
  FIELD(std::vector<ContestPlace>, places);
  FIELD(std::vector<int>, leader);  // his look
};
ContestList ListOf(World& world, int activity);
void TellAll(World& world, int activity);  // whoever looks at it sees that somebody has overtaken him
void EndContest(World& world, int activity);
void ShowLeader(Player& p, const Player& leader);  // how he looks
void SendPrizes(World& world, const activity_template_3Loader& activity);
// Of the first place from that one on for which `reached` is enough; none without one.
void SendPrize(Player& player, const activity_template_3Loader& activity, int place, int64_t reached);

}  // namespace sandbox
