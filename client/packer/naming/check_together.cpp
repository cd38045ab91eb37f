#include "base/text.h"
#include "packer/naming/checker.h"

// What several tables say together: each of their rows may be right by itself.
namespace {
class Tasks {
 public:
  explicit Tasks(NameChecker& names) : names_(names), inhabitants_(names.layouts, names.tables) {
    for (const char* table :
        {"task_hunt_cfg", "task_collect_cfg", "task_talk_cfg", "task_define_cfg", "task_rewardspack_cfg"})
      ForEachRow(names.tables, table, [&](const Entry& row) { known_[table].insert(row["ID"]); });
  }

  void Check() {
    ForEachRow(names_.tables, "task_main_cfg", [&](const Entry& task) {
      constexpr std::string_view ofProfession = "6", escort = "7";  // of Line: these have rewards of their own
      CheckStep(task);
      const bool onlyAsks = task["NectTask"] != "0" && task["AcceptNPC"] != "0";  // for what the next task is about
      if (task["Line"] != ofProfession && task["Line"] != escort && !onlyAsks)
        Needs(task, "task_rewardspack_cfg", "task {0} gives nothing: it has no row in {1}");
      Stands(task, "AcceptNPC", "AcceptScene");
      if (task["IsSubmitSelf"] != "1") Stands(task, "SubmitNPC", "SubmitScene");
    });
    ForEachRow(names_.tables, "task_talk_cfg", [&](const Entry& talk) {
      constexpr std::string_view talks = "1";
      if (talk["TalkType"] == talks) Stands(talk, "NPCID", "NPCScene");
    });
    ForEachRow(names_.tables, "task_hunt_cfg", [&](const Entry& hunt) { CheckHunt(hunt); });
  }

 private:
  void Tell(const Entry& row, const std::string& sentence) {
    names_.bundle.Complain(row.table.file, row.line.number, sentence);
  }
  void Needs(const Entry& task, const char* table, const char* sentence) {
    if (!known_[table].empty() && !known_[table].contains(task["ID"]))
      Tell(task, Format(sentence, {task["ID"], table}));
  }

  // Its Type says which table has what is to be done, and the text of that has gaps for it.
  void CheckStep(const Entry& task) {
    struct Step {
      std::string_view type;
      const char *table, *sentence;
      int gaps;
    };
    constexpr Step steps[] = {{"1", "task_hunt_cfg", "task {0} is a hunt without prey: it has no row in {1}", 3},
        {"2", "task_collect_cfg", "task {0} gathers nothing: it has no row in {1}", 3},
        {"3", "task_talk_cfg", "task {0} says nothing of whom to talk to: it has no row in {1}", 1},
        {"4", "task_define_cfg", "task {0} has no goal: it has no row in {1}", 3}};
    auto step = std::ranges::find(steps, task["Type"], &Step::type);
    if (step == std::end(steps)) return;
    Needs(task, step->table, step->sentence);
    const Kinds::Text* text = names_.kinds.FindText("event_task_" + std::string(task["ID"]));
    if (!text) return;
    for (size_t at = 0; (at = text->text.find('{', at)) != std::string::npos; ++at)
      if (const size_t end = text->text.find('}', at); end != std::string::npos) {
        const std::string_view gap = std::string_view(text->text).substr(at + 1, end - at - 1);
        if (gap.find_first_of(" {]") != gap.npos) continue;  // who packs it tells of the bracket
        if (gap.find_first_not_of("0123456789") != gap.npos || ParseInt(gap) >= step->gaps)
          names_.bundle.Complain(text->file, text->line,
              Format("nothing fills \"{{{0}}}\" in such a task: it has {1}, from \"{{0}}\" on", {gap, step->gaps}));
      }
  }

  std::string Called(std::string_view being) const {
    const Kinds::Text* name = names_.kinds.FindText("name_" + std::string(being));
    return name ? Format("{0} ({1})", {name->text, being}) : std::string(being);
  }
  bool Lives(const Entry& row, std::string_view being, std::string_view scene) {
    if (being.empty() || being == "0" || !inhabitants_.Knows(scene) || inhabitants_.CountIn(scene, being)) return true;
    const std::string_view there = inhabitants_.SceneOf(being);
    if (there.empty() && !inhabitants_.AreAllKnown()) return true;  // it may be whom a layout calls by a wrong name
    Tell(row,
        there.empty() ? Format("{0} is asked for, and stands in no place", {Called(being)})
                      : Format("{0} isn't in scene {1}, but in {2}", {Called(being), scene, there}));
    return false;
  }
  void Stands(const Entry& row, std::string_view being, std::string_view scene) { Lives(row, row[being], row[scene]); }

