/*
 * Turns the tables that loaders request into rows. During OnLoad, ReadTable and ReadRecConfig only
 * queue steps. DoUnpacker runs these later, perhaps on another thread, and each step fetches its
 * text, parses it and passes the rows to the loader's callback. While `asked_` is set, the same
 * requests are only written down, which is how Tables, AllTables and FindTable describe tables
 * without reading them.
 */
#include "core/config/loader.h"

#include <map>

#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/config/document.h"
#include "platform/assets/kinds.h"

void ConfigLoaderBase::DoUnpacker() {
  // Restores the former value even if a step throws, so a nested call doesn't end the outer one's
  // filling.
  struct Filling {
    bool outer = std::exchange(TableGate::filling, true);
    ~Filling() { TableGate::filling = outer; }
  } filling;
  // The index and the fresh size() let a step queue further steps, which then run in the same
  // pass.
  for (size_t i = 0; i < steps_.size(); ++i) steps_[i]();
  steps_.clear();
}

// Reads a table of MessagePack or plain rows. If the data is damaged, the rows before the damage are kept.
static void ReadRows(const TableInfo& table, std::string_view data, const std::function<void(void*)>& addRow) {
  const bool plain = table.format == TableFormat::Plain;
  const Members& members = table.row->members();
  MsgReader in(data, plain ? Encoding::Plain : Encoding::MessagePack);
  const bool isOfSkills = table.name == "skill_update_cfg", isOfIcons = table.name == "icon_cfg";
  int begun = 0;
  std::string last = isOfSkills ? "0" : "";  // the key of the latest row
  auto readRow = [&](void* row) {
    const size_t before = in.Left();
    // Counts a row for the error log once its first field has been read. If the third skill row
    // breaks after its key and the keys are 10, 11 and 12, the log says index 3, skill 12; if it
    // breaks before the key, index 2, skill 11. The first declared field must be an int for skills
    // and a std::string for icons.
    auto note = [&] {
      if (!isOfSkills && !isOfIcons) return;
      const void* first = static_cast<const char*>(row) + members.declared.front().offset;
      if (isOfSkills ? before - in.Left() < sizeof(int) : static_cast<const std::string*>(first)->empty()) return;
      ++begun;
      last = isOfSkills ? std::to_string(*static_cast<const int*>(first)) : *static_cast<const std::string*>(first);
    };
    try {
      ReadRecord(in, row, members);
    } catch (...) {
      // The broken row is counted as well, but it never reaches addRow.
      note();
      throw;
    }
    note();
    addRow(row);
  };
  // Plain data has no row count and is read to its end, while MessagePack data announces its
  // count. An exception from addRow, such as one for a repeated key, also ends the table here.
  try {
    if (plain)
      while (!in.AtEnd()) table.row->withNew(readRow);
    else
      for (size_t rows = in.ReadAnnouncedSize(); rows > 0 && !in.AtEnd(); --rows) table.row->withNew(readRow);
  } catch (const std::exception& error) {
    const int64_t position = int64_t(data.size() - in.Left()), length = int64_t(data.size());
    if (!plain)
      return LogError(Format("读取配置文件{0}失败，请检查配置, \n{1}\nPosition:{2} Length:{3}",
          {table.name, error.what(), position, length}));
    const std::string where = isOfSkills ? Format(" index:{0} skill:{1}", {begun, last})
        : isOfIcons                      ? Format(" index:{0} assetName:{1}", {begun, last})
                                         : "";
    LogError(Format("ReadConfig:{0} error! Position:{1} Length:{2}", {table.name, position, length}) + where);
    LogException(error.what());
  }
}

bool ReadRows(const RowClass& rowClass, const Document& document, const std::function<void(void*)>& addRow) {
  const Members& members = rowClass.members();
  const pugi::xml_node table = document.xml.child("Table");
  for (pugi::xml_node element : table.children("Row"))
    rowClass.withNew([&](void* row) {
      // Fields without an attribute keep the value that a new row has.
      for (pugi::xml_attribute attribute : element.attributes())
        if (const Field* field = members.FindField(attribute.name()))
          field->type->parse(attribute.value(), static_cast<char*>(row) + field->offset);
      addRow(row);
    });
  // A <Table> without rows still counts as a table; only a missing <Table> gives false.
  return bool(table);
}

void ConfigLoaderBase::ReadTable(TableInfo table, AddRow addRow) {
  if (asked_) return asked_->push_back(std::move(table));
  // Must happen now and not in the step, which may run on a worker that can't open bundles.
  ConfigManager::KeepOpen(table.bundle);
  // Captures copies, because the step runs after this call has returned.
  steps_.push_back([=] {
    if (table.format == TableFormat::Xml) {
      if (Ref<Document> document = ConfigManager::GetDocument(table.name, table.bundle))
        ReadRows(*table.row, *document, addRow);
    } else if (Ref<TextAsset> asset = ConfigManager::GetText(table.name, table.bundle)) {
      // An empty text gives no rows and no error.
      if (!asset->text.empty()) ReadRows(table, asset->text, addRow);
    } else {
      const bool plain = table.format == TableFormat::Plain;
      LogError(plain ? "open xml:" + table.name + " failed xmlname" : "open xml failed xmlname = " + table.name);
    }
  });
}

void ConfigLoaderBase::ReadRecConfig(std::string table, Callback<void(const std::string&, Records&)> addRecord,
    std::string_view names, std::string bundle) {
  if (asked_)
    return asked_->push_back({std::move(table), std::move(bundle), TableFormat::XmlRecords, nullptr, {}, names});
  ConfigManager::KeepOpen(bundle);
  steps_.push_back([=] {
    Ref<Document> document = ConfigManager::GetDocument(table, bundle);
    if (!document) return;
    for (pugi::xml_node element : document->xml.child("Table").children("Row")) {
      const std::string id = element.attribute("ID").value();
      if (id.empty()) continue;
      Records values;
      // Reads R0, R1 and so on up to the first one that is missing or empty. With R0="1,2", R1=""
      // and R2="5", the record has a single list of 1 and 2, and R2 is ignored.
      for (int i = 0;; ++i) {
        std::string_view list = element.attribute(("R" + std::to_string(i)).c_str()).value();
        if (list.empty()) break;
        auto& parts = values.emplace_back();
        for (std::string_view part : Split(list, ',')) parts.push_back(part);
      }
      addRecord(id, values);
    }
  });
}

std::vector<TableInfo> ConfigLoaderBase::Tables() {
  std::vector<TableInfo> tables;
  asked_ = &tables;
  Guarded([&] { OnLoad(); });
  // `tables` is local, so the pointer must not outlive this call. Later requests would also be
  // written down instead of queued.
  asked_ = nullptr;
  for (TableInfo& table : tables) table.key = Keys();
  return tables;
}

// Asks newly made loaders, so those that hold the game's rows aren't touched.
std::vector<TableInfo> AllTables() {
  std::vector<TableInfo> all;
  for (const ClassInfo* info : ClassesOf(typeid(ConfigLoaderBase)))
    for (TableInfo& table : info->Make().As<ConfigLoaderBase>()->Tables()) all.push_back(std::move(table));
  return all;
}

const TableInfo* FindTable(std::string_view name) {
  // Built on the first call and never freed, so the returned pointers stay valid. If two loaders
  // read a table of the same name, emplace keeps the first description.
  static const auto& byName = *[] {
    auto tables = new std::map<std::string, TableInfo, std::less<>>;
    for (TableInfo& table : AllTables()) tables->emplace(table.name, table);
    return tables;
  }();
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : &found->second;
}
