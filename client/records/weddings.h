#pragma once  // To know the gifts and visits at a wedding: Blessings, OwnTouches
// To propose, and to book a wedding: ProposeMarriage, BookWedding
#include "base/enum_names.h"
#include "net/wire/said.h"
#include "records/rows.h"

// The states of a player's marriage: the values of "marri_state".
ENUM(E_MARRIAGE_STATE, E_STATE_NO, E_STATE_INIT, E_STATE_ORDER, E_STATE_ROAD, E_STATE_PARTY, E_STATE_END);
inline bool IsOnWeddingRoad(const Ref<NetObject>& player) {  // true in the carriage, where the player can't act
  return player && player->Get(prop::marri_state) == int(E_MARRIAGE_STATE::E_STATE_ROAD);
}

struct Blessings : RecordOf<Blessings> {
  int32_t gift = 0, position = 0;  // the type of gift, and its position among those of that type, from 1
  std::string name, otherName;  // the guest, and the receiver
  double time = 0;  // in days since 30 December 1899
  RECORD("mar_blessing_rec", gift, position, name, otherName, time);
};
struct FeastTouches : RecordOf<FeastTouches> {
  std::string role;
  int64_t npc = 0;  // the config ID
  int32_t touches = 0;
  RECORD("touch_count_scene_rec", role, npc, touches);
};
// The same for a person who serves there: a row for each visit.
struct OwnTouches : RecordOf<OwnTouches> {
  std::string role;
  RECORD("touch_count_rec", role);
};

// ---- proposals

struct ProposeMarriage {
  static constexpr int simple = 199, fine = 520, grand = 1314;  // the lowest prices of the three grades, in gold
  int64_t role = 0;
  int32_t grade = 0;  // the grade of the wedding, 1 to 3
  COMMAND(CLIENT_CUSTOMMSG_REQ_MARRIAGE, role, grade);
};
struct AnswerProposal {
  int64_t role = 0;  // the player who has proposed
  int32_t grade = 0;
  bool agrees = false;
  COMMAND(CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, role, grade, agrees);
};
struct ProposalComes {
  std::string name;
  int64_t role = 0;
  int32_t grade = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_REQUEST_MARRY, 1, name, role, grade);
};
struct ProposalAccepted {
  SUBMESSAGE(SERVER_CUSTOMMSG_REQUEST_MARRY, 2);
};  // sent to both
struct ProposalWaits {
  std::string name;  // the player who has been asked
  int32_t grade = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_REQUEST_MARRY, 3, name, grade);
};
struct ProposalEnds {
  SUBMESSAGE(SERVER_CUSTOMMSG_REQUEST_MARRY, 4);
};

// ---- divorce

struct PartFromPartner {
  static constexpr int price = 100;  // the price of an immediate divorce, in gold
  std::optional<bool> atOnce;  // true: pays for a divorce without the partner's consent
  COMMAND(CLIENT_CUSTOMMSG_REQ_DIVORCE, atOnce);
};
struct PartnerWantsToPart {
  int32_t question = 0;
  MESSAGE(SERVER_CUSTOMMSG_REQUEST_DIVORCE, question);
};
struct ReplyToParting {
  bool agrees = false;
  int32_t question = 0;
  COMMAND(CLIENT_CUSTOMMSG_RESPONSE_DIVORCE, agrees, question);
};

// ---- married life

struct SeeCouples {
  COMMAND(CLIENT_CUSTOMMSG_REQ_MARRIAGE_LIST);
};
struct CoupleList {
  struct Entry {
    static constexpr size_t Least = 2;
    std::string first, second;
    int32_t intimacy = 0, firstLock = 0, secondLock = 0;
    int32_t since = 0;  // the day of the wedding
    WIRE(first, second, intimacy, firstLock, secondLock, since);
  };
  Variant unused = 0;
  std::vector<Entry> couples;
  MESSAGE(SERVER_CUSTOMMSG_MARRY_LIST, unused, couples);
};
struct RaiseHeartLock {
  int32_t times = 1;
  COMMAND(CLIENT_CUSTOMMSG_REQ_LOVE_LOCK, times);
};
struct WakeChild {
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_OPEN_BABY);
};
struct RaiseChild {
  int32_t times = 1;
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_UP_BABY, times);
};
struct BuyLoveBox {
  COMMAND(CLIENT_CUSTOMMSG_REQ_LOVE_BOX);
};  // buys a treasure box for the partner
struct OpenLoveBox {
  int32_t gift = 0;  // 0: for getting a box, 1: for giving one, 2: the daily gift
  COMMAND(CLIENT_CUSTOMMSG_REQ_GET_LOVE_BOX, gift);
};
struct BuyTrialEntry {
  static constexpr int price = 50;  // in gold
  bool byPartner = false;  // true: asks the partner to pay
  COMMAND(CLIENT_CUSTOMMSG_REQ_MARRAY_CLONE, byPartner);
};
struct PartnerWantsTrial {
  MESSAGE(SERVER_CUSTOMMSG_MARRY_CLONE);
};
struct AnswerTrialRequest {
  int64_t partner = 0;
  bool agrees = false;
  COMMAND(CLIENT_CUSTOMMSG_REQ_CLONE_RESPONSE, partner, agrees);
};

