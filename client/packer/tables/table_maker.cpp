#include <algorithm>
#include <map>

#include "core/config/table_text.h"
#include "packer/maker.h"
#include "packer/source.h"
#include "packer/sheets/table_values.h"
#include "platform/text/markup.h"

static std::string Joined(const std::vector<std::string>& files) {
  std::string all;
  for (auto& file : files) all += file + "\n";
  return all;
}

static std::vector<std::string> TableNames() {
  std::vector<std::string> names;
  for (const TableInfo& table : AllTables()) names.push_back(table.name);
  return names;
}

static constexpr const char* configBundle = "configbin.bundle";

static Complain ComplainOf(NewBundle& bundle, const std::string& file) {
  return [&bundle, file](int line, const std::string& sentence) { bundle.Complain(file, line, sentence); };
}

// Returns a hash of what the class of the rows declares, with its defaults.
static std::string MarkOf(const TableInfo& table) {
  MsgWriter defaults;
  if (table.row) table.row->withNew([&](void* row) { WriteRecord(defaults, row, table.row->members()); });
  return table.row ? MarkOf(table.row->members()) + MarkOf(defaults.data) : "";
}

// Packs tables. content/tables/gift_cfg.tsv becomes the table "gift_cfg". Features can add rows in files with the same
// name, such as content/tables/mounts/gift_cfg.tsv. The table's loader defines its columns, its format and its bundle.
class TableMaker : public Maker {
  int Version() const override { return 3; }
  void Plan(Packer& packer) override {
    std::map<std::string, std::vector<std::string>> tables;
    for (const std::string& file : packer.Files("tables", ".tsv"))
      if (file != "tables/columns.tsv") tables[StemOf(file)].push_back(file);  // describes the other tables
    for (auto& [name, files] : tables) {
      const TableInfo* table = FindTable(name);
      if (!table) {
        packer.Complain(files[0], 0,
            "the game has no table of this name" + OrNearest(name, TableNames()) +
                ". If you have just added its class to client/tables, build the game first");
        continue;
      }
      // the file directly in the folder comes first, then those of the features
      std::ranges::sort(files, {}, [](const std::string& file) { return file.substr(0, file.rfind('/')); });
      packer.Add(table->bundle, {{table->name, "TextAsset", files[0]}}, [=](NewBundle& bundle) {
        std::vector<std::string> texts;
        for (auto& file : files) texts.push_back(bundle.Read(file));
        std::vector<TableFile> parts;
        for (size_t i = 0; i < files.size(); ++i) parts.push_back({files[i], texts[i]});
        bundle.Add(table->name, "TextAsset",
            PackTable(*table, parts, [&](auto&&... mistake) { bundle.Complain(mistake...); }));
      }, MarkOf(*table) + Joined(files));
    }
  }
  // Adds an empty table for each one without a file.
  void Complete(Packer& packer) override {
    if (packer.Files("tables", ".tsv").empty()) return;
    for (const TableInfo& table : AllTables())
      if (!packer.IsPlanned(table.bundle, table.name))
        packer.Add(table.bundle, {{table.name, "TextAsset"}}, [table](NewBundle& bundle) {
          bundle.Add(table.name, "TextAsset", PackTable(table, "", ComplainOf(bundle, "tables")));
        }, MarkOf(table));
  }
};
REGISTER(TableMaker);

// Packs texts. content/texts/bag.tsv has a key and its text on each line. The table "language" lists all such files. A
// key can only be in one of them, because the client would ignore everything after a second one.
class TextMaker : public Maker {
  int Version() const override { return 6; }
  void Plan(Packer& packer) override {
    packer.Check("texts", [](NewBundle& bundle) {
      for (const std::string& file : bundle.Files("texts", ".tsv"))
        CheckMarkup(file, WithTableValues(bundle, file, bundle.Read(file)), bundle);
    }, "");
    std::vector<AssetName> assets{{"language", "TextAsset"}};
    for (const std::string& file : packer.Files("texts", ".tsv")) assets.push_back({StemOf(file), "TextAsset", file});
    if (assets.size() > 1) packer.Add(configBundle, assets, MakeAll);
  }

  // Returns a wrongly written placeholder, such as "{0", "{0]" or "(0)".
  static std::string WrongGap(std::string_view line) {
    constexpr std::string_view digits = "0123456789";
    for (size_t at = 0; (at = line.find_first_of("{}(", at)) != line.npos; ++at) {
      if (line[at] == '(') {
        const bool isNumber = at + 2 < line.size() && line[at + 2] == ')' && digits.find(line[at + 1]) != digits.npos;
        if (isNumber) return std::string(line.substr(at, 3));
        continue;
      }
      const size_t end = line.find_first_of(" {}[]()", at + 1);
      if (line[at] == '}' || end == line.npos || line[end] != '}') return std::string(line.substr(at, end + 1 - at));
      at = end;
    }
    return "";
  }

  // Reports unknown tags, because players would see them as text.
  static void CheckMarkup(const std::string& file, std::string_view text, NewBundle& bundle) {
    int number = 0;
    for (std::string_view line : Split(text, '\n')) {
      ++number;
      const std::string seen = WithoutMarkup(line);
      if (const size_t tag = seen.find("<color="); tag != seen.npos && seen[tag + 7] != '{')
        bundle.Complain(file, number, "there is no colour " + seen.substr(tag, seen.find('>', tag) + 1 - tag));
      if (const std::string gap = WrongGap(line); !gap.empty())
        bundle.Complain(file, number, Format("nothing fills \"{0}\": write a gap as \"{{0}}\"", {gap}));
      if (std::ranges::count(line, '\t') > 1 && !line.starts_with('#'))
        bundle.Complain(file, number, "the text contains a tab, which players see as a wide gap");
    }
  }

  static void MakeAll(NewBundle& bundle) {
    TextKeys keys;
    std::string packs = "Value\n";
    for (const std::string& file : bundle.Files("texts", ".tsv")) {
      const std::string text = WithTableValues(bundle, file, bundle.Read(file));
      bundle.Add(StemOf(file), "TextAsset", PackTexts({file, text}, keys, ComplainOf(bundle, file)));
      packs += StemOf(file) + ";";
    }
    bundle.Add("language", "TextAsset", PackTable(*FindTable("language"), packs, ComplainOf(bundle, "texts")));
  }
};
REGISTER(TextMaker);
