#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "core/config/config_manager.h"

using RuleLists = std::map<RuleListType, std::vector<RuleReferenceInfo>>;
RuleLists ReadRuleLists();  // reads them from the bundles of this thread

// Tables for one thread, separate from those of a game in the same process. While this object exists,
// ConfigManager::Get on its thread creates and fills each loader on first use.
class OwnTables {
 public:
  // Returns what a bundle holds under a name. With `table`, this is a table as its loader reads it (see PackTable),
  // otherwise a document.
  using Source = std::function<std::string(const std::string& bundle, const std::string& name, const TableInfo* table)>;
  explicit OwnTables(Source source);
  ~OwnTables();
  OwnTables(const OwnTables&) = delete;
  static OwnTables* OfThisThread();

  Ref<ConfigLoaderBase> Find(const std::type_info& loader);  // none if the class isn't registered
  // Returns none and logs it if the bundle has no such text.
  Ref<TextAsset> Text(const std::string& bundle, const std::string& name) const;
  const RuleLists& Rules();

 private:
  const Source source_;
  std::optional<RuleLists> rules_;
  std::map<std::string, TableInfo> tables_;
  std::unordered_map<std::type_index, Ref<ConfigLoaderBase>> loaders_;
};
