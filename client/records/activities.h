#pragma once  // To know when activities begin and end: ActivityTimes
// To claim the reward of an activity: ClaimActivity
// To know the leading players of an activity: LeadingPlayers
#include "net/wire/said.h"
#include "records/rows.h"

// The activities of the calendar that the player may take part in. The dates are those of the server.
struct ActivityTimes : RecordOf<ActivityTimes> {
  int32_t activity = 0, openType = 0;
  double start = 0, end = 0, pickUpUntil = 0;  // players can still claim rewards until `pickUpUntil`
  int32_t status = 0;
  RECORD("NewActivityRec", activity, openType, start, end, pickUpUntil, status);
};

// The activities that the client shows. It reads the parts of an activity when its row arrives.
struct OpenActivities : RecordOf<OpenActivities> {
  int32_t activity = 0, server = 0, scene = 0;
  std::string data;
  int32_t status = 0;
  RECORD("NewActOpened", activity, server, scene, data, status);
};
struct NewActivities : RecordOf<NewActivities> {  // activities that the player hasn't looked at yet
  int32_t activity = 0;
  RECORD("NewActNewAdd", activity);
};

// The player's progress with each part of an activity.
struct ActivityParts : RecordOf<ActivityParts> {
  int32_t activity = 0;
  int32_t type = 0, subType = 0;  // the template of the part
  int32_t key = 0;  // the row of the activity's document
  std::string data;
  int32_t progress = 0, target = 0;
  int32_t status = 0;
  RECORD("NewActRecord", activity, type, subType, key, data, progress, target, status);
};

// ---- rewards and purchases

struct ClaimActivity {
  int32_t activity = 0, part = 0;
  std::vector<int32_t> picked;  // the rewards chosen, if the player can choose
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, activity, part, picked);
};
struct ActivityClaimed {
  int32_t activity = 0, part = 0;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_GIFT_SUC, activity, part);
};
struct LookAtActivity {  // marks the activity as seen
  int32_t activity = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_LOOK_NEW_ACTIVITY, activity);
};
struct BuyFund {  // buys the fund that pays back with the player's levels
  int32_t activity = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_FUND_BUY, activity);
};
struct BuyOnLoan {  // buys something whose price is paid back later
  int32_t activity = 0, part = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_ZERO_BUY, activity, part);
};

// ---- rankings

struct AskWhoLeads {
  int32_t activity = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_RANK_REF, activity);
};
struct LeadingPlayer {
  static constexpr size_t Least = 1;
  int32_t place = 0;
  std::string name;
  int32_t reached = 0;
  WIRE(place, name, reached);
};
struct LeadingPlayers {
  int32_t activity = 0;
  std::vector<LeadingPlayer> players;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_RANK_REF, activity, players);
};
struct LeadingGuild {
  static constexpr size_t Least = 1;
  int32_t place = 0;
  std::string name;
  int32_t grade = 0;  // in the league; 1 is the best
  int64_t funds = 0;
  WIRE(place, name, grade, funds);
};
struct LeadingGuilds {
  int32_t activity = 0;
  std::vector<LeadingGuild> guilds;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_GUILD_RANK_REF, activity, guilds);
};
struct LeaderLook {  // the looks of the leading player
  int32_t sex = 0, style = 0, weapon = 0, wing = 0, body = 0, head = 0;
  MESSAGE(SERVER_CUSTOMMSG_ACK_RANK_ACTIVITY_FIRST_BASE_INFO, sex, style, weapon, wing, body, head);
};

// ---- gifts without an activity

struct AskForGifts {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_SPECIAL_AWARD_INFO);
};
struct WaitingGifts {
  // "1-0-key-20210001-5": the gift's number, 1 if taken, the key of the reason, items and counts.
  std::vector<std::string> gifts;
  MESSAGE(SERVER_CUSTOMMSG_SPECIAL_AWARD_INFO, gifts);
};
struct TakeWaitingGift {
  int32_t gift = 0;
  COMMAND(CLIENT_CUSTOMMSG_GET_SPECIAL_AWARD, gift);
};
struct UseGiftCode {
  std::string code;
  COMMAND(CLIENT_CUSTOMMSG_GET_GIFT_CARD, code);
};

// ---- files of the calendar

struct NewActivityFiles {  // newer files are on the update server
  std::string version;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_VERSION, version);
};
