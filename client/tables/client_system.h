#pragma once
#include <optional>

#include "core/config/system_cfg.h"

// Settings of the client alone, such as the limits of each graphics quality.
class ClientSystemCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SystemCfg>("client_system_cfg", {this, &ClientSystemCfgLoader::ReadRow}); }
  std::optional<std::string> GetSystemConfig(std::string_view domain, std::string_view key) const;

 private:
  void ReadRow(SystemCfg& row) { configs_[row.Domain].Add(row.Key, row.Value); }  // a repeated key ends the table
  TableOf<std::string, TableOf<std::string, std::string>> configs_;
};