// ---- times of weddings

struct SeeWeddingHours {
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_APPOINT_LIST);
};
struct BookedHour {
  static constexpr size_t Least = 2;
  int32_t place = 0;  // a row of "marry_opentime_cfg", from 1
  std::string man, woman;
  WIRE(place, man, woman);
};
struct WeddingHours {
  std::vector<BookedHour> booked;
  MESSAGE(SERVER_CUSTOMMSG_APPOINT_LIST, booked);
};
struct BookWedding {
  int32_t place = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, place);
};
struct SetOutToWed {
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_START);
};

// ---- messages to everybody about a wedding

ENUM(E_MARRIAGE_EVENT, E_EVENT_START = 1, E_EVENT_TIPS, E_EVENT_BLESSING, E_EVENT_ORDER, E_EVENT_END, E_EVENT_INVIT);
struct WeddingOfNow {
  double start = 0;  // in days since 30 December 1899
  std::string man, woman;
  WIRE(start, man, woman);
};
struct WeddingBegins {
  WeddingOfNow wedding;
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_START, wedding);
};
struct WeddingGoesOn {  // a reminder
  WeddingOfNow wedding;
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_TIPS, wedding);
};
struct WeddingCouple {  // sent on request
  struct Spouse {
    int64_t role = 0;
    int32_t sex = 0;
    std::string name;
    WIRE(role, sex, name);
  };
  Spouse man, woman;
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_BLESSING, man, woman);
};
struct WeddingBooked {
  BookedHour hour;
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_ORDER, hour);
};
struct WeddingEnds {
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_END);
};
struct InvitedToWedding {
  SUBMESSAGE(SERVER_CUSTOMMSG_MARRY_EVENT, E_MARRIAGE_EVENT::E_EVENT_INVIT);
};

// ---- guests

struct AskForInvitation {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_INVIT, 0);
};
struct EnterWedding {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_INVIT, 1);
};
struct InviteGuest {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_INVIT, 2, name);
};
struct BuyInvitations {
  int32_t count = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_INVIT, 3, count);
};
struct SeeGuests {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_INVIT, 4);
};

struct WeddingGuest {  // an additional guest
  int32_t cards = 0;  // how many invitation cards are left
  bool isNew = false;
  int64_t role = 0;
  std::string name;
  WIRE(cards, isNew, role, name);
};
struct GuestAsks {
  WeddingGuest guest;
  SUBMESSAGE(SERVER_CUSTOMMSG_INVIT_RET, 0, guest);
};
struct GuestInvited {
  WeddingGuest guest;
  SUBMESSAGE(SERVER_CUSTOMMSG_INVIT_RET, 2, guest);
};
struct InvitationsBought {
  int32_t cards = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_INVIT_RET, 3, cards);
};
struct GuestList {
  struct Entry {
    std::string name;
    int32_t invited = 0;  // above 0: invited; otherwise the player asks for an invitation
    WIRE(name, invited);
  };
  std::vector<Entry> guests;
  SUBMESSAGE(SERVER_CUSTOMMSG_INVIT_RET, 4, guests);
};
struct InvitationsLeft {
  int32_t cards = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_INVIT_RET, 5, cards);
};

// ---- wishes and gifts

struct SeeWeddingCouple {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_MAR_BLESSING, 0);
};
struct BlessSpouse {
  int32_t gift = 0;  // the type of gift; 0 is reserved for another message
  int64_t role = 0;
  int32_t position = 0;  // the position among the gifts of that type, from 1
  COMMAND(CLIENT_CUSTOMMSG_REQ_MAR_BLESSING, gift, role, position);
};
