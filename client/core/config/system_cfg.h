#pragma once  // To read a game setting without its own table, such as a limit or a price: SystemValue
#include "core/config/config_manager.h"

struct SystemCfg {
  FIELD(int, ID);
  FIELD(std::string, Domain);
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
  FIELD(std::string, EditorComment);
};

// Settings of the game, such as waiting times, limits and prices. They are texts, so callers convert them and choose
// the default: ParseInt(SystemValue("mail", "max"), 50).
class SystemCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SystemCfg>("system_cfg", {this, &SystemCfgLoader::ReadRow}); }
  std::string GetSystemConfig(std::string_view domain, std::string_view key) const;  // "" if there is no such value

 private:
  void ReadRow(SystemCfg& row) { configs_[row.Domain].Add(row.Key, row.Value); }  // a repeated key ends the table
  TableOf<std::string, TableOf<std::string, std::string>> configs_;
};

std::string SystemValue(std::string_view domain, std::string_view key);  // "" if there is no such value
// Reads lists by ID: from "1001,20;1002,30" it returns 20 if `whom` is 1001; 0 if missing.
int SystemValueFor(int whom, std::string_view domain, std::string_view key);

// An older table of the same kind. Put new values into "system_cfg".
struct GlobalCfg {
  FIELD(std::string, ID);
  FIELD(std::string, Domain);
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};

class GlobalCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<GlobalCfg>("GlobalCfg", {this, &GlobalCfgLoader::OnReadRow}); }
  std::string GetValue(std::string_view domain, std::string_view key) const;  // "" if there is no such value

 private:
  void OnReadRow(GlobalCfg& row) { values_[row.Domain].Set(row.Key, row.Value); }
  TableOf<std::string, TableOf<std::string, std::string>> values_;
};
