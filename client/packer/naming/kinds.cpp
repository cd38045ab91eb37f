/*
 * Decides whether a name exists for a given kind, and words the complaint if it doesn't. Mistake
 * handles the kinds with a syntax of their own and passes the plain names to Unknown, which
 * compares them with the set from NamesOf. Collect fills that set on first use from tables,
 * assets, rule documents, texts or file names. The set is then kept, so whatever is added to the
 * bundle later is not seen. An empty string means that there is no mistake, and a kind without any
 * names accepts everything.
 */
#include "packer/naming/kinds.h"

#include <algorithm>
#include <pugixml.hpp>

#include "base/text.h"
#include "packer/naming/naming.h"
#include "packer/naming/values.h"

// The words that describe what a column names. The name of each table is also such a word, for its rows.
namespace {
// A name belongs to the kind if any of these tables has it. The column matters where a table can
// be named in two ways: "person" reads the key column of npcs, "resident" its config column.
struct RowsOf {
  std::string_view kind;
  std::vector<std::string_view> tables;
  std::string_view column = {};  // if empty, the key column
};
// A table added to "config" also makes its column names valid as "property", see Collect. Kinds
// with exactly one table name it in their complaints and can list a word beside each number.
const RowsOf rowKinds[] = {
    {"thing", {"item_main_cfg", "equip_main_cfg", "soul_main_cfg", "rune_main_cfg"}},
    {"config",
        {"item_main_cfg", "equip_main_cfg", "soul_main_cfg", "rune_main_cfg", "common_mode_cfg", "mount_attribute_cfg",
            "mount_skin_cfg", "dragon_main_cfg", "beast_main_cfg", "god_things_main_cfg", "npc_attack_cfg",
            "npc_function_cfg"}},  // everything with a config ID
    {"npc", {"npc_attack_cfg", "npc_function_cfg"}},  // NPCs and monsters
    {"person", {"npcs"}},                             // the same, by their names in layouts
    {"resident", {"npcs"}, "config"},                 // an NPC or monster by its config ID
    {"currency", {"capital_cfg"}},
    {"task", {"task_main_cfg"}},
    {"link", {"hyperlinkevent_cfg"}},
    {"function", {"button_control_cfg"}},
    {"skill", {"skill_main"}},
    {"style", {"tricks_main_cfg"}},
    {"role", {"role_key_cfg"}},  // a profession and a sex
    {"effect", {"effect_cfg"}},
    {"sound", {"audio_cfg"}},
    {"letter", {"mail_main_cfg"}},
    {"box", {"drop_main_cfg"}},  // drops, and the contents of boxes
    {"scene", {"scenes"}},
    {"trait", {"role_pro_cfg"}, "ID"},  // the number of a property, such as 101 for attack
    {"record", {"records"}},
};
constexpr std::string_view professions[] = {"1", "2", "3", "4", "99"};

// Assets that the packer makes. `bundles` is how the names of their bundles begin. `before` and `behind` are removed
// from an asset's name.
struct AssetsOf {
  std::string_view kind, type, bundles, before, behind;
};
// Fill in `before` or `behind`, but not both. Collect subtracts both lengths from the name, and
// the result would wrap round for a short name in which the two overlap.
constexpr AssetsOf assetKinds[] = {
    {"picture", "Sprite", "", "", ""}, {"recording", "AudioClip", "", "", ""},
    {"figure", "NodeTemplate", "models/mdl_", "", ""}, {"effect_model", "NodeTemplate", "effects/fx_", "", ""},
    {"skeleton", "NodeTemplate", "models/skeleton_", "", "_skeleton"},
    {"skin", "SkinnedMeshData", "models/skin_", "skin_", ""}, {"movement", "AnimatorController", "", "", ""},
    {"land", "Level", "scenes/scene_", "", ""},
    {"screen", "NodeTemplate", "ui/", "", ""},  // a panel, optionally with a page in brackets
};

// Elements at the top of documents in content/documents/rule.
struct Rules {
  // The key is a C string because pugixml looks up attributes by one. Case matters, so "ID" and
  // "id" are different attributes.
  std::string_view kind, element;  // if `element` is empty, any element counts
  const char* key;
};
constexpr Rules ruleKinds[] = {{"event", "rule_activity", "ID"}, {"buff", "", "ID"}, {"behaviour", "", "id"}};

// A word added here needs its own branch in Collect or Mistake. Without one, Collect looks for a
// table of that name, and if there is none, the set stays empty and every name is accepted.
constexpr std::string_view otherKinds[] = {"text",        // a key
    "way",         // a link, or the way to a panel
    "property",    // a property of players, NPCs, monsters or items, by name
    "place",       // a layout in content/places
    "prize",       // an item, or a currency below 0: "-3"
    "cutscene",    // in content/cutscenes
    "bonus",       // a property and its amount in one number: 10250
    "profession",  // 99 and 0 mean all
    "any"};

// The lists are static, so the returned pointer stays valid. It is null if no entry has this kind.
template <class List>
auto FindKind(const List& list, std::string_view kind) {
  auto found = std::ranges::find(list, kind, [](auto& each) { return each.kind; });
  return found == std::end(list) ? nullptr : &*found;
}
// Returns the word that people who write content use.
std::string_view UsualWord(std::string_view kind) {
  // These words are for sentences only. Lookups must go on using the kind itself.
  if (kind == "thing" || kind == "config") return "item";
  if (kind == "task") return "quest";
  return kind.starts_with(Values::OneOf) ? "word" : kind == "resident" ? "person" : kind;
}
// Only digits count, so "-3" and an empty text are not numbers.
bool IsWholeNumber(std::string_view text) { return !text.empty() && text.find_first_not_of("0123456789") == text.npos; }
}  // namespace

