/*
 * Opens, advances, pays out and closes activities for players, and keeps their progress in rows of
 * four player records. OpenActivity takes the days from the menu and adds one row to
 * "NewActRecord" for each row of the activity's document. StepActivity moves such a part from
 * NotReached to Reached, and a claim moves it on to Claimed after GiveRewards has read the rewards
 * from the document again. New roles, new levels, midnight and the "activity" command start these
 * steps. FindPart throws for a part that isn't there, so a claim or a "step" needs an open
 * activity.
 */
#include "core/config/config_manager.h"
#include "core/config/document.h"
#include "core/config/parse_util.h"
#include "sandbox/answers/answers.h"
#include "tables/activities.h"

namespace sandbox {

// The activities that are open for a player, as the menu and their documents have them. A feature brings them on
// with Step; what has reached its target may be claimed.

namespace {
// The numbers must match the order of the values that OpenActivity puts into a row. Column 2 has
// the first number of the target and column 4 an empty text; nothing here reads these two.
struct Part {  // columns of "NewActRecord"
  static constexpr int Activity = 0, Type = 1, Key = 3, Steps = 5, Target = 6, Status = 7;
  static constexpr int NotReached = -1, Reached = 0, Claimed = 1;
};

// Where the documents of a template have the target and the rewards of a row: the attribute, and for the target its
// place among several values.
struct Form { int type; const char* target; size_t place; const char* rewards; };
constexpr int forLevels = 57;  // its targets are levels
constexpr Form forms[] = {{7, "b", 1, "c"}, {forLevels, "c", 0, "b"}};
// Both results are static, so the reference stays valid after the call. A type without an entry
// gets a form that names no attributes, and so no rewards.
const Form& FormOf(int type) {
  static constexpr Form other{0, "", 0, ""};
  auto form = std::ranges::find(forms, type, &Form::type);
  return form == std::end(forms) ? other : *form;
}

auto RowsOf(const Document& document) { return document.xml.child("Table").children("Row"); }
Ref<Document> DocumentOf(int activity) { return ConfigManager::GetDocument(std::to_string(activity), "configbin.bundle"); }
}  // namespace

static void CloseActivity(Player& p, int activity) {
  // Removing a row moves those behind it, so the row is searched again each time until none is
  // left.
  for (const char* name : {"NewActRecord", "NewActivityRec", "NewActNewAdd", "NewActOpened"})
    for (Records rows = p.Record(name); rows.Find(0, activity) >= 0;) rows.Remove(rows.Find(0, activity));
}

// The client reads an activity when its row of "NewActOpened" comes.
static void OpenActivity(Player& p, int activity) {
  auto definition = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
  if (!definition) throw std::runtime_error(Format("the menu has no activity {0}", {activity}));
  // Without this, opening an activity twice would leave each part there twice, and FindPart would
  // return the old one.
  CloseActivity(p, activity);
  // `end` is the first day after the activity: GoingDay 3 and CloseDay 5, opened on day 100, give
  // 103, so it runs on 100, 101 and 102. It lasts at least one day. Column 4 is one day later,
  // which leaves a day for claims.
  const double today = int(DaysOf(p.world.Now())), end = today + std::max(1, definition->CloseDay - definition->GoingDay + 1);
  p.Record("NewActivityRec").Add({activity, int(definition->openType), today, end, end + 1, 1});

  const int type = definition->ModelStyle;
  std::vector<RecordRow> parts;
  if (Ref<Document> document = DocumentOf(activity))
    for (pugi::xml_node row : RowsOf(*document)) {
      const auto targets = Split(row.attribute(FormOf(type).target).value(), ',');
      // For type 7, "4,20" has the target 20. A missing number becomes 1, because 0 steps would
      // already reach a target of 0.
      const int target = std::max(1, FormOf(type).place < targets.size() ? ParseInt(targets[FormOf(type).place]) : 0);
      // Levels gained earlier count: at level 60, a target of 50 starts with 50 steps and is
      // Reached at once.
      const int steps = type == forLevels ? std::min(p.Int("Level"), target) : 0;
      const int status = steps == target ? Part::Reached : Part::NotReached;
      parts.push_back({activity, type, ParseInt(targets[0]), row.attribute("a").as_int(), "", steps, target, status});
    }
  // The parts must be there before the row of "NewActOpened", or the client would read the
  // activity without them.
  p.Record("NewActRecord").AddRows(std::move(parts));
  p.Record("NewActNewAdd").Add({activity});
  p.Record("NewActOpened").Add({activity, 1, 0, "", 1});
}

static int FindPart(Player& p, int activity, int key) {
  Records parts = p.Record("NewActRecord");
  for (int row = 0; row < parts.Count(); ++row)
    if (parts.Get(row, Part::Activity).GetInt() == activity && parts.Get(row, Part::Key).GetInt() == key) return row;
  throw std::runtime_error(Format("activity {0} is not open, or has no part {1}", {activity, key}));
}

// The steps change before what follows from them.
static void StepActivity(Player& p, int row, int steps) {
  Records parts = p.Record("NewActRecord");
  // With a target of 5, 8 steps are stored as 5. Setting fewer steps later doesn't take Reached
  // back, and a claimed part stays claimed.
  const int target = parts.Get(row, Part::Target).GetInt(), now = std::clamp(steps, 0, target);
  if (now != parts.Get(row, Part::Steps).GetInt()) parts.Set(row, Part::Steps, now);
  if (now == target && parts.Get(row, Part::Status).GetInt() == Part::NotReached) parts.Set(row, Part::Status, Part::Reached);
}

// What somebody has picked, or all that is for him.
static void GiveRewards(Player& p, int activity, int type, int key, Args picked) {
  Ref<Document> document = DocumentOf(activity);
  std::vector<ItemInfo> rewards;
  for (pugi::xml_node row : RowsOf(*document))
    if (row.attribute("a").as_int() == key) ConfigParseUtil::SplitItemInfo(row.attribute(FormOf(type).rewards).value(), rewards);
  for (const ItemInfo& item : rewards) {
    // An item with jobChoose 99 is for everybody, others only for players whose "Sex" is the same
    // number. Picked IDs that the row doesn't have give nothing.
    const bool isHis = item.jobChoose == 99 || item.jobChoose == p.Int("Sex");
    const bool isPicked = std::ranges::any_of(picked.All(), [&](auto& id) { return id.GetInt() == item.configid; });
    if (isHis && (isPicked || picked.Count() == 0)) Give(p, {{item.configid, item.number}});
  }
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, [](Player& p, Args a) {
    const int activity = a.Int(0), key = a.Int(1), row = FindPart(p, activity, key);
    Records parts = p.Record("NewActRecord");
    // Stops a second claim as well as one that comes too early.
    if (parts.Get(row, Part::Status).GetInt() != Part::Reached) return;
    GiveRewards(p, activity, parts.Get(row, Part::Type).GetInt(), key, a.From(2));
    parts.Set(row, Part::Status, Part::Claimed);
    p.Send(SERVER_CUSTOMMSG_NEW_ACTIVITY_GIFT_SUC, {activity, key});
  });
  On(CLIENT_CUSTOMMSG_NEW_ACTIVITY_LOOK_NEW_ACTIVITY, [](Player& p, Args a) {
    Records news = p.Record("NewActNewAdd");
    news.Remove(news.Find(0, a.Int(0)));
  });

