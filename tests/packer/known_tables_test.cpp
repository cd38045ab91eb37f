/*
 * Checks that tables packed by other programs are read correctly and that repeated keys are
 * noticed. Each line of known_tables.txt describes a table, and KnownTable builds rows from it
 * whose values follow from the column's place and the row's number. Foreign writes every value
 * twice, by hand and with our own writer. CheckCells reads the foreign bytes into a real row,
 * writes each field back and compares it with our writer's version. ErrorsWith runs the table's
 * loaders on two rows and counts what they log.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "base/log.h"
#include "core/config/own_tables.h"
#include "platform/device/files.h"

// Writes values as other packers do, in `bytes`, and also with our own writer, in `meant`.
struct Foreign {
  // Both forms must use the same encoding, or the comparison in CheckCells would mean nothing.
  explicit Foreign(Encoding encoding) : meant(encoding) {}
  std::string bytes;
  MsgWriter meant;

  // Adds a value of a kind that known_tables.txt names, and returns the rest of `kind`. Different numbers make
  // different values.
  std::string_view Add(std::string_view kind, int number) {
    const char what = kind[0];
    kind.remove_prefix(1);
    switch (what) {
      // The tag fixes the width, so a number is written in full even where MessagePack has a
      // shorter form. Our own writer is free to choose another, which is why a cell is compared
      // only after it has been read and written again.
      case 'i': AddNumber(0xD2, 1'000'000 + number); break;
      // Starts above what 32 bits can hold, so a field that is too narrow gives another value.
      case 'l': AddNumber(0xD3, 5'000'000'000 + number); break;
      case 'f': AddNumber(0xCA, float(number) + 0.5f); break;
      case 'd': AddNumber(0xCB, number + 0.1); break;
      case 'b':
        bytes += meant.IsPlain() ? '\1' : '\xC3';
        meant.WriteNumber(true);
        break;
      case 's': {
        const std::string text = std::to_string(number);
        // In MessagePack the length shares a byte with the tag, which works for up to 31
        // characters; in the plain form it is a byte of its own. A number written as text is far
        // shorter than either limit.
        bytes += char(meant.IsPlain() ? text.size() : 0xA0 | text.size());
        bytes += text;
        meant.WriteText(text);
        break;
      }
      case '[': {
        constexpr int entries = 2;
        AddSize(entries);
        meant.WriteArraySize(entries);
        std::string_view rest;
        // Each entry reads the same `kind` from its start, and only the last rest counts. For
        // "[i]" and number 3 the entries are 1000003 and 1000004, the rest is "]", and the return
        // drops the bracket.
        for (int i = 0; i < entries; ++i) rest = Add(kind, number + i);
        return rest.substr(1);
      }
      case '{': {
        // Counts the colons up to the first closing brace, one for each field. A record inside
        // this one would end the count too early.
        const auto fields = std::ranges::count(kind.substr(0, kind.find('}')), ':');
        if (!meant.IsPlain()) {
          AddSize(int(fields));
          meant.WriteArraySize(size_t(fields));
        }
        // For "{a:i,b:s}" the first round skips "a:", adds an i and leaves ",b:s}"; the second
        // skips ",b:" and leaves "}". The names are never written, as fields are known by their
        // order.
        for (int i = 0; i < fields; ++i) kind = Add(kind.substr(kind.find(':') + 1), number + i);
        return kind.substr(1);
      }
      case 'n':
        // Written as nil, where our writer has an empty text. CheckCells doesn't compare these
        // cells, but the reader must still get past them.
        bytes += '\xC0';
        meant.WriteText("");
        break;
    }
    return kind;
  }
  // The plain form has only the four bytes of the number, without a tag.
  void AddSize(int size) { Put(meant.IsPlain() ? 0 : 0xDD, size); }

 private:
  template <class T>
  void Put(int tag, T value) {
    std::string number(reinterpret_cast<const char*>(&value), sizeof value);
    if (!meant.IsPlain()) {
      // MessagePack puts the highest byte first, while the bytes in memory begin with the lowest.
      // The plain form keeps the order of memory.
      std::ranges::reverse(number);
      bytes += char(tag);
    }
    bytes += number;
  }
  template <class T>
  void AddNumber(int tag, T value) {
    Put(tag, value);
    meant.WriteNumber(value);
  }
};

// One line of known_tables.txt. `once` lists the columns whose values together may occur only
// once, "-" if there are none, or "?" if that isn't to be checked.
struct KnownTable {
  std::string_view format, once;
  std::vector<std::pair<std::string_view, std::string_view>> columns;  // names and kinds
  const TableInfo* info;

  Encoding HowPacked() const { return format == "plain" ? Encoding::Plain : Encoding::MessagePack; }
  // Row number 0, or another row with the same values in the columns `alike`.
  std::string Row(int number, const std::vector<std::string_view>& alike = {}) const {
    Foreign row(HowPacked());
    std::string xml = "<Row";
    // Only this format begins a row with the number of its columns. Plain rows follow each other
    // without any mark.
    if (format == "rows") row.AddSize(int(columns.size()));
    for (int place = 1; auto& [name, kind] : columns) {
      // The second column has 6 in row 0 and 1006 in row 1, or 6 in both if it is named in
      // `alike`. Steps of 3 keep neighbouring columns apart, even where an array also uses the
      // next number.
      const int value = place++ * 3 + (std::ranges::count(alike, name) > 0 ? 0 : number * 1000);
      row.Add(kind, value);
      xml += Format(" {0}=\"{1}\"", {name, value});
    }
    return format == "xml" ? xml + "/>" : row.bytes;
  }
  // The number of errors that the table's loader logs for these two rows.
  int ErrorsWith(const std::string& first, const std::string& second) const {
    Foreign size(HowPacked());
    if (format == "rows") size.AddSize(2);
    const std::string rows = first + second;
    // Any other table that a loader asks for is empty but well formed, so the errors counted come
    // from these two rows.
    OwnTables tables([&](const std::string&, const std::string& name, const TableInfo* table) {
      if (name != info->name) return std::string(table && table->format == TableFormat::Xml ? "<Table/>" : "");
      return format == "xml" ? "<Table>" + rows + "</Table>" : size.bytes + rows;
    });
    ResetLogCounts();
    // Several loaders may read the same table, and each of them is run. The counts are reset just
    // before and not afterwards, so a caller can still print the last error.
    for (const ClassInfo* loader : ClassesOf(typeid(ConfigLoaderBase)))
      if (std::ranges::count(loader->Make().As<ConfigLoaderBase>()->Tables(), info->name, &TableInfo::name) > 0)
        tables.Find(*loader->type);
    return CountedLogs().errors;
  }
  void CheckCells() const {
    const auto known = std::ranges::count_if(columns, [](auto& column) { return column.second != "n"; });
    // Must match in both directions: a field of ours without a column, or a column without a
    // field, would shift everything after it.
    EXPECT_EQ(std::ranges::count(info->row->members().fields, true, &Field::packed), known) << info->name;
    if (format == "xml") return;
    info->row->withNew([&](void* row) {
      const std::string bytes = Row(0);
      MsgReader in(bytes, HowPacked());
      ReadRecord(in, row, info->row->members());
      // Bytes left over would mean that some column was read too short.
      EXPECT_TRUE(in.AtEnd()) << info->name;
      for (int place = 1; auto& [name, kind] : columns) {
        Foreign cell(HowPacked());
        // Must use the same formula as Row(0). The place also moves on for columns of kind "n",
        // which are skipped only afterwards.
        cell.Add(kind, place++ * 3);
        if (kind == "n") continue;
        const Field* field = info->row->members().FindField(name);
        // Leaves only this function when it fails, so the remaining tables are still checked.
        ASSERT_TRUE(field) << info->name << " " << name;
        MsgWriter read(HowPacked());
        field->type->write(read, static_cast<char*>(row) + field->offset);
        EXPECT_EQ(read.data, cell.meant.data) << info->name << " " << name;
      }
    });
  }
};

// Content may come from elsewhere. Other programs pack its tables, with the columns that these have always had.
TEST(KnownTables, AreReadAsOthersPackThem) {
  constexpr std::pair<std::string_view, TableFormat> formats[] = {
      {"rows", TableFormat::MessagePack}, {"plain", TableFormat::Plain}, {"xml", TableFormat::Xml}};
  const std::string file = Files::Read("tests/packer/known_tables.txt");
  for (std::string_view line : Split(file, '\n')) {
    if (line.empty() || line[0] == '#') continue;
    const auto words = Split(line, ' ');
    // A line holds the table's name, its format, the columns for `once`, and then a name:kind for
    // each column. The kind of a record has colons of its own, so the split below is at the first
    // one.
    KnownTable table{words[1], words[2], {}, FindTable(words[0])};
    ASSERT_TRUE(table.info) << words[0];
    EXPECT_TRUE(std::ranges::count(formats, std::pair(table.format, table.info->format))) << words[0];
    for (size_t i = 3; i < words.size(); ++i)
      table.columns.emplace_back(words[i].substr(0, words[i].find(':')), words[i].substr(words[i].find(':') + 1));

    table.CheckCells();
    EXPECT_EQ(table.ErrorsWith(table.Row(0), table.Row(1)), 0) << words[0] << ": " << CountedLogs().lastError;
    if (table.once == "?") continue;
    const bool isOnce = table.once != "-";
    // With "ID" in `once`, the twin has the same ID and differs elsewhere, and must be reported.
    // With "-" the same row comes twice, and that must be accepted.
    const std::string twin = isOnce ? table.Row(1, Split(table.once, ',')) : table.Row(0);
    EXPECT_EQ(table.ErrorsWith(table.Row(0), twin) > 0, isOnce) << words[0] << ": " << CountedLogs().lastError;
    if (!isOnce) continue;
    std::vector<std::string_view> others;  // two rows may have the same values in these columns
    for (auto& [name, kind] : table.columns)
      if (std::ranges::count(Split(table.once, ','), name) == 0) others.push_back(name);
    // The opposite case: only the columns of `once` differ. An error here would mean that the
    // loader takes a further column for part of the key.
    EXPECT_EQ(table.ErrorsWith(table.Row(0), table.Row(1, others)), 0) << words[0] << ": " << CountedLogs().lastError;
  }
}
