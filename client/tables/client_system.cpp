/*
 * Looks up a setting by domain, then by key; a missing one gives nullopt, while a stored empty
 * text counts as found.
 */
#include "tables/client_system.h"

REGISTER(ClientSystemCfgLoader);

std::optional<std::string> ClientSystemCfgLoader::GetSystemConfig(std::string_view domain, std::string_view key) const {
  auto keys = configs_.Find(domain);
  Row<std::string> value = keys ? keys->Find(key) : nullptr;
  return value ? std::optional(*value) : std::nullopt;
}
