#pragma once  // To open an activity by the calendar: AddActivities
// To count what players do for an activity, and let them claim rewards: PartsOf
#include "core/config/document.h"
#include "records/activities.h"
#include "sandbox/answers/answers.h"

// Activities open and close by the calendar. The menu in content/tables/activities/localMenu.tsv has the days of the
// server on which each is open. Each has a document with rows. The template says what players must do for a row, its
// target, and its rewards. Each template is declared in a file of its own:
//
//   ANSWERS {
//     AddActivities({.type = 4, .target = "b", .rewards = "c"});            // the letters of its document
//     When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
//       if (currency == gold) for (ActivityPart& part : PartsOf(p, 4)) part.Step(part.Steps() + int(amount));
//     });
//   }
//
// A row can be claimed once, when its target is reached. Templates change this with `begin` and `claim`.
namespace sandbox {

using Picked = std::vector<int>;  // config IDs of the rewards that the player has chosen; empty: there was no choice

// A row of an activity that is open for a player: a row of ActivityParts, and the same row of the document.
class ActivityPart {
 public:
  enum Status { NotReached = -1, Reached, Claimed };
  ActivityPart(Player& player, int row, const Ref<Document>& document);
  Player& player;

  bool IsInDocument() const { return bool(text_); }  // false for rows that a newer document no longer has
  int Activity() const { return Its().activity; }
  int Type() const { return Its().type; }
  int Key() const { return Its().key; }
  int Steps() const { return Its().progress; }
  int Target() const { return Its().target; }
  Status GetStatus() const { return Status(Its().status); }
  std::string Data() const { return Its().data; }
  // Value of the document; `place` if the cell has several.
  std::string Text(const char* letter, size_t place = 0) const;
  // For this player's sex and profession, or only the chosen ones.
  Amounts Things(const char* letter, const Picked& picked = {}) const;
  int Number(const char* letter, size_t place = 0) const { return ParseInt(Text(letter, place)); }

  void SetData(const std::string& data) { Set(&ActivityParts::data, data); }
  void SetTarget(int target) { Set(&ActivityParts::target, target); }
  void Step(int steps);  // sets the player's progress; at the target the part can be claimed
  // Sets only the progress, for templates that decide in another way when a part can be claimed.
  void Count(int steps) { Set(&ActivityParts::progress, steps); }
  void SetStatus(Status status);
  // Gives the rewards, or the chosen ones, and marks the part as claimed.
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
  const char* target = "";  // the column with the number of steps; "": one step
  size_t place = 0;  // place of that number, if the cell has several
  const char* rewards = "";
  int kinds = 1;  // clients identify rows by their first target times `kinds`
  void (*begin)(ActivityPart&) = nullptr;  // called when the part opens, to set the progress so far
  void (*claim)(ActivityPart&, const Picked& picked) = nullptr;  // replaces giving the rewards of reached parts
  // Called when the activity ends, to give what the player has earned but not claimed. By default, that is what a tap
  // would give for reached parts.
  void (*earned)(ActivityPart&) = nullptr;
  void (*list)(Player&, int activity) = nullptr;  // answers request 625, for the ranking or the winners
};
void AddActivities(const ActivityTemplate& activities);

bool Runs(Player& player, int activity);  // false after the last day, when nothing counts any more
bool HasEnded(Player& player, int activity);  // the opposite, and tells the player, whose screen may still be open
bool CanClaim(Player& player, int activity);  // true for one more day, to claim what was reached
std::vector<ActivityPart> PartsOf(Player& player, int type);  // of all open activities with that template
std::vector<ActivityPart> PartsOfActivity(Player& player, int activity);  // empty if it isn't open
void OpenActivity(Player& player, int activity);  // starts it again if it is open already
void CloseActivity(Player& player, int activity);  // rewards that weren't claimed come by letter
// Sends unclaimed rewards in the same way for parts that begin again each day.
void EndDay(Player& player, int type, bool (*isDaily)(const ActivityPart&) = [](const ActivityPart&) { return true; });

// For rankings. Among equal players, the one who was first leads.
void CountForPlace(ActivityPart& part, int64_t more);
inline int64_t SinceOf(const ActivityPart& part) { return ParseLong(part.Data()); }

// For `earned`, if nothing is owed at the end, because players pay for what they take.
inline void NothingWaits(ActivityPart&) {}
// For points that end with their activity. Buys goods with them, the most expensive first. `trade` returns false if it
// can't.
void TradeRest(std::vector<ActivityPart> goods, int (*price)(const ActivityPart&), bool (*trade)(ActivityPart&));

}  // namespace sandbox
