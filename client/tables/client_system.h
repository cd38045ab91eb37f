#pragma once
#include <optional>

#include "core/config/system_cfg.h"

// Settings that only the client uses, such as the limits of each graphics quality.
class ClientSystemCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SystemCfg>("client_system_cfg", {this, &ClientSystemCfgLoader::ReadRow}); }
  std::optional<std::string> GetSystemConfig(std::string_view domain, std::string_view key) const;

 private:
  // A repeated key ends the reading of the table.
  void ReadRow(SystemCfg& row) { configs_[row.Domain].Add(row.Key, row.Value); }
  TableOf<std::string, TableOf<std::string, std::string>> configs_;
};