Kinds::Kinds(const ContentTables& tables, NewBundle& bundle)
    : tables_(tables),
      bundle_(bundle),
      texts_(AllTexts(bundle)) {
  // These names come from the tables that the program knows, not from the files that were read. A
  // file without a TableInfo doesn't become a kind by its name.
  for (const TableInfo& table : AllTables()) tableNames_.insert(table.name);
}

bool Kinds::IsKind(std::string_view word) const {
  return Values::IsKind(word) || FindKind(rowKinds, word) || FindKind(assetKinds, word) || FindKind(ruleKinds, word) ||
      std::ranges::count(otherKinds, word) || tableNames_.contains(word);
}

// Draws on the same lists as IsKind, to suggest a word for a misspelt one. A new list has to be
// added to both.
std::vector<std::string> Kinds::Words() const {
  std::vector<std::string> words(tableNames_.begin(), tableNames_.end());
  auto add = [&](auto& list) {
    for (auto& each : list) words.emplace_back(each.kind);
  };
  add(rowKinds);
  add(assetKinds);
  add(ruleKinds);
  words.insert(words.end(), std::begin(otherKinds), std::end(otherKinds));
  for (std::string_view value : Values::Words()) words.emplace_back(value);
  return words;
}

const KeyedText* Kinds::FindText(std::string_view key) const {
  auto text = texts_.find(key);
  return text == texts_.end() ? nullptr : &text->second;
}

// Returns nothing for kinds that don't come from tables, such as "picture".
std::vector<std::string_view> Kinds::TablesOf(std::string_view kind) const {
  if (const RowsOf* rows = FindKind(rowKinds, kind)) return rows->tables;
  return tableNames_.contains(kind) ? std::vector{kind} : std::vector<std::string_view>();
}

const Kinds::Names& Kinds::NamesOf(std::string_view kind) {
  auto known = names_.find(kind);
  if (known == names_.end()) known = names_.emplace(kind, Collect(kind)).first;
  return known->second;
}

Kinds::Names Kinds::Collect(std::string_view kind) const {
  Names names;
  // With `before` set to "skin_", the asset "skin_wolf" gives the name "wolf". Assets that lack
  // the expected beginning or ending are left out.
  if (auto assets = FindKind(assetKinds, kind)) {
    for (std::string_view name : bundle_.Assets(assets->type, assets->bundles))
      if (name.starts_with(assets->before) && name.ends_with(assets->behind))
        names.emplace(name.substr(assets->before.size(), name.size() - assets->before.size() - assets->behind.size()));
    return names;
  }
  if (auto rules = FindKind(ruleKinds, kind)) return InRules(rules->element, rules->key);
  // The search for "config" below is not tested for null, so that entry must stay in rowKinds.
  if (kind == "property") {  // the columns of NPCs and items are properties, too
    for (const ContentTables::File& table : tables_.Files())
      if (table.name == "properties") {
        for (const TableText::Line& line : table.rows.Lines()) names.emplace(CellOf(line, 0));
      } else if (std::ranges::count(FindKind(rowKinds, "config")->tables, table.name)) {
        for (std::string_view column : table.rows.Columns()) names.emplace(column);
      }
    return names;
  }
  // Subfolders remain part of the name: "places/city/gate.json" has 21 characters, and without the
  // 7 of the folder and the 5 of the ending, "city/gate" is left. Cutscenes, in contrast, are
  // known by their stem alone.
  if (kind == "place") {
    constexpr std::string_view folder = "places/", ending = ".json";
    for (const std::string& file : bundle_.Files("places", ".json"))
      if (file.find("/make/") == file.npos)
        names.insert(file.substr(folder.size(), file.size() - folder.size() - ending.size()));
    return names;
  }
  if (kind == "profession") return Names(std::begin(professions), std::end(professions));
  if (kind == "text") {
    for (auto& [key, text] : texts_) names.insert(key);
    return names;
  }
  if (kind == "cutscene") {
    for (const std::string& file : bundle_.Files("cutscenes", ".txt")) names.insert(StemOf(file));
    return names;
  }
  const RowsOf* rows = FindKind(rowKinds, kind);
  for (const ContentTables::File& table : tables_.Files()) {
    // A kind from rowKinds merges the rows of all its tables. Any other word that gets here must
    // be the name of a table itself.
    if (rows ? !std::ranges::count(rows->tables, table.name) : table.name != kind) continue;
    const size_t key = rows && !rows->column.empty() ? table.Column(rows->column) : table.KeyColumn();
    for (const TableText::Line& line : table.rows.Lines()) names.emplace(Trim(CellOf(line, key)));
  }
  return names;
}

