#include <pugixml.hpp>

#include "base/text.h"
#include "packer/naming/checker.h"

// Checks several tables together. Each row may be right by itself.
namespace {
class Tasks {
 public:
  explicit Tasks(NameChecker& names) : names_(names), inhabitants_(names.layouts, names.tables) {
    for (const char* table :
        {"task_hunt_cfg", "task_collect_cfg", "task_talk_cfg", "task_define_cfg", "task_rewardspack_cfg"})
      ForEachRow(names.tables, table, [&](const Entry& row) { known_[table].insert(row["ID"]); });
    ReadRules();
  }

  void Check() {
    ForEachRow(names_.tables, "task_main_cfg", [&](const Entry& task) {
      constexpr std::string_view ofProfession = "6", escort = "7";  // values of Line with rewards of their own
      CheckStep(task);
      // The next quest has the goal and the reward.
      const bool onlyAsks = task["NectTask"] != "0" && task["AcceptNPC"] != "0";
      if (task["Line"] != ofProfession && task["Line"] != escort && !onlyAsks)
        Needs(task, "task_rewardspack_cfg", "quest {0} has no reward: add a row to {1}");
      Stands(task, "AcceptNPC", "AcceptScene");
      if (task["IsSubmitSelf"] != "1") Stands(task, "SubmitNPC", "SubmitScene");
    });
    ForEachRow(names_.tables, "task_talk_cfg", [&](const Entry& talk) {
      constexpr std::string_view talks = "1";
      if (talk["TalkType"] == talks) Stands(talk, "NPCID", "NPCScene");
    });
    ForEachRow(names_.tables, "task_hunt_cfg", [&](const Entry& hunt) { CheckHunt(hunt); });
    ForEachRow(names_.tables, "task_collect_cfg",
        [&](const Entry& collect) { LeadsTo(collect, DroppersOf(Trim(Split(collect["ItemID"], ',')[0]))); });
  }

 private:
  void Tell(const Entry& row, const std::string& sentence) {
    names_.bundle.Complain(row.table.file, row.line.number, sentence);
  }
  void Needs(const Entry& task, const char* table, const char* sentence) {
    if (!known_[table].empty() && !known_[table].contains(task["ID"]))
      Tell(task, Format(sentence, {task["ID"], table}));
  }

  // Checks the table that the quest's Type requires, and the placeholders in the quest's text.
  void CheckStep(const Entry& task) {
    struct Step {
      std::string_view type;
      const char *table, *sentence;
      int gaps;
    };
    constexpr Step steps[] = {{"1", "task_hunt_cfg", "quest {0} is a hunt and names no monster: add a row to {1}", 3},
        {"2", "task_collect_cfg", "quest {0} names no item to collect: add a row to {1}", 3},
        {"3", "task_talk_cfg", "quest {0} names nobody to talk to: add a row to {1}", 1},
        {"4", "task_define_cfg", "quest {0} has no goal: add a row to {1}", 3}};
    auto step = std::ranges::find(steps, task["Type"], &Step::type);
    if (step == std::end(steps)) return;
    Needs(task, step->table, step->sentence);
    const KeyedText* text = names_.kinds.FindText("event_task_" + std::string(task["ID"]));
    if (!text) return;
    for (size_t at = 0; (at = text->text.find('{', at)) != std::string::npos; ++at)
      if (const size_t end = text->text.find('}', at); end != std::string::npos) {
        const std::string_view gap = std::string_view(text->text).substr(at + 1, end - at - 1);
        if (gap.find_first_of(" {]") != gap.npos) continue;  // another check reports the bracket
        if (gap.find_first_not_of("0123456789") != gap.npos || ParseInt(gap) >= step->gaps)
          names_.bundle.Complain(text->file, text->line,
              Format(
                  "nothing fills \"{{{0}}}\" here: such a quest has {1} values, from \"{{0}}\" on", {gap, step->gaps}));
      }
  }