  When(NewRole, [](Player& p) {
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData())
      if (activity->openType == OpenType::Normal) OpenActivity(p, activity->ActivityId);
  });
  When(LevelReached, [](Player& p, int level) {
    Records parts = p.Record("NewActRecord");
    for (int row = 0; row < parts.Count(); ++row) if (parts.Get(row, Part::Type).GetInt() == forLevels) StepActivity(p, row, level);
  });
  When(Midnight, [](World& w) {
    for (auto& [name, player] : w.accounts.AllRoles()) {
      Records open = player->Record("NewActivityRec");
      // Goes backwards because CloseActivity removes rows of this record, while those before them
      // keep their numbers. With an `end` of 103, column 4 is 104, and the activity closes when
      // day 104 begins.
      for (int row = open.Count() - 1; row >= 0; --row)
        if (open.Get(row, 4).GetDouble() <= DaysOf(w.Now())) CloseActivity(*player, open.Get(row, 0).GetInt());
    }
  });

  Word("activity open|close ID, or step ID KEY N: so far is the player with a part of it", [](Player& p, Args a) {
    // For "step", N replaces the progress so far; it isn't added.
    if (a.Text(0) == "open") OpenActivity(p, a.Int(1));
    else if (a.Text(0) == "close") CloseActivity(p, a.Int(1));
    else if (a.Text(0) == "step") StepActivity(p, FindPart(p, a.Int(1), a.Int(2)), a.Int(3));
    else throw std::runtime_error("open, close or step");
  });
}

}  // namespace sandbox
