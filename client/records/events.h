#pragma once  // To send the player into an event: Send(JoinEvent{.event = 20451})
// To know how an event has ended: EventOver
#include "net/wire/said.h"
#include "records/rows.h"

// An event is a rule, see content/documents/README.md. Its ID is that of the rule.

// ---- entering

struct JoinEvent {
  enum Company : int32_t { Alone, AsTeam, AsGuild };
  int32_t event = 0;
  std::optional<Company> company;
  std::optional<int32_t> place;  // in the arena: the place of the opponent
  COMMAND(CLIENT_CUSTOMMSG_EVENT_ACCEPT, event, company, place);
};
struct JoinMatch {  // searches for opponents
  int32_t event = 0;
  // Int32 1: with the player's team; the ladder, where everybody fights alone, sends a Bool.
  Variant isTeam = int32_t(0);
  COMMAND(CLIENT_CUSTOMMSG_MOBA_MATCH, isTeam, event);
};
struct LeaveMatch {
  COMMAND(CLIENT_CUSTOMMSG_MOBA_REMOVE_MATCH);
};  // stops the search
struct SweepEvent {  // clears the event without fighting
  int32_t event = 0, goldBosses = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_SWEEP, event, goldBosses);
};
struct EventSwept {
  std::string prizes;
  int32_t goldBosses = 0;
  MESSAGE(SERVER_CUSTOMMSG_SWEEP_RESULT, prizes, goldBosses);
};

// ---- from an event into the next one

struct GoOnToEvent {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_CONTINUE, event);
};
struct ClimbTower {  // enters a tower from outside
  int32_t rule = 0, floor = 0;
  COMMAND(CLIENT_CUSTOMMSG_LAOJUN_ACCEPT, rule, floor);
};
struct ClimbOn {  // enters the next floor
  int32_t rule = 0, floor = 0;
  COMMAND(CLIENT_CUSTOMMSG_LAOJUN_CONTINUE, rule, floor);
};

// ---- during the event

struct EventAnnounced {  // the event of this scene
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_SCENE_EVENT, event);
};
struct FilmIsOver {
  COMMAND(CLIENT_CUSTOMMSG_CUT_SCENES_OVER);
};  // the cut-scene at the start of an event has ended
struct TakeUpFirstStyle {
  COMMAND(CLIENT_CUSTOMMSG_START_CLONE_FACTION_ACTIVE);
};  // sent in the scene where new roles begin
struct EventBegins {
  MESSAGE(SERVER_CUSTOMMSG_CLONE_SHOW_BEGIN_TIME);
};  // the event begins in three seconds
struct EventOver {  // the event has ended for this player
  int32_t event = 0;
  int32_t isWon = 0;
  int64_t finishTime = 0;
  std::string prizes;
  MESSAGE(SERVER_CUSTOMMSG_CLONE_END, event, isWon, finishTime, prizes);
};
struct PlaceCloses {
  int64_t time = 0;  // in the server's time
  MESSAGE(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, time);
};
struct BestVisit {  // the player has gained more experience there than ever before
  int64_t before = 0, now = 0;
  MESSAGE(SERVER_CUSTOMMSG_SOUTH_RECORD, before, now);
};
struct ChooseFoes {  // chooses whom the player can attack, see "PKMode"
  int32_t mode = 0;
  COMMAND(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, mode);
};

// ---- buffs for money

struct BuyCourage {
  int32_t currency = 0;  // 0 silver, 1 gold
  COMMAND(CLIENT_CUSTOMMSG_CLONE_INSPIRE, currency);
};
struct CourageBought {
  enum Result : int32_t { TooMuchOfThis, TooMuch, Bought };
  Result result = TooMuchOfThis;
  int32_t currency = 0;
  MESSAGE(SERVER_CUSTOMMSG_CLONE_INSPIRE_RESULT, result, currency);
};
struct BuyCourageForTrial {
  COMMAND(CLIENT_CUSTOMMSG_CLONE_TRIAL_INSPIRE);
};
struct BuyCourageAgainstOne {
  COMMAND(CLIENT_CUSTOMMSG_CLONE_WORLD_CHALLENGE_INSPIRE);
};


// ---- entries

struct EventCounts : RecordOf<EventCounts> {  // events of a group share an additional row, see RuleUtils::CountedAs
  int32_t event = 0;
  int32_t doneToday = 0;  // today's entries; where the server counts victories, all victories so far
  int32_t unused = 0, helpsUsed = 0;
  RECORD("event_completed_rec", event, doneToday, unused, helpsUsed);
};
struct AddedEntries : RecordOf<AddedEntries> {
  int32_t event = 0;  // an EventDefine
  int32_t extraTimes = 0;
  RECORD("event_add_count_rec", event, extraTimes);
};
struct EntriesOfThings : RecordOf<EntriesOfThings> {  // entries used up that were gained through items
  int32_t kind = 0, entries = 0;
  RECORD("event_use_item_rec", kind, entries);
};
struct WonEvents : RecordOf<WonEvents> {
  int32_t event = 0;
  RECORD("event_won_rec", event);
};
