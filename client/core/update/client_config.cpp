/*
 * Holds the configuration as pairs of key and text, kept twice: live_ has the values in use with
 * their placeholders filled in, saved_ the raw ones in order of first appearance, for writing.
 * Merge reads a JSON text into both, and a later load replaces earlier values of the same key. The
 * remote load also fills a ClientConfig, notes which buttons to hide and saves the result. Keys
 * set by Override keep their values through every load.
 */
#include "core/update/client_config.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/wall_clock.h"

REGISTER(GameInfoManager);

static constexpr std::string_view paths[] = {
    "client_config_local", "server_list_local", "patch_cache", "patch_local", "voice_sample"};

static bool Among(const auto& names, std::string_view name) {
  return std::ranges::find(names, name) != std::end(names);
}

static std::string WithoutEnd(std::string path) {
  while (path.ends_with('/') || path.ends_with('\\')) path.pop_back();
  return path;
}

// These keys can serve as placeholders from the first load on.
void GameInfoManager::InitManager() {
  Override("app_asset_path", WithoutEnd(Folders::PackagedAddress()));
  Override("persistent_path", WithoutEnd(Folders::Files()));
  Override("os", std::string(Folders::Platform()));
}

// An unknown key gives an empty text, so an unknown placeholder vanishes from the value.
std::string GameInfoManager::Get(std::string_view key) const {
  auto found = live_.find(key);
  return found == live_.end() ? "" : found->second;
}
std::string GameInfoManager::GetAttibute(std::string_view key) {
  Ref<GameInfoManager> info = Instance();
  return info ? info->Get(key) : "";
}
bool GameInfoManager::GetAttibuteBool(std::string_view key, bool fallback) {
  return ParseBool(GetAttibute(key), fallback);
}
int GameInfoManager::GetAttibuteInt(std::string_view key) { return ParseInt(GetAttibute(key)); }
int64_t GameInfoManager::GetAttibuteLong(std::string_view key) { return ParseLong(GetAttibute(key)); }

void GameInfoManager::SetAttibute(const std::string& key, const std::string& value) { Instance()->live_[key] = value; }
void GameInfoManager::SetAttibuteForSave(const std::string& key, const std::string& value) {
  // Changes the live value as it stands. The saved copy is raw too, so single braces in it count
  // as placeholders when it is loaded again.
  SetAttibute(key, value);
  Instance()->Keep(key, value);
}
void GameInfoManager::Keep(const std::string& key, const std::string& value) {
  // A known key keeps its place, so values that refer to it still come after it when the file is
  // read again.
  auto known = std::ranges::find(saved_, key, &std::pair<std::string, std::string>::first);
  if (known == saved_.end()) saved_.emplace_back(key, value);
  else known->second = value;
}
void GameInfoManager::Override(const std::string& key, const std::string& value) {
  Instance()->live_[key] = value;
  Instance()->fixed_.insert(key);
}

// Checks a value. Placeholders have single braces. Doubled braces are normal text.
static void CheckBraces(std::string_view value) {
  bool isOpen = false;
  for (size_t at = 0; (at = value.find_first_of("{}", at)) != value.npos; ++at) {
    // Outside a placeholder, a doubled brace is skipped as a pair. "{os}" passes, while "{a{b}"
    // throws at the second opening brace.
    if (!isOpen && value.substr(at + 1, 1) == value.substr(at, 1)) {
      ++at;
      continue;
    }
    if (isOpen == (value[at] == '{')) throw std::runtime_error("a brace belongs to nothing in " + std::string(value));
    isOpen = !isOpen;
  }
  if (isOpen) throw std::runtime_error("a brace is not closed in " + std::string(value));
}
std::string GameInfoManager::Resolve(std::string_view value) const {
  CheckBraces(value);
  return FormatItems(value, [this](int, std::string_view name) {
    // Filled in at load time: live_ keeps the resulting number and saved_ the placeholder, so the
    // next load gets a new one.
    return name == "ticks" ? std::to_string(WallClock::LocalTicks()) : Get(name);
  });
}