// Looks only at the direct children of "root". pugixml answers with null nodes instead of failing,
// so a document without this element simply adds no names.
Kinds::Names Kinds::InRules(std::string_view element, const char* key) const {
  Names names;
  for (const std::string& file : bundle_.Files("documents/rule", ".xml")) {
    pugi::xml_document document;
    document.load_string(bundle_.Read(file).c_str());
    for (const pugi::xml_node& rule : document.child("root").children())
      if (rule.attribute(key) && (element.empty() || element == rule.name()))
        names.emplace(rule.attribute(key).value());
  }
  return names;
}

// The highest level is one above the last row. If the rows end at 99, level 100 is accepted and
// 101 is reported with 100 as the highest. Without any rows, only the general check of values is
// left.
std::string Kinds::MistakeOfLevel(std::string_view name) {
  int highest = 0;
  for (const std::string& level : NamesOf("level_upgrade_exp_cfg")) highest = std::max(highest, ParseInt(level));
  if (!highest || ParseInt(name) <= highest + 1) return Values::Mistake("level", name);
  return Format("there is no level {0}: {1} is the highest", {name, highest + 1});
}

bool Kinds::HasAnyFrom(std::string_view kind, std::string_view begin, size_t length) {
  const Names& names = NamesOf(kind);
  // The set is sorted, so names with the same beginning stand together and the search can stop at
  // the first other one. For "2021" and length 8, it steps over "2021" itself and stops at
  // "20210001".
  auto name = names.lower_bound(begin);
  while (name != names.end() && name->starts_with(begin) && name->size() != length) ++name;
  return name != names.end() && name->starts_with(begin);
}

// Returns the place where a row is defined, if its name is a word.
std::string Kinds::PlaceOf(std::string_view kind, std::string_view name) const {
  const RowsOf* rows = FindKind(rowKinds, kind);
  // The result starts with a space, because Unknown appends it directly to its sentence.
  if (!rows || IsWholeNumber(name)) return "";
  for (const ContentTables::File& table : tables_.Files())
    if (std::ranges::count(rows->tables, table.name))
      for (const TableText::Line& line : table.rows.Lines())
        if (Trim(CellOf(line, table.KeyColumn())) == name)
          return Format(" in content/{0}:{1}", {table.file, line.number});
  return "";
}

// Returns the ID of an item that was given by its name, such as "Health Potion".
std::string Kinds::NumberOf(const Names& names, std::string_view called) const {
  constexpr std::string_view key = "name_";
  // If the text "name_20210001" is "Health Potion", that name gives "20210001". The ID must also
  // be in `names`, or the advice could be an ID that is wrong for this kind. If several items
  // share a name, the first key in order wins.
  for (auto text = texts_.lower_bound(key); text != texts_.end() && text->first.starts_with(key); ++text)
    if (text->second.text == called && names.contains(text->first.substr(key.size())))
      return text->first.substr(key.size());
  return "";
}

