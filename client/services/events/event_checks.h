#pragma once  // To know whether the player may enter a daily event, and how often: EventChallenge, EntriesOf
#include "tables/event_entries.h"
#include "tables/event_prizes.h"
#include "tables/scene_kind.h"
#include "tables/vip.h"

// Counts how often the main player has entered an event, and checks whether the player may enter it now. If not, a
// floating message tells why.
namespace RuleUtils {
int GetEventFinishCount(int event);
int GetEventAddCount(int event);  // entries granted in addition to the rule's
int GetEeventTotalCount(int event);  // entries per day, by the event's rule
int GetActivityCount(int activity);  // additional entries from an activity
int EventsLeft(const RuleCfg& event);  // today, counted as on the server; NoLimit: see tables/event_entries.h
int EventsAllowed(const RuleCfg& event);
std::string GetEventFinishCountStr(const Ref<RuleCfg>& event);  // lasting
struct Entries {
  int left = 0, allowed = 0;
  std::string Text() const;  // such as "2/3"
};
// The rule's entries per day plus `more`. `left` is reduced by the entries used for the event, or for `countedAs`.
Entries EntriesOf(const RuleCfg& event, int more = 0, int countedAs = 0);
int BoughtEntries(ActionType kind);  // bought today with VIP
int EntriesOfItems();  // entries to the training grounds added by items
bool event_completed_check(const RuleCfg& event);  // true if there are entries left

// True if the player has left the event by accident, such as by a tap on the map. Going on there costs nothing.
bool GoesOn(int event);
bool EventChallenge(const RuleCfg& event);  // true if the player may enter
bool EventSweepCheck(const RuleCfg& event, bool buysMissing);  // true if the player may win it without a fight
bool GuildLeagueChallenge();

// True if the required events or quests are done.
bool CheckPreEventCompleted(const Ref<RuleCfg>& event);
bool CheckOldTaskSystemCompleted(int event);
bool CheckNewTaskSystemCompleted(int event);

bool IsDabaoEvent(EventDefine kind);  // lasting: true for boss events with treasures
bool IsBattleScene();
}  // namespace RuleUtils
