#pragma once  // To lead the player into an event, as Send(JoinEvent{.event = 20451}), on through it, and to hear how it has ended
#include "net/wire/said.h"
#include "records/rows.h"

// An event is a rule, see content/documents/README.md; its number is the rule's.

// ---- the way in

struct JoinEvent {
  enum Company : int32_t { Alone, AsTeam, AsGuild };
  int32_t event = 0;
  std::optional<Company> company;
  std::optional<int32_t> place;  // in the arena: whom he challenges there
  COMMAND(CLIENT_CUSTOMMSG_EVENT_ACCEPT, event, company, place);
};
struct JoinMatch {  // against others who look for one
  int32_t event = 0;
  Variant isTeam = int32_t(0);  // Int32 1: with his team; the ladder, where everybody is alone, says it with a Bool
  COMMAND(CLIENT_CUSTOMMSG_MOBA_MATCH, isTeam, event);
};
struct LeaveMatch {
  COMMAND(CLIENT_CUSTOMMSG_MOBA_REMOVE_MATCH);
};  // he looks for none any more
struct SweepEvent {  // somebody else goes there for him
  int32_t event = 0, goldBosses = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_SWEEP, event, goldBosses);
};
struct EventSwept {
  std::string prizes;
  int32_t goldBosses = 0;
  MESSAGE(SERVER_CUSTOMMSG_SWEEP_RESULT, prizes, goldBosses);
};

// ---- from one into the next

struct GoOnToEvent {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_CONTINUE, event);
};
struct ClimbTower {  // from outside
  int32_t rule = 0, floor = 0;
  COMMAND(CLIENT_CUSTOMMSG_LAOJUN_ACCEPT, rule, floor);
};
struct ClimbOn {  // from the floor below
  int32_t rule = 0, floor = 0;
  COMMAND(CLIENT_CUSTOMMSG_LAOJUN_CONTINUE, rule, floor);
};

// ---- there

struct EventAnnounced {  // that the scene is for
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_SCENE_EVENT, event);
};
struct FilmIsOver {
  COMMAND(CLIENT_CUSTOMMSG_CUT_SCENES_OVER);
};  // which an event had begun with
struct TakeUpFirstStyle {
  COMMAND(CLIENT_CUSTOMMSG_START_CLONE_FACTION_ACTIVE);
};  // where roles begin
struct EventBegins {
  MESSAGE(SERVER_CUSTOMMSG_CLONE_SHOW_BEGIN_TIME);
};  // in three seconds
struct EventOver {  // for this player
  int32_t event = 0;
  int32_t isWon = 0;
  int64_t finishTime = 0;
  std::string prizes;
  MESSAGE(SERVER_CUSTOMMSG_CLONE_END, event, isWon, finishTime, prizes);
};
struct PlaceCloses {
  int64_t time = 0;  // of the server
  MESSAGE(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, time);
};
struct BestVisit {  // he has gained more experience there than ever before
  int64_t before = 0, now = 0;
  MESSAGE(SERVER_CUSTOMMSG_SOUTH_RECORD, before, now);
};
struct ChooseFoes {  // whom he fights from now on, by "PKMode"
  int32_t mode = 0;
  COMMAND(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, mode);
};

// ---- courage, for money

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

// ---- what the server opens and says there, and elsewhere


// ---- how often he has been there

struct EventCounts : RecordOf<EventCounts> {  // those of a group have one row besides, see RuleUtils::CountedAs
  int32_t event = 0;
  int32_t doneToday = 0;  // or won, ever, where the server counts that
  int32_t unused = 0, helpsUsed = 0;
  RECORD("event_completed_rec", event, doneToday, unused, helpsUsed);
};
struct AddedEntries : RecordOf<AddedEntries> {
  int32_t event = 0;  // an EventDefine
  int32_t extraTimes = 0;
  RECORD("event_add_count_rec", event, extraTimes);
};
struct EntriesOfThings : RecordOf<EntriesOfThings> {  // that he has used up for them
  int32_t kind = 0, entries = 0;
  RECORD("event_use_item_rec", kind, entries);
};
struct WonEvents : RecordOf<WonEvents> {
  int32_t event = 0;
  RECORD("event_won_rec", event);
};
