/*
 * Keeps each player's activities in line with the menu, and handles progress, claims and unclaimed
 * rewards for all templates. FollowMenu runs for new roles, on entering a scene and on a new day:
 * it moves end days back, closes what is over, then opens what is due and adds new rows of
 * documents. A claim goes through Take to the template's `claim` or to ActivityPart::Claim, and
 * closing sends what was earned through SendEarned before the rows go. The state lives in the
 * player's records; an ActivityPart only holds a row number and reads the record anew at each
 * call.
 */
#include "sandbox/answers/activities/activities.h"

#include <set>

#include "core/config/config_manager.h"
#include "core/config/parse_util.h"
#include "net/server_talk.h"
#include "records/activities.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/activities.h"

namespace sandbox {

// The map is created at the first call, so templates can be added from other files before anything
// in this one is initialized. Its entries don't move, so references from TemplateOf stay valid
// when more are added.
static std::map<int, ActivityTemplate>& Templates() {
  static std::map<int, ActivityTemplate> templates;
  return templates;
}
void AddActivities(const ActivityTemplate& activities) {
  if (!Templates().emplace(activities.type, activities).second) throw std::logic_error("a template is declared twice");
}
// A type that nobody declared gets the default template: it has no hooks and names no rewards, so
// Take does nothing for its parts.
static const ActivityTemplate& TemplateOf(int type) {
  static const ActivityTemplate other;
  auto found = Templates().find(type);
  return found == Templates().end() ? other : found->second;
}

// ---- the menu and the documents

// Keeps each document after the first read, because it is needed for almost everything that players do.
static Ref<Document> DocumentOf(int activity) {
  // One for each server in this program, because each has its own thread.
  static thread_local std::map<int, Ref<Document>> documents;
  // An empty result is kept as well, so a document that wasn't found isn't looked for again on
  // this thread.
  auto [document, isNew] = documents.try_emplace(activity);
  if (isNew) document->second = ConfigManager::GetDocument(std::to_string(activity), "configbin.bundle");
  return document->second;
}

// Both days belong to the activity. If `last` is before `first`, it is never due.
struct Days {
  int first = 0, last = 0;
};  // days since the server opened
// GoingDay 3 with CloseDay 7 gives days 3 to 7, but GoingDay 7 with CloseDay 7 gives days 1 to 7.
static Days DaysOf(const INewActivityXmlLoader& activity) {
  // A carnival opens on the first day, and "GoingDay" is when its parts count. Some pages count down to "GoingDay";
  // there it is the last day.
  if (activity.ShowInActivityList == ActivityPos::BelongCarnival || activity.GoingDay == activity.CloseDay)
    return {1, activity.CloseDay};
  return activity.CloseDay > 0 ? Days{activity.GoingDay, activity.CloseDay}
                               : Days{activity.GoingDayShop, activity.CloseDayShop};
}
// Goes through both lists of the menu without comparing them, so `step` must bear to see the same
// activity twice.
static void ForMenu(const std::function<void(const INewActivityXmlLoader&)>& step) {
  auto menu = ConfigManager::Get<PloyMenuLoader>();
  for (auto* activities : {&menu->GetData(), &menu->GetOpenServerActInfo()})
    for (auto& activity : *activities) step(*activity);
}

// ---- ActivityPart

ActivityPart::ActivityPart(Player& player, int row, const Ref<Document>& document)
    : player(player),
      row_(row),
      document_(document) {
  // The row is found by its key in "a". Without a document or such a row, text_ stays empty and
  // IsInDocument is false. text_ points into the document, so the part holds a reference to that
  // too.
  if (document) text_ = document->xml.child("Table").find_child_by_attribute("Row", "a", std::to_string(Key()).c_str());
}
// For "7,20", place 1 gives "20" and place 2 an empty text. A missing attribute gives an empty
// text, too.
std::string ActivityPart::Text(const char* letter, size_t place) const {
  const auto values = Split(text_.attribute(letter).value(), ',');
  return place < values.size() ? std::string(values[place]) : "";
}
void ActivityPart::SetStatus(Status status) {
  Set(&ActivityParts::status, int(status));
  LookForMore(player);
}
// With a target of 5, 8 steps are stored as 5 and make the part Reached. Only NotReached changes
// here: fewer steps later don't take Reached back, and a claimed part stays claimed.
void ActivityPart::Step(int steps) {  // sets the steps before the status, because events of the status may read them
  Count(std::clamp(steps, 0, Target()));
  if (Steps() == Target() && GetStatus() == NotReached) SetStatus(Reached);
}

// Goes through the items of the document and not through `picked`, so an ID that the row doesn't
// have gives nothing, and one that is picked twice counts once.
Amounts ActivityPart::Things(const char* letter, const Picked& picked) const {
  std::vector<ItemInfo> items;
  ConfigParseUtil::SplitItemInfo(text_.attribute(letter).value(), items);
  Amounts things;
  for (const ItemInfo& item : ForSex(items, player.Get(prop::Sex)))
    if (picked.empty() || std::ranges::count(picked, item.configid) > 0) things.push_back(item);
  return things;
}
// Doesn't look at the status, so callers must check that the part is reached. The part is marked
// before the things are given, so whatever Give sets off already finds it claimed. With `times` 4,
// an item that comes in threes gives 12.
void ActivityPart::Claim(const char* letter, const Picked& picked, int times) {
  Amounts things = Things(letter, picked);
  for (auto& [thing, count] : things) count *= times;
  SetStatus(Claimed);
  Give(player, things);
}

// ---- opening and closing activities

// Returns the parts with `value` in `column`.
static std::vector<ActivityPart> PartsWith(Player& p, int32_t ActivityParts::* column, int value) {
  std::vector<ActivityPart> parts;
  std::map<int, Ref<Document>> documents;
  // Players have hundreds of rows, so only matching ones are read completely.
  const Records cells = p.Record(ActivityParts::Record);
  // Compares one cell of each row first. Rows that the document no longer has are left out of the
  // result but stay in the record. The parts returned hold row numbers, so they must not be used
  // after rows before them were removed.
  for (int row = 0, at = ActivityParts::Column(column); row < cells.Count(); ++row) {
    if (cells.Get(row, at) != value) continue;
    const int activity = ActivityParts::Of(p)[row].activity;
    auto [document, isNew] = documents.try_emplace(activity);
    if (isNew) document->second = DocumentOf(activity);
    if (ActivityPart part(p, row, document->second); part.IsInDocument()) parts.push_back(part);
  }
  return parts;
}
std::vector<ActivityPart> PartsOfActivity(Player& p, int activity) {
  return PartsWith(p, &ActivityParts::activity, activity);
}
std::vector<ActivityPart> PartsOf(Player& p, int type) { return PartsWith(p, &ActivityParts::type, type); }

// `end` is the first day that no longer counts: with 103, this is true on day 102 and false on
// 103.
bool Runs(Player& p, int activity) { return p.world.LocalDate() < ActivityTimes::Find(p, activity)->end; }
// Shows the player a notice whenever it returns true, so it isn't a silent test like Runs.
bool HasEnded(Player& p, int activity) {
  if (Runs(p, activity)) return false;
  p.Notice("system_91000062");
  return true;
}
bool CanClaim(Player& p, int activity) { return p.world.LocalDate() < ActivityTimes::Find(p, activity)->pickUpUntil; }

// Adds rows of the document that the player doesn't have yet. Clients read an activity when its row of OpenActivities
// comes, and notice later changes.
static void AddParts(Player& p, const INewActivityXmlLoader& activity) {
  Ref<Document> document = DocumentOf(activity.ActivityId);
  if (!document) return;
  // Has the player's keys and those added in this pass, so a key that the document repeats is
  // taken once, from its first row.
  std::set<int> known;
  for (const ActivityPart& part : PartsOfActivity(p, activity.ActivityId)) known.insert(part.Key());
  const ActivityTemplate& its = TemplateOf(activity.ModelStyle);
  // The number of rows before AddAll is where the new ones begin; the loop with `begin` starts
  // there and leaves older parts alone.
  const int first = ActivityParts::Of(p).Count();
  std::vector<ActivityParts> parts;
  for (pugi::xml_node row : document->xml.child("Table").children("Row")) {
    if (!known.insert(row.attribute("a").as_int()).second) continue;
    const auto targets = Split(row.attribute(its.target).value(), ',');
    // With `place` 1, "5,20" has the target 20. A missing number becomes 1, so no part starts at
    // its target with 0 steps.
    const int target = std::max(1, its.place < targets.size() ? ParseInt(targets[its.place]) : 0);
    // subType is the first number times `kinds`: 7 with 10000 gives 70000.
    parts.push_back({.activity = activity.ActivityId,
        .type = activity.ModelStyle,
        .subType = ParseInt(targets[0]) * its.kinds,
        .key = row.attribute("a").as_int(),
        .target = target,
        .status = ActivityPart::NotReached});
  }
  // The rows must be stored before OpenActivities gets its row, which makes clients read them, and
  // before `begin`, which reads and writes them through ActivityPart.
  ActivityParts::Of(p).AddAll(parts);
  if (!OpenActivities::Has(p, activity.ActivityId))
    OpenActivities::Of(p).Put({.activity = activity.ActivityId, .server = 1, .status = 1});
  for (int row = first; its.begin && row < first + int(parts.size()); ++row) {
    ActivityPart part(p, row, document);
    its.begin(part);
  }
}

static void Take(ActivityPart& part, const Picked& picked = {}) {  // when the player taps on the part
  // A `claim` of the template is called whatever the status is, so it has to check that itself.
  const ActivityTemplate& its = TemplateOf(part.Type());
  if (its.claim) its.claim(part, picked);
  else if (part.GetStatus() == ActivityPart::Reached && *its.rewards) part.Claim(its.rewards, picked);
}
// The parts must all be of one activity, because the first one gives the name for the letter.
// takeAll refers to variables of this call and can't be kept for later.
static void SendReached(std::vector<ActivityPart> parts, const char* text) {
  if (parts.empty()) return;
  auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(parts[0].Activity());
  auto takeAll = [&] {
    for (ActivityPart& part : parts)
      Guarded([&] {
        // `earned` is called for unreached and claimed parts, too, so it must decide itself what
        // is owed.
        if (const auto earned = TemplateOf(part.Type()).earned) earned(part);
        else if (part.GetStatus() == ActivityPart::Reached) Take(part);
      });
  };
  SendEarned(parts[0].player, menu ? menu->MenuName : "", takeAll, text);
}
void EndDay(Player& p, int type, bool (*isDaily)(const ActivityPart&)) {
  // Grouped by activity, because SendReached names only one.
  std::map<int, std::vector<ActivityPart>> activities;
  for (const ActivityPart& part : PartsOf(p, type))
    if (isDaily(part)) activities[part.Activity()].push_back(part);
  for (auto& [activity, parts] : activities) {
    // Must come before the reset, which wipes out what was reached. Claimed parts are reset as
    // well and can be earned again on the new day.
    SendReached(parts, "letter_earned_yesterday");
    for (ActivityPart& part : parts) {
      part.Count(0);
      part.SetStatus(ActivityPart::NotReached);
    }
  }
}
void TradeRest(std::vector<ActivityPart> goods, int (*price)(const ActivityPart&), bool (*trade)(ActivityPart&)) {
  // Sorts pointers because an ActivityPart has a reference member and can't be assigned. Equal
  // prices keep their order. `trade` must return false at some point: with 100 points and prices
  // of 30 and 60, it buys one for 60, then one for 30, and stops with 10 left.
  std::vector<ActivityPart*> order;
  for (ActivityPart& each : goods) order.push_back(&each);
  std::ranges::stable_sort(order, std::greater(), [&](const ActivityPart* each) { return price(*each); });
  for (ActivityPart* each : order)
    while (trade(*each)) {}
}
void CountForPlace(ActivityPart& part, int64_t more) {
  // Adds in 64 bits and stops at the largest int, so that a high score can't wrap around to a
  // negative one. The time of the latest gain goes into the data, where SinceOf reads it to order
  // equal players.
  part.Count(int(std::min<int64_t>(part.Steps() + more, INT32_MAX)));
  part.SetData(std::to_string(part.player.world.Now()));
}
void CloseActivity(Player& p, int activity) {
  // The letter comes first, because parts read their rows from the records that are emptied below.
  // If the activity isn't open, nothing is sent or removed.
  SendReached(PartsOfActivity(p, activity), "letter_earned_text");
  for (const char* name : {ActivityParts::Record, ActivityTimes::Record, OpenActivities::Record, NewActivities::Record})
    for (Records rows = p.Record(name); rows.Find(0, activity) >= 0;) rows.Remove(rows.Find(0, activity));
}

static double DayNumber(Player& p) { return p.world.Today(); }
static void Open(Player& p, const INewActivityXmlLoader& activity) {
  CloseActivity(p, activity.ActivityId);
  const Days days = DaysOf(activity);
  const int day = p.world.DaysOpen();
  const bool isForAll = activity.openType == OpenType::AtOpenServer && days.first <= day && day <= days.last;
  // For days 3 to 7 and today 100: opened on server day 5, it ends on 103 after three days; opened
  // early on day 1, it gets its full five days and ends on 105; opened late on day 9, it gets one
  // day.
  const double today = DayNumber(p), end = today + std::max(1, days.last - std::max(days.first, day) + 1);
  // Stored before AddParts, so that a template's `begin` can already ask Runs.
  ActivityTimes::Of(p).Put({.activity = activity.ActivityId,
      .openType = int(activity.openType),
      .start = isForAll ? today + days.first - day : today,
      .end = end,
      .pickUpUntil = end + 1,
      .status = 1});
  AddParts(p, activity);
  NewActivities::Of(p).Put({.activity = activity.ActivityId});  // last, because clients then update red points
}
void OpenActivity(Player& p, int activity) {
  auto known = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
  if (!known) throw std::runtime_error(Format("the menu has no activity {0}", {activity}));
  Open(p, *known);
}

// Activities that the command closed for this player. Without this list, FollowMenu would open
// them again while they are due.
struct EndedActivities {
  FIELD(std::vector<int>, byWord);
};

// Opens and closes activities by the menu. Old roles get new activities, too.
static void FollowMenu(Player& p) {
  auto open = ActivityTimes::Of(p);
  ForMenu([&](const INewActivityXmlLoader& activity) {  // an update may have moved the last day back
    const Days days = DaysOf(activity);
    const int row = open.IndexOf(activity.ActivityId);  // those that were opened early end early
    // `opened` plus N is the date of server day N. If today is 100 and server day 5, a last day of
    // 7 gives an `end` of 103, the same as in Open.
    const double opened = DayNumber(p) - p.world.DaysOpen(), end = opened + days.last + 1;
    // Only moves the end back, never forward. This pass comes before the closing one, so that an
    // activity with more days isn't closed by its old date.
    if (row < 0 || open[row].start < opened + days.first || open[row].end >= end) return;
    open.Set(row, &ActivityTimes::end, end);
    open.Set(row, &ActivityTimes::pickUpUntil, end + 1);
  });
  // Goes backwards, because CloseActivity removes rows of the same record.
  for (int row = open.Count() - 1; row >= 0; --row)
    if (open[row].pickUpUntil <= DayNumber(p)) CloseActivity(p, open[row].activity);
  ForMenu([&](const INewActivityXmlLoader& activity) {
    const Days days = DaysOf(activity);
    const bool isDue = days.first <= p.world.DaysOpen() && p.world.DaysOpen() <= days.last;
    Guarded([&] {
      if (ActivityTimes::Has(p, activity.ActivityId)) AddParts(p, activity);
      else if (isDue && !std::ranges::count(p.State<EndedActivities>().byWord, activity.ActivityId)) Open(p, activity);
    });
  });
}

static ActivityPart FindPart(Player& p, int activity, int key) {
  for (const ActivityPart& part : PartsOfActivity(p, activity))
    if (part.Key() == key) return part;
  throw std::runtime_error(Format("activity {0} is not open, or has no part {1}", {activity, key}));
}

ANSWERS {
  On<ClaimActivity>([](Player& p, const ClaimActivity& wish) {
    // `end` comes before pickUpUntil, so when CanClaim is false, HasEnded is true and tells the
    // player why nothing happens.
    if (!CanClaim(p, wish.activity) && HasEnded(p, wish.activity)) return;
    ActivityPart part = FindPart(p, wish.activity, wish.part);
    const ActivityPart::Status before = part.GetStatus();
    const int steps = part.Steps();
    Take(part, wish.picked);
    // Take may do nothing, and some templates change only the steps. The client gets an answer if
    // either has changed.
    if (part.GetStatus() != before || part.Steps() != steps)
      p.Send(ActivityClaimed{.activity = wish.activity, .part = wish.part});
  });
  On<LookAtActivity>([](Player& p, const LookAtActivity& wish) { NewActivities::Of(p).RemoveOf(wish.activity); });

  On<AskWhoLeads>([](Player& p, const AskWhoLeads& wish) {
    const std::vector<ActivityPart> parts = PartsOfActivity(p, wish.activity);
    if (const auto list = parts.empty() ? nullptr : TemplateOf(parts[0].Type()).list) list(p, wish.activity);
  });

  When(NewRole, FollowMenu);
  When(SceneEntered, FollowMenu);
  When(NewDay, [](Player& p) {
    p.Send(OpeningDay{.date = DaysOf(p.world.firstDay * LengthOfDay), .days = p.world.DaysOpen()});
    FollowMenu(p);
  });

  When(ClockSetBack, [](Player& p) {  // activities that lie in the future now begin today
    auto open = ActivityTimes::Of(p);
    for (int row = 0; row < open.Count(); ++row) {
      ActivityTimes its = open[row];
      // If an activity starts on 110 and today is 100, all three dates move back by 10, so it
      // keeps its length and its day for claims.
      const double early = its.start - DayNumber(p);
      if (early <= 0) continue;
      for (double* date : {&its.start, &its.end, &its.pickUpUntil}) *date -= early;
      open.Set(row, its);
    }
  });

  Word("activities VERSION: tells the client that the update server has other files for activities",
      [](Player& p, Args a) { p.Send(NewActivityFiles{a.Text(0)}); });
  Word(
      "activity open|close ID, or step ID KEY N: opens or closes an activity, or sets the player's progress in one of "
      "its parts",
      [](Player& p, Args a) {
    std::vector<int>& ended = p.State<EndedActivities>().byWord;
    // Each of these commands takes the activity off the list; "close" puts it back, so it is there
    // only once. After "open" or "step" the menu may open it again.
    std::erase(ended, a.Int(1));
    if (a.Text(0) == "open") OpenActivity(p, a.Int(1));
    else if (a.Text(0) == "close") {
      CloseActivity(p, a.Int(1));
      ended.push_back(a.Int(1));
    } else if (a.Text(0) == "step") FindPart(p, a.Int(1), a.Int(2)).Step(a.Int(3));
    else throw std::runtime_error("open, close or step");
  });
}

}  // namespace sandbox
