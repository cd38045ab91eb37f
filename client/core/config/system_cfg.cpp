/*
 * Looks up settings in two steps: the domain's table, then the key within it. A missing domain or
 * key gives the same empty string as an empty value, so callers can't tell them apart.
 */
#include "core/config/system_cfg.h"

#include "base/text.h"

REGISTER(SystemCfgLoader);
REGISTER(GlobalCfgLoader);

static std::string ValueIn(Row<TableOf<std::string, std::string>> domain, std::string_view key) {
  Row<std::string> value = domain ? domain->Find(key) : nullptr;
  return value ? *value : "";
}

std::string SystemCfgLoader::GetSystemConfig(std::string_view domain, std::string_view key) const {
  return ValueIn(configs_.Find(domain), key);
}

std::string SystemValue(std::string_view domain, std::string_view key) {
  Ref<SystemCfgLoader> values = ConfigManager::Get<SystemCfgLoader>();
  return values ? values->GetSystemConfig(domain, key) : "";
}

int SystemValueFor(int whom, std::string_view domain, std::string_view key) {
  // Kept in a variable, because the entries below are views into it.
  const std::string values = SystemValue(domain, key);
  // The first match counts, and entries without a comma are skipped: "1001;1001,20" gives 20 for
  // 1001.
  for (std::string_view entry : Split(values, ';'))
    if (const auto parts = Split(entry, ','); parts.size() > 1 && ParseInt(parts[0]) == whom) return ParseInt(parts[1]);
  return 0;
}

std::string GlobalCfgLoader::GetValue(std::string_view domain, std::string_view key) const {
  auto found = values_.Find(domain);
  // Only a missing domain is logged, not a missing key.
  if (!found) LogError(Format("Failed to get global config value {0}:{1}", {domain, key}));
  return ValueIn(found, key);
}