  // Nobody waits until beasts come back, for a task alone.
  void CheckHunt(const Entry& hunt) {
    const std::vector<std::string_view> wanted = Split(hunt["MonsterID"], ',');
    if (hunt["MonsterID"].empty()) Tell(hunt, Format("task {0} is a hunt without prey", {hunt["ID"]}));
    if (wanted.size() < 2 || !Lives(hunt, Trim(wanted[0]), hunt["SubmitScene"])) return;
    const int living = inhabitants_.CountIn(hunt["SubmitScene"], Trim(wanted[0]));
    if (living && ParseInt(wanted[1]) > living)
      Tell(hunt,
          Format("task {0} wants {1} of {2}, and {3} live in scene {4}",
              {hunt["ID"], wanted[1], wanted[0], living, hunt["SubmitScene"]}));
  }

  NameChecker& names_;
  const Inhabitants inhabitants_;
  std::map<std::string_view, std::set<std::string_view>> known_;  // the tasks in each table
};

// Somebody with the number of something else would have its name and its picture.
void CheckNumbers(NameChecker& names) {
  struct Known {
    std::string_view table;
    std::string place;
  };
  std::map<std::string_view, Known> known;
  for (std::string_view table : names.kinds.TablesOf("config"))
    ForEachRow(names.tables, table, [&](const Entry& row) {
      const std::string_view number = Trim(CellOf(row.line, row.table.KeyColumn()));
      auto [first, isNew] = known.try_emplace(number, table, "");
      if (isNew) first->second.place = Format("content/{0}:{1}", {row.table.file, row.line.number});
      else if (first->second.table != table)
        names.bundle.ComplainOfCause(row.table.file, row.line.number,
            Format("\"{0}\" stands in {1}, too: people, beasts and things have numbers of their own",
                {number, first->second.place}));
    });
}

// What shops sell for silver, and take back for more.
void CheckPrices(NameChecker& names) {
  constexpr std::string_view silver = "3";
  std::map<std::string_view, int64_t> worth;
  ForEachRow(names.tables, "item_main_cfg", [&](const Entry& thing) {
    if (thing["CanSell"] == "1") worth[thing["ID"]] = ParseNumber<int64_t>(thing["SellValue"]);
  });
  ForEachRow(names.tables, "store_cfg", [&](const Entry& offer) {
    auto sells = worth.find(offer["ItemID"]);
    if (offer["CapitalType"] != silver || sells == worth.end()) return;
    const int64_t price = ParseNumber<int64_t>(offer["SellValue"]), number = std::max(1, ParseInt(offer["Number"]));
    if (price > 0 && sells->second * number > price)
      names.bundle.Complain(offer.table.file, offer.line.number,
          Format("{0} costs {1} silver here and sells for {2}", {offer["ItemID"], price, sells->second * number}));
  });
}

// Whoever lacks money of some kind is told where it comes from.
void CheckMoney(NameChecker& names) {
  ForEachRow(names.tables, "item_main_cfg", [&](const Entry& thing) {
    if (ParseInt(thing["CapitalType"]) > 0 && thing["HrefEvent"].empty())
      names.bundle.Complain(thing.table.file, thing.line.number,
          Format("{0} is money, and HrefEvent says no way to come by it", {thing["ID"]}));
  });
}

// Players may be told of every event of the day that there is, and of no other.
void CheckAlerts(NameChecker& names) {
  constexpr std::string_view never = "999", nothing = "-";
  std::set<std::string_view> events, alerts;
  ForEachRow(names.tables, "activity_push_cfg", [&](const Entry& alert) { alerts.insert(alert["ActivityName"]); });
  ForEachRow(names.tables, "active_time_cfg", [&](const Entry& event) {
    const Kinds::Text* name = names.kinds.FindText("daily_" + std::string(event["ID"]));
    if (event["NeedLevel"] == never || !name) return;
    events.insert(name->text);
    if (!alerts.empty() && !alerts.contains(name->text))
      names.bundle.Complain(event.table.file, event.line.number,
          Format("activity_push_cfg has no {0}: nobody can be told when it begins", {name->text}));
  });
  ForEachRow(names.tables, "activity_push_cfg", [&](const Entry& alert) {
    if (!events.empty() && alert["ActivityName"] != nothing && !events.contains(alert["ActivityName"]))
      names.bundle.Complain(
          alert.table.file, alert.line.number, Format("{0} is no event of the day", {alert["ActivityName"]}));
  });
}
}  // namespace

void CheckTogether(NameChecker& names) {
  Tasks(names).Check();
  CheckNumbers(names);
  CheckPrices(names);
  CheckMoney(names);
  CheckAlerts(names);
}
