#pragma once  // To read a number of the game that has no table of its own, such as a limit or a price: SystemValue
#include "core/config/config_manager.h"

struct SystemCfg {
  FIELD(int, ID);
  FIELD(std::string, Domain);
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
  FIELD(std::string, EditorComment);
};

// Values of the game that have no table of their own: waiting times, counts, costs. They are texts; callers convert
// them with their own default: ParseInt(SystemValue("mail", "max"), 50).
class SystemCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SystemCfg>("system_cfg", {this, &SystemCfgLoader::ReadRow}); }
  std::string GetSystemConfig(std::string_view domain, std::string_view key) const;  // "" when there is none

 private:
  void ReadRow(SystemCfg& row) { configs_[row.Domain].Add(row.Key, row.Value); }  // a repeated key ends the table
  TableOf<std::string, TableOf<std::string, std::string>> configs_;
};

std::string SystemValue(std::string_view domain, std::string_view key);  // "" when there is none
int SystemValueFor(int whom, std::string_view domain, std::string_view key);  // "1001,20;1002,30": 20 for 1001; else 0

// The same, as the oldest parts of the game have it: new values go into "system_cfg".
struct GlobalCfg {
  FIELD(std::string, ID);
  FIELD(std::string, Domain);
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};

class GlobalCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<GlobalCfg>("GlobalCfg", {this, &GlobalCfgLoader::OnReadRow}); }
  std::string GetValue(std::string_view domain, std::string_view key) const;  // "" when there is none

 private:
  void OnReadRow(GlobalCfg& row) { values_[row.Domain].Set(row.Key, row.Value); }
  TableOf<std::string, TableOf<std::string, std::string>> values_;
};
