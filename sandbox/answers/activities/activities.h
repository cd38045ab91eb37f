#pragma once  // To open an activity by the calendar, count what players do for it, let them claim it: AddActivities, PartsOf
#include "core/config/document.h"
#include "records/activities.h"
#include "sandbox/answers/answers.h"

// Activities that come and go by the calendar: the menu in content/tables/activities/localMenu.tsv says from which day
// of the server to which, and each has a document of rows. What players have to do for a row, its target, and what it
// gives them depends on the template. A page's file of answers declares its own in a line:
//
//   ANSWERS {
//     AddActivities({.type = 4, .target = "b", .rewards = "c"});            // the letters of its document
//     When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
//       if (currency == gold) for (ActivityPart& part : PartsOf(p, 4)) part.Step(part.Steps() + int(amount));
//     });
//   }
//
// A row whose target is reached can be claimed, once. Templates on which it is otherwise say so by `begin` and `claim`.
namespace sandbox {

using Picked = std::vector<int>;  // the things that the player has chosen among several; none: he had no choice

// A row of an activity that is open for a player: one of his ActivityParts, and one of the document.
class ActivityPart {
 public:
  enum Status { NotReached = -1, Reached, Claimed };
  ActivityPart(Player& player, int row, const Ref<Document>& document);
  Player& player;

  bool IsInDocument() const { return bool(text_); }  // others nobody can do anything with
  int Activity() const { return Its().activity; }
  int Type() const { return Its().type; }
  int Key() const { return Its().key; }
  int Steps() const { return Its().progress; }
  int Target() const { return Its().target; }
  Status GetStatus() const { return Status(Its().status); }
  std::string Data() const { return Its().data; }
  std::string Text(const char* letter, size_t place = 0) const;  // of the document, among several values there
  Amounts Things(const char* letter, const Picked& picked = {}) const;  // for this player, or what he has picked
  int Number(const char* letter, size_t place = 0) const { return ParseInt(Text(letter, place)); }

  void SetData(const std::string& data) { Set(&ActivityParts::data, data); }
  void SetTarget(int target) { Set(&ActivityParts::target, target); }
  void Step(int steps);  // so far is the player; with the target it can be claimed
  void Count(int steps) { Set(&ActivityParts::progress, steps); }  // for rows on which the steps don't decide that
  void SetStatus(Status status);
  // gives them, or what was picked of them; then it is claimed
  void Claim(const char* rewards, const Picked& picked = {}, int times = 1);

 private:
  ActivityParts Its() const { return ActivityParts::Of(player)[row_]; }
  template <class Field>
  void Set(Field ActivityParts::* column, const Field& value) {
    ActivityParts::Of(player).Set(row_, column, value);
  }
  int row_;
  Ref<Document> document_;
  pugi::xml_node text_;
};

struct ActivityTemplate {
  int type = 0;
  const char* target = "";  // the letter that says how many steps a row takes; none: one
  size_t place = 0;  // of it among several values
  const char* rewards = "";
  int kinds = 1;  // clients tell rows apart by their first target, times this
  void (*begin)(ActivityPart&) = nullptr;  // when it opens: how far the player is already
  void (*claim)(ActivityPart&, const Picked& picked) = nullptr;  // instead of giving what has been reached
  // takes what waits when it ends, of any part; without it, what a tap takes of those that have been reached
  void (*earned)(ActivityPart&) = nullptr;
  void (*list)(Player&, int activity) = nullptr;  // the client asks who leads, or who has won: 625
};
void AddActivities(const ActivityTemplate& activities);

bool Runs(Player& player, int activity);  // until its last day ends; then nothing counts any more,
bool CanClaim(Player& player, int activity);  // and there is only something to claim, for another day
std::vector<ActivityPart> PartsOf(Player& player, int type);  // of all open activities of a template
std::vector<ActivityPart> PartsOfActivity(Player& player, int activity);  // none when it isn't open
void OpenActivity(Player& player, int activity);  // anew, when it is open already
void CloseActivity(Player& player, int activity);  // what has been reached and not taken comes by letter
// The same for parts of a template that begin anew each day.
void EndDay(Player& player, int type, bool (*isDaily)(const ActivityPart&) = [](const ActivityPart&) { return true; });

// Rows that count for a place in a ranking: among equals whoever was there first leads.
void CountForPlace(ActivityPart& part, int64_t more);
inline int64_t SinceOf(const ActivityPart& part) { return ParseLong(part.Data()); }

// For an activity in which a tap takes a price, or comes too late afterwards.
inline void NothingWaits(ActivityPart&) {}
// Points end with their activity: they are traded for what they buy, the dearest first. `trade` is false when it can't.
void TradeRest(std::vector<ActivityPart> goods, int (*price)(const ActivityPart&), bool (*trade)(ActivityPart&));

}  // namespace sandbox
