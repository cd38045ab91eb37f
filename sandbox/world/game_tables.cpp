/*
 * Supplies tables and documents from the content folder. The function returned by GameTables reads
 * the files at each call, packs the parts of a table into one, and returns a document as it is.
 */
#include "sandbox/world/game_tables.h"

#include "base/log.h"
#include "core/config/table_text.h"
#include "platform/device/files.h"
#include "sandbox/world/rows.h"

namespace sandbox {

static std::string Document(const std::string& folder, const std::string& name) {
  // The ending of the file is ignored, and the first match wins.
  for (const std::string& file : Files::List(folder))
    if (file.substr(0, file.rfind('.')) == name) return ReadFile(folder + "/" + file);
  throw std::runtime_error(folder + " has no " + name);
}

OwnTables::Source GameTables(const std::string& content) {
  return [content](const std::string& bundle, const std::string& name, const TableInfo* table) {
    if (!table) return Document(content + "/documents/" + bundle, name);
    // a table without files has no rows
    const std::vector<std::string> files = FilesOf(content + "/tables", name);
    // All texts are read before the first part is made, so the strings no longer move while parts
    // are built from them.
    std::vector<std::string> texts;
    for (auto& file : files) texts.push_back(ReadFile(file));
    std::vector<TableFile> parts;
    for (size_t i = 0; i < files.size(); ++i) parts.push_back({files[i], texts[i]});
    return PackTable(*table, parts, [](const std::string& file, int line, const std::string& sentence) {
      LogWarning(file + ":" + std::to_string(line) + ": " + sentence);
    });
  };
}

}  // namespace sandbox
