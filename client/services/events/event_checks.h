#pragma once  // To know whether the player may enter an event of the day, and how often he still may: EventChallenge, EventsLeftText
#include "tables/event_entries.h"
#include "tables/event_prizes.h"
#include "tables/scene_kind.h"

// How often the main player has been in an event, and whether he may go there now. Where he may not, a
// floating message says why.
namespace RuleUtils {
int GetEventFinishCount(int event);
int GetEventAddCount(int event);  // times granted beyond those of the rule
int GetEeventTotalCount(int event);  // that the rule allows in a day
int GetActivityCount(int activity);  // times that an activity adds
int EventsLeft(const RuleCfg& event);  // today, with all that adds to them; NoLimit, see tables/event_entries.h
int EventsAllowed(const RuleCfg& event);
std::string EventsLeftText(const RuleCfg& event);  // "2/3", "" without a limit
std::string GetEventFinishCountStr(const Ref<RuleCfg>& event);  // lasting: without what VIPs and things add
bool event_completed_check(const RuleCfg& event);  // there are some left

bool EventChallenge(const RuleCfg& event);  // may be entered
bool EventSweepCheck(const RuleCfg& event, bool buysMissing);  // may be won without a fight
bool GuildLeagueChallenge();

// Whether what comes before it has been done.
bool CheckPreEventCompleted(const Ref<RuleCfg>& event);
bool CheckOldTaskSystemCompleted(int event);
bool CheckNewTaskSystemCompleted(int event);

bool IsDabaoEvent(EventDefine kind);  // lasting: bosses that give treasures
bool IsBattleScene();
}  // namespace RuleUtils