// Reads the members in the order of the text, because later ones may refer to earlier ones.
bool GameInfoManager::Merge(std::string_view text, ClientConfig* remote, bool isPackaged) {
  try {
    const auto json = nlohmann::ordered_json::parse(text);
    if (!json.is_object()) throw std::runtime_error("the configuration is no JSON object");
    for (auto& [key, member] : json.items()) {
      const std::string value = member.is_string() ? member.get<std::string>() : member.dump();
      // Members that SetField accepts go into the remote configuration only and are neither live
      // nor saved.
      if (fixed_.contains(key) || (remote && SetField(*remote, key, value))) continue;
      std::string resolved = Resolve(value);
      if (isPackaged && Among(paths, key)) packagedPaths_.insert(resolved);
      // Such a path must lie in the game's folder unless the packaged configuration resolved to
      // the same one. A path that leads out is skipped, and the key keeps its earlier value.
      if (Among(paths, key) && !packagedPaths_.contains(resolved)) {
        std::string path = Files::Inside(Folders::Files(), resolved);
        if (path.empty()) {
          LogError("the configuration's " + key + " leads out of the game's folder: " + resolved);
          continue;
        }
        resolved = std::move(path);
      }
      live_[key] = std::move(resolved);
      Keep(key, value);
    }
    return true;
  } catch (const std::exception& error) {
    // Members read before the error stay in force.
    LogException(error.what());
    return false;
  }
}

bool GameInfoManager::LoadClientConfigPackaged(std::string_view json) {
  return !json.empty() && Instance()->Merge(json, nullptr, true);
}

bool GameInfoManager::LoadClientConfigLocal(std::string_view json) {
  return !json.empty() && Instance()->Merge(json, nullptr);
}

std::optional<ClientConfig> GameInfoManager::LoadClientConfigRemote(std::string_view json) {
  ClientConfig config;
  if (json.empty() || !Instance()->Merge(json, &config)) return std::nullopt;
  const std::string names = GetAttibute("function_icon_name");
  if (!names.empty()) {
    Instance()->hides_ = true;
    // Stored as strings of their own, because `names` ends with this function.
    for (std::string_view name : Split(names, ',')) Instance()->hidden_.emplace_back(name);
  }
  SaveClientConfig();
  return config;
}

void GameInfoManager::SaveClientConfig() {
  const std::string path = GetAttibute("client_config_local");
  if (path.empty()) return LogError("the configuration does not say where to save it");
  nlohmann::ordered_json json;  // ordered, because later values may refer to earlier ones
  for (auto& [key, value] : Instance()->saved_) json[key] = value;
  Guarded([&] {
    // Invalid UTF-8 is replaced, since the default handler would throw and nothing would be saved.
    Files::Write(path, json.dump(2, ' ', false, nlohmann::json::error_handler_t::replace));
    LogInfo("save client config:" + path);
  });
}

bool GameInfoManager::IsDeal() { return Instance() && Instance()->hides_; }
// True for a listed button, which is one to hide.
bool GameInfoManager::IsFunctionOpenCfg(std::string_view buttonName) {
  return IsDeal() && Among(Instance()->hidden_, buttonName);
}

void GameInfoManager::PanelChildFalse(std::string_view panelName, Ref<Node> root) {
  if (!IsDeal()) return;
  // An entry counts if it contains the panel's name anywhere. The child's path follows the first
  // slash: "BagPanel/Top/Sell" hides "Top/Sell". Without a slash, find gives npos, and adding 1
  // wraps to 0, so the whole entry is the path.
  for (const std::string& entry : Instance()->hidden_)
    if (entry.find(panelName) != entry.npos)
      if (Ref<Node> child = root->Find(entry.substr(entry.find('/') + 1))) child->SetActive(false);
}
