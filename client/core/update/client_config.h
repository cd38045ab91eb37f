#pragma once
#include <map>
#include <optional>
#include <set>

#include "base/members.h"
#include "platform/scene/manager.h"

// Values that only the update server sets. The updater applies each one after finishing the work that belongs to it.
struct ClientConfig {
  FIELD(int, small_client);
  FIELD(int64_t, server_list_version);
  FIELD(int64_t, patch_version);
  FIELD(int, pack_version);
  FIELD(std::string, app_version);
  FIELD(std::string, min_app_version);
};

// The client's configuration: named texts, such as the address of the update server. At the start, three copies are
// merged: the packaged one, the one saved by earlier runs, and the one from the update server. Values may contain
// others: "{0:persistent_path}/patches". {0:ticks} is the time.
//
// Saved values keep these placeholders. Only the packaged copy may set a path outside the game's own folder. Other
// copies may repeat that path, but any other outside path is refused, and the old value stays.
class GameInfoManager : public ManagerTemplate<GameInfoManager> {
 public:
  static std::string GetAttibute(std::string_view key);  // "" if there is no such value
  static bool GetAttibuteBool(std::string_view key, bool fallback = false);
  static int GetAttibuteInt(std::string_view key);
  static int64_t GetAttibuteLong(std::string_view key);
  static void SetAttibute(const std::string& key, const std::string& value);         // only for this run
  static void SetAttibuteForSave(const std::string& key, const std::string& value);  // also for later runs
  static void Override(const std::string& key, const std::string& value);  // for this run; copies can't change it

  // These functions merge a copy in JSON: one object with a member for each value. Errors are logged.
  static bool LoadClientConfigPackaged(std::string_view json);
  static bool LoadClientConfigLocal(std::string_view json);
  static std::optional<ClientConfig> LoadClientConfigRemote(std::string_view json);  // also saves it at once
  static void SaveClientConfig();  // saves everything or nothing; a failure is logged

  // The package was shipped without the optional assets.
  static bool IsSmallClient() { return GetAttibuteBool("small_client"); }
  static bool IsVerifyClient() { return GetAttibuteBool("verify_client"); }
  static int64_t ServerListVersion() { return GetAttibuteLong("server_list_version"); }
  static int64_t PatchVersion() { return GetAttibuteLong("patch_version"); }
  static int PackVersion() { return GetAttibuteInt("pack_version"); }
  static std::string AppVersion() { return GetAttibute("app_version"); }

  // Check for widgets that "function_icon_name" hides, such as "LoginPanel/Btns/Shop". The list comes from the
  // update server.
  static bool IsDeal();
  static bool IsFunctionOpenCfg(std::string_view buttonName);
  static void PanelChildFalse(std::string_view panelName, Ref<Node> root);

 private:
  void InitManager() override;
  bool Merge(std::string_view json, ClientConfig* remote, bool isPackaged = false);
  std::string Resolve(std::string_view value) const;
  std::string Get(std::string_view key) const;

  void Keep(const std::string& key, const std::string& value);

  std::map<std::string, std::string, std::less<>> live_;  // with placeholders filled in
  std::vector<std::pair<std::string, std::string>> saved_;  // with placeholders, in the order in which they were set
  std::set<std::string, std::less<>> fixed_;  // values that no copy may change
  std::set<std::string, std::less<>> packagedPaths_;
  std::vector<std::string> hidden_;
  bool hides_ = false;
};
