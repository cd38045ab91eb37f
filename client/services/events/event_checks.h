#pragma once  // To know whether the player may enter an event of the day, and how often he still may: EventChallenge, EntriesOf
#include "tables/event_entries.h"
#include "tables/event_prizes.h"
#include "tables/scene_kind.h"
#include "tables/vip.h"

// How often the main player has been in an event, and whether he may go there now. Where he may not, a
// floating message says why.
namespace RuleUtils {
int GetEventFinishCount(int event);
int GetEventAddCount(int event);  // times granted beyond those of the rule
int GetEeventTotalCount(int event);  // that the rule allows in a day
int GetActivityCount(int activity);  // times that an activity adds
int EventsLeft(const RuleCfg& event);  // today, as the server reckons; NoLimit, see tables/event_entries.h
int EventsAllowed(const RuleCfg& event);
std::string GetEventFinishCountStr(const Ref<RuleCfg>& event);  // lasting
struct Entries {
  int left = 0, allowed = 0;
  std::string Text() const;  // "2/3"
};
// What the rule allows in a day and `more`, without the times that count for the event or for `countedAs`.
Entries EntriesOf(const RuleCfg& event, int more = 0, int countedAs = 0);
int BoughtEntries(ActionType kind);  // by a VIP, today
int EntriesOfItems();  // that things have added to the training grounds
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
