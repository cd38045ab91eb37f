#pragma once
#include <functional>

#include "base/registry.h"
#include "base/variant.h"
#include "core/config/row.h"

// The format of a table in its bundle. The packer writes what the loader expects.
enum class TableFormat {
  MessagePack,  // a list of rows with named fields
  Plain,        // only the values, in the order in which the fields are declared
  Xml,          // <Table> with a <Row> for each row; attributes are the fields
  XmlRecords,   // the same with the attributes ID, R0, R1 ..., each a list of values separated by ","
};

// Describes the class of a table's rows.
struct RowClass {
  const Members& (*members)();
  void (*withNew)(const std::function<void(void* row)>& use);  // creates a row that exists during the call
  void (*init)(void* row);  // for the packer: computes fields from source fields
};
template <class T>
inline constexpr RowClass rowClass{&Members::Of<T>, [](const std::function<void(void*)>& use) {
  T row;
  use(&row);
}, [](void* row) {
  if constexpr (requires(T& r) { r.Init(); }) static_cast<T*>(row)->Init();
}};

// The column that identifies rows. Other tables refer to it.
struct TableKey {
  std::string_view column = {};  // default: "ID", else "Name", else the first column
  bool repeats = false;          // several rows may share a key; otherwise the packer warns
};

struct TableInfo {
  std::string name;
  std::string bundle;
  TableFormat format;
  const RowClass* row = nullptr;  // none for XmlRecords
  TableKey key = {};
  std::string_view names = {};  // for XmlRecords: what each column refers to, see NAMES
};

// Base of the loaders of all tables. OnLoad requests the table. Its rows are then passed one by one, usually on a
// worker thread. So code that takes a row may only use its own loader.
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
// A missing table is logged. A damaged table keeps the rows before the damage.
class ConfigLoaderBase : public Object {
 public:
  using Family = ConfigLoaderBase;
  using Records = std::vector<std::vector<Variant>>;

  virtual void OnLoad() = 0;
  virtual bool IsLast() const { return false; }  // true: loads on the main thread, after all others
  virtual TableKey Keys() const { return {}; }
  void DoUnpacker();  // reads the tables that OnLoad has requested; any thread
  std::vector<TableInfo> Tables();  // the tables that OnLoad requests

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
  bool IsAsked() const { return asked_; }  // true while Tables() asks for the tables without reading them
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
  std::vector<TableInfo>* asked_ = nullptr;  // set while Tables() runs
};

// Returns a table that a registered loader reads, or all of them.
const TableInfo* FindTable(std::string_view name);
std::vector<TableInfo> AllTables();
