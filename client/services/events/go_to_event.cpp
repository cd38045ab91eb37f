/*
 * Turns the type number of an event's button into one action: opening a panel, sending a request
 * or following a link. BtnArgs changes its meaning with the type: a panel's name, a page or a link
 * number. World bosses need a search first, because the one to join depends on the server's clock.
 */
#include "services/events/go_to_event.h"

#include <cmath>

#include "core/managers.h"
#include "core/open_with.h"
#include "core/panels.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/events.h"
#include "records/quiz.h"
#include "tables/event_shows.h"
#include "tables/rules.h"
#include "ui/openings/fights.h"
#include "ui/openings/instances.h"

// Opens the first world boss that can be challenged now.
static void AcceptWorldChallenge() {
  // The IDs are separated by commas, and their order decides if several bosses are open at once.
  const std::string events = ConfigManager::Get<CommonEventShowLoader>()->GetConfig("WorldChallengePanel");
  // Cut to whole seconds, because FinishTime is included: a fight that ends at 20:00:00 can still
  // be joined at 20:00:00.7.
  const TimeSpan now = TimeSpan::FromSeconds(std::floor(ServerTimeManager::GetCurrDateTime().OfDay().TotalSeconds()));
  for (std::string_view event : SplitList(events, ',')) {
    Ref<RuleCfg> rule = ParseInt(event) > 0 ? FindRule(ParseInt(event)) : nullptr;
    if (!rule || rule->Times().FixTimes.empty()) continue;
    const RuleTimes::FixTime& open = rule->Times().FixTimes[0];
    // Ends the search, so at most one request is sent. If no boss is open, nothing happens.
    if (open.StartTime <= now && now <= open.FinishTime) return Send(JoinEvent{.event = rule->ID});
  }
}

static void OpenGuild(int tab) { OpenWith("FactionSelectPanel", "ChangeSelect", {tab}); }

void GoToEvent(const ActiveTimeCfg& event) {
  constexpr int cityWar = 2, activities = 3;  // tabs of the guild panel
  const std::string& args = event.BtnArgs;
  switch (event.Type) {
    case 1: {
      // "A,2" opens panel A with the text "2". Parts after the second are ignored.
      const std::vector<std::string_view> parts = SplitList(args, ',');
      if (parts.size() > 1) OpenPanel(parts[0], UILAYER::NORMAL, {std::string(parts[1])});
      else OpenPanel(args);
      break;
    }
    case 2:
    case 3:
    case 7:
    case 11:
    case 12:
    case 13: OpenPanel(args); break;
    case 4: Send(EnterQuiz()); break;
    case 5:
    case 8:
    case 14:
    case 18: OpenPanel(SeeArenas{.page = args}); break;
    case 6: OpenPanel(SeeInstances{.page = args}); break;
    case 9: Send(EnterBanquet()); break;
    case 10: OpenGuild(activities); break;
    case 15: OpenPanel("ExpressTaskPanel"); break;
    case 17: AcceptWorldChallenge(); break;
    case 21: OpenGuild(cityWar); break;
    case 23: CallManager("HyperlinkManager", "BeginHyperlink", {ParseInt(args)}); break;
    default: break;
  }
}