  std::string Called(std::string_view being) const {
    const KeyedText* name = names_.kinds.FindText("name_" + std::string(being));
    return name ? Format("{0} ({1})", {name->text, being}) : std::string(being);
  }
  bool Lives(const Entry& row, std::string_view being, std::string_view scene) {
    if (being.empty() || being == "0" || !inhabitants_.Knows(scene) || inhabitants_.CountIn(scene, being)) return true;
    if (auto event = inEvents_.find(scene); event != inEvents_.end() && event->second.contains(being)) return true;
    const std::string_view there = inhabitants_.SceneOf(being);
    if (there.empty() && !inhabitants_.AreAllKnown()) return true;  // a layout may have misspelt its name
    Tell(row,
        there.empty() ? Format("{0} is in no scene", {Called(being)})
                      : Format("{0} is in scene {2}, not in {1}", {Called(being), scene, there}));
    return false;
  }
  void Stands(const Entry& row, std::string_view being, std::string_view scene) { Lives(row, row[being], row[scene]); }

  // Reports a quest that needs more monsters than its scene has, because the player would have to wait for new ones.
  void CheckHunt(const Entry& hunt) {
    const std::vector<std::string_view> wanted = Split(hunt["MonsterID"], ',');
    if (hunt["MonsterID"].empty()) Tell(hunt, Format("quest {0} is a hunt and names no monster", {hunt["ID"]}));
    if (wanted.size() < 2 || !Lives(hunt, Trim(wanted[0]), hunt["SubmitScene"])) return;
    LeadsTo(hunt, {Trim(wanted[0])});
    const int living = inhabitants_.CountIn(hunt["SubmitScene"], Trim(wanted[0]));
    if (living && ParseInt(wanted[1]) > living)
      Tell(hunt,
          Format("quest {0} asks for {1} of {2}, and scene {4} has {3}",
              {hunt["ID"], wanted[1], wanted[0], living, hunt["SubmitScene"]}));
  }

  void ReadRules() {
    for (const std::string& file : names_.bundle.Files("documents/rule", ".xml")) {
      const std::string text = names_.bundle.Read(file);
      pugi::xml_document document;
      document.load_buffer(text.data(), text.size());
      for (const pugi::xml_node& rule : document.child("root").children("rule_activity")) {
        auto& monsters = (rule.attribute("EventDefine") ? inEvents_ : spots_)[rule.attribute("scene").value()];
        for (const pugi::xpath_node& found : rule.select_nodes(".//exe_create_npc/object_define_configid"))
          monsters.insert(found.node().attribute("config").value());
      }
    }
  }
  std::vector<std::string_view> DroppersOf(std::string_view item) const {
    std::set<std::string_view> lists, drops;
    ForEachRow(names_.tables, "drop_list_cfg", [&](const Entry& row) {
      if (Trim(Split(row["Drop"], ',')[0]) == item) lists.insert(row["ID"]);
    });
    ForEachRow(names_.tables, "drop_main_cfg", [&](const Entry& row) {
      if (lists.contains(row["ListID"])) drops.insert(row["ID"]);
    });
    std::vector<std::string_view> droppers;
    ForEachRow(names_.tables, "npc_attack_cfg", [&](const Entry& row) {
      for (std::string_view drop : SplitList(row["DropID"], ','))
        if (drops.contains(Trim(drop))) droppers.push_back(row["ID"]);
    });
    return droppers;
  }
  // Reports a quest without a link of its own if the client can't find any of these monsters.
  void LeadsTo(const Entry& goal, const std::vector<std::string_view>& monsters) {
    const auto spots = spots_.find(goal["SubmitScene"]);
    if (monsters.empty() || ParseInt(goal["ProcessHrefevent"]) > 0 || spots == spots_.end()) return;
    if (std::ranges::any_of(monsters, [&](std::string_view each) { return spots->second.contains(each); })) return;
    if (Lives(goal, monsters[0], goal["SubmitScene"]))
      Tell(goal,
          Format("quest {0} leads nowhere: in content/documents/rule/scene, add an exe_create_npc for {2} to scene {1}",
              {goal["ID"], goal["SubmitScene"], Called(monsters[0])}));
  }

  NameChecker& names_;
  const Inhabitants inhabitants_;
  using Monsters = std::map<std::string, std::set<std::string, std::less<>>, std::less<>>;  // by scene
  Monsters spots_;  // those that the scene's own rule names. Clients look there when a quest leads to them
  Monsters inEvents_;
  std::map<std::string_view, std::set<std::string_view>> known_;  // the quests in each table
};

// Reports an ID used in two tables, because both would get the same name and picture.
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
        names.bundle.Complain(row.table.file, row.line.number,
            Format("ID {0} is already used in {1}. Items, people and monsters can't share one",
                {number, first->second.place}));
    });
}

