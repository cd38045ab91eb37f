#pragma once
#include <functional>

#include "base/registry.h"
#include "base/variant.h"
#include "core/config/row.h"

// How a table stands in its bundle. The packer writes what the loaders read.
enum class TableFormat {
  MessagePack,  // a list of rows, the fields by name
  Plain,        // the bare values of the rows, the fields as they are declared
  Xml,          // <Table> with one <Row> a row, its fields as attributes
  XmlRecords,   // the same with the attributes ID, R0, R1 ..., each a list of values between ","
};

// The class of a table's rows.
struct RowClass {
  const Members& (*members)();
  void (*withNew)(const std::function<void(void* row)>& use);  // makes a row for the length of the call
  void (*init)(void* row);  // for the packer: works source fields into the others
};
template <class T>
inline constexpr RowClass rowClass{&Members::Of<T>, [](const std::function<void(void*)>& use) {
  T row;
  use(&row);
}, [](void* row) {
  if constexpr (requires(T& r) { r.Init(); }) static_cast<T*>(row)->Init();
}};

// What rows go by: others name them so.
struct TableKey {
  std::string_view column = {};  // none: "ID", or "Name" where there is none, or the first one
  bool repeats = false;          // several rows may have the same one; else the packer warns of it
};

struct TableInfo {
  std::string name;
  std::string bundle;
  TableFormat format;
  const RowClass* row = nullptr;  // none for XmlRecords
  TableKey key = {};
  std::string_view names = {};  // for XmlRecords: what each of their columns names, see NAMES
};

// Base of every table's loader. OnLoad asks for the table; its rows come one by one, on a worker
// thread as a rule, so what takes a row touches nothing but its own loader.
//
//   class GiftCfgLoader : public ConfigLoaderBase {
//    public:
//     void OnLoad() override { ReadBinary<GiftCfg>("gift_cfg", {this, &GiftCfgLoader::ReadRow}); }
//     Row<GiftCfg> GetConfig(int id) const { return rows_.Find(id); }
//    private:
//     void ReadRow(GiftCfg& row) { rows_.Set(row.ID, std::move(row)); }
//     TableOf<int, GiftCfg> rows_;
//   };
//
// A missing table is one line in the log. A damaged one ends there; the rows before it stay.
class ConfigLoaderBase : public Object {
 public:
  using Family = ConfigLoaderBase;
  using Records = std::vector<std::vector<Variant>>;

  virtual void OnLoad() = 0;
  virtual bool IsLast() const { return false; }  // loads on the main thread, after all others
  virtual TableKey Keys() const { return {}; }
  void DoUnpacker();  // fills the table with what OnLoad has asked for; on any thread
  std::vector<TableInfo> Tables();  // what OnLoad asks for

 protected:
  template <class T>
  void ReadBinary(std::string table, Callback<void(T&)> addRow, std::string bundle = "configbin.bundle") {
    ReadTable({std::move(table), std::move(bundle), TableFormat::MessagePack, &rowClass<T>}, Taking(addRow));
  }
  template <class T>
  void ReadPlain(std::string table, Callback<void(T&)> addRow, std::string bundle = "configbin.bundle") {
    ReadTable({std::move(table), std::move(bundle), TableFormat::Plain, &rowClass<T>}, Taking(addRow));
  }
  template <class T>
  void ReadConfig(std::string table, Callback<void(T&)> addRow, std::string bundle = "configbin.bundle") {
    ReadTable({std::move(table), std::move(bundle), TableFormat::Xml, &rowClass<T>}, Taking(addRow));
  }
  template <TableFormat format, class T>
  void ReadAs(std::string table, Callback<void(T&)> addRow) {
    ReadTable({std::move(table), "configbin.bundle", format, &rowClass<T>}, Taking(addRow));
  }
  void ReadRecConfig(std::string table, Callback<void(const std::string& id, Records& values)> addRecord,
      std::string_view names = {}, std::string bundle = "configbin.bundle");
  bool IsAsked() const { return asked_; }  // only what it would read is wanted
  template <class T>
  static std::string_view ColumnOf(auto member) {
    T row;
    const ptrdiff_t offset = reinterpret_cast<char*>(&(row.*member)) - reinterpret_cast<char*>(&row);
    for (const Field& field : Members::Of<T>().fields)
      if (ptrdiff_t(field.offset) == offset) return field.name;
    return {};
  }

 private:
  using AddRow = std::function<void(void* row)>;
  template <class T>
  static AddRow Taking(Callback<void(T&)> addRow) {
    return [addRow](void* row) { addRow(*static_cast<T*>(row)); };
  }
  void ReadTable(TableInfo table, AddRow addRow);

  std::vector<std::function<void()>> steps_;
  std::vector<TableInfo>* asked_ = nullptr;  // set while Tables() looks
};

// Every table that a registered loader reads, by name.
const TableInfo* FindTable(std::string_view name);
std::vector<TableInfo> AllTables();