// Returns all names. Numbers get a word from their row: "3 SilverCoin".
std::vector<std::string> Kinds::Listed(std::string_view kind, const Names& names) const {
  std::vector<std::string> list(names.begin(), names.end());
  const RowsOf* rows = FindKind(rowKinds, kind);
  if (!rows || rows->tables.size() != 1) return list;
  ForEachRow(tables_, rows->tables[0], [&](const Entry& row) {
    const size_t key = rows->column.empty() ? row.table.KeyColumn() : row.table.Column(rows->column);
    auto name = std::ranges::find(list, Trim(CellOf(row.line, key)));
    // The word is taken from the cell right after the key. An entry that has its word no longer
    // equals the ID, so a second row with the same ID changes nothing.
    if (name != list.end() && IsWholeNumber(*name)) *name += " " + std::string(CellOf(row.line, key + 1));
  });
  return list;
}

std::string Kinds::Unknown(std::string_view kind, std::string_view name) {
  const Names& names = NamesOf(kind);
  // Without any names there is nothing to compare with, so the name passes instead of causing a
  // complaint in every cell.
  if (names.empty() || names.contains(name)) return "";
  if (const std::string number = NumberOf(names, name); !number.empty())
    return Format("write {1} for \"{0}\"", {name, number});
  const std::string nearest = Nearest(name, names);
  // For "20210099" as "config", with "20210009" as the nearest, the result is: there is no item
  // "20210099"; the nearest is "20210009". The name of that item follows if there is a text for
  // it.
  std::string sentence =
      Format(tableNames_.contains(kind) ? "{0} has no \"{1}\"" : "there is no {0} \"{1}\"", {UsualWord(kind), name});
  if (const RowsOf* rows = FindKind(rowKinds, kind); rows && rows->tables.size() == 1)
    sentence += " in " + std::string(rows->tables[0]);
  if (nearest.empty()) return sentence + OrNearest("", Listed(kind, names));
  sentence += "; the nearest is \"" + nearest + "\"" + PlaceOf(kind, nearest);
  const bool hasName = kind == "thing" || kind == "config" || kind == "npc" || kind == "resident";
  const KeyedText* called = hasName ? FindText("name_" + nearest) : nullptr;
  return called ? sentence + ", " + called->text : sentence;
}

// The order of these tests matters. Whole and Between carry their details inside the kind and come
// before the test for an empty name. Formulas have to leave before the levels and values, which
// would otherwise judge them as plain values.
std::string Kinds::Mistake(std::string_view kind, std::string_view name) {
  if (kind == "any") return "";
  if (kind.starts_with(Naming::Whole))
    return Format("\"{0}\" has the wrong number of parts. Write {1}", {name, kind.substr(Naming::Whole.size())});
  // The roles are swapped here: the kind carries the entries as they were written, and the name is
  // the separator they need.
  if (kind.starts_with(Naming::Between))
    return Format("separate the entries of \"{1}\" with \"{0}\"", {kind.substr(Naming::Between.size()), name});
  if (name.empty()) return Format("the {0} is missing", {UsualWord(kind)});
  if (name.starts_with('@')) return "";  // a formula
  if (kind == "level") return MistakeOfLevel(name);
  if (Values::IsKind(kind)) return Values::Mistake(kind, name);
  // The name takes the place of each star, and every resulting key needs a text. For
  // "name_*&desc_*" and "5", these are "name_5" and "desc_5", and the first missing one is
  // reported.
  if (kind.find('*') != kind.npos) {
    for (std::string_view text : Split(kind, '&'))
      if (const std::string key = ReplaceAll(std::string(text), "*", name); !texts_.empty() && !texts_.contains(key))
        return Format("there is no text \"{0}\"", {key});
    return "";
  }
  // "-3" is looked up as currency "3".
  if (kind == "prize" && name.starts_with('-')) return Unknown("currency", name.substr(1));
  if (kind == "prize") return Unknown("thing", name);
  if (kind == "bonus") {
    if (!IsWholeNumber(name) || name.size() < 3) return "";
    // Of "10250", only "102" is looked up, as the property. The rest is the amount and isn't
    // checked here.
    return Unknown("trait", name.substr(0, 3));
  }
  if (kind == "way" && IsWholeNumber(name)) return Unknown("link", name);
  if (kind == "screen" || kind == "way") {
    if (const size_t page = name.find('('); page != name.npos) {
      // If the closing bracket is missing, the count becomes huge and substr just stops at the end
      // of the name.
      const std::string_view inBrackets = name.substr(page + 1, name.find(')') - page - 1);
      // In "BagPanel(ShopPanel)", both panels must exist, and the inner one is reported first. A
      // page that doesn't end with "Panel" is not checked.
      const std::string mistake = inBrackets.ends_with("Panel") ? Mistake("screen", inBrackets) : "";
      if (!mistake.empty()) return mistake;
      name = Trim(name.substr(0, page));
    }
    return Unknown("screen", name);
  }
  return Unknown(kind, name);
}