// Reports items that shops sell for less silver than players get back for them.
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
          Format("players buy {0} for {1} silver here and sell it for {2}",
              {offer["ItemID"], price, sells->second * number}));
  });
}

// Reports currencies without a hint where players get them.
void CheckMoney(NameChecker& names) {
  ForEachRow(names.tables, "item_main_cfg", [&](const Entry& thing) {
    if (ParseInt(thing["CapitalType"]) > 0 && thing["HrefEvent"].empty())
      names.bundle.Complain(thing.table.file, thing.line.number,
          Format("{0} is money, and its HrefEvent doesn't say where players get it", {thing["ID"]}));
  });
}

// Checks where the materials of recipes are kept. FunctionIDs up to 1000 take them from the bag, others from the box
// for torn pages.
void CheckRecipes(NameChecker& names) {
  constexpr int lastFromBag = 1000;
  std::set<std::string_view> inBox;
  ForEachRow(names.tables, "item_main_cfg", [&](const Entry& item) {
    if (item["Script"] == "Qmsht") inBox.insert(item["ID"]);
  });
  ForEachRow(names.tables, "composite_item_cfg", [&](const Entry& recipe) {
    const bool takesFromBox = ParseInt(recipe["FunctionID"]) > lastFromBag;
    for (std::string_view part : SplitList(recipe["NeedItemList"], ';'))
      if (const std::string_view item = Trim(Split(part, ',')[0]); inBox.contains(item) != takesFromBox)
        names.bundle.Complain(recipe.table.file, recipe.line.number,
            Format(takesFromBox ? "nobody can make this: players keep {0} in their bag. Use a FunctionID up to {1}"
                                : "nobody can make this: players keep {0} in the box for torn pages. "
                                  "Use a FunctionID above {1}",
                {item, lastFromBag}));
  });
}

// Checks that each scene has a name and a map. The game looks the map up by the scene's own row, or by that of its
// MainID.
void CheckScenes(NameChecker& names) {
  constexpr std::string_view mainId = "MainID=";
  ForEachRow(names.tables, "scenes", [&](const Entry& scene) {
    std::string_view loaded = scene["id"];
    for (std::string_view property : Split(scene["properties"], ','))
      if (Trim(property).starts_with(mainId)) loaded = Trim(property).substr(mainId.size());
    const std::string mistake = names.kinds.Mistake("scene_list_cfg", "scene_" + std::string(loaded));
    if (!mistake.empty())
      names.bundle.Complain(
          scene.table.file, scene.line.number, Format("players can't enter scene {0}: {1}", {scene["id"], mistake}));
    const std::string name = "minmap_name_" + std::string(scene["id"]);
    if (mistake.empty() && !names.kinds.FindText(name))
      names.bundle.Complain(scene.table.file, scene.line.number,
          Format("scene {0} has no name: write the text \"{1}\"", {scene["id"], name}));
  });
}

// Checks that players can be notified of every daily event, and only of existing ones.
void CheckAlerts(NameChecker& names) {
  constexpr std::string_view never = "999", nothing = "-";
  std::set<std::string_view> events, alerts;
  ForEachRow(names.tables, "activity_push_cfg", [&](const Entry& alert) { alerts.insert(alert["ActivityName"]); });
  ForEachRow(names.tables, "active_time_cfg", [&](const Entry& event) {
    const KeyedText* name = names.kinds.FindText("daily_" + std::string(event["ID"]));
    if (event["NeedLevel"] == never || !name) return;
    events.insert(name->text);
    if (!alerts.empty() && !alerts.contains(name->text))
      names.bundle.Complain(event.table.file, event.line.number,
          Format("players can't be told when {0} begins: add it to activity_push_cfg", {name->text}));
  });
  ForEachRow(names.tables, "activity_push_cfg", [&](const Entry& alert) {
    if (!events.empty() && alert["ActivityName"] != nothing && !events.contains(alert["ActivityName"]))
      names.bundle.Complain(
          alert.table.file, alert.line.number, Format("there is no daily event {0}", {alert["ActivityName"]}));
  });
}
}  // namespace

void CheckTogether(NameChecker& names) {
  Tasks(names).Check();
  CheckNumbers(names);
  CheckPrices(names);
  CheckMoney(names);
  CheckRecipes(names);
  CheckScenes(names);
  CheckAlerts(names);
}
