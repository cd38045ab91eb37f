#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "core/config/config_manager.h"

using RuleLists = std::map<RuleListType, std::vector<RuleReferenceInfo>>;
RuleLists ReadRuleLists();  // of this thread's bundles

// Tables for one thread alone, beside those of a game that may run in the same process. While one of these
// stands, ConfigManager::Get on its thread makes each loader when it is first asked for, and fills it at once.
class OwnTables {
 public:
  // What a bundle would hold under a name: a table as its loader reads it (see PackTable), or, without one, a document.
  using Source = std::function<std::string(const std::string& bundle, const std::string& name, const TableInfo* table)>;
  explicit OwnTables(Source source);
  ~OwnTables();
  OwnTables(const OwnTables&) = delete;
  static OwnTables* OfThisThread();

  Ref<ConfigLoaderBase> Find(const std::type_info& loader);  // none when it is not registered
  // nothing, and a line in the log, when the bundle has no such text
  Ref<TextAsset> Text(const std::string& bundle, const std::string& name) const;
  const RuleLists& Rules();

 private:
  const Source source_;
  std::optional<RuleLists> rules_;
  std::map<std::string, TableInfo> tables_;
  std::unordered_map<std::type_index, Ref<ConfigLoaderBase>> loaders_;
};
