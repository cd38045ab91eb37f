#pragma once
#include <map>
#include <optional>
#include <set>

#include "base/members.h"
#include "platform/scene/manager.h"

// What the update server alone decides. The updater takes these over once the matching work is done.
struct ClientConfig {
  FIELD(int, small_client);
  FIELD(int64_t, server_list_version);
  FIELD(int64_t, patch_version);
  FIELD(int, pack_version);
  FIELD(std::string, app_version);
  FIELD(std::string, min_app_version);
};

// The client's configuration: texts by name, such as the address of the update server. Three copies
// are laid over one another at the start: the packaged one, the one saved by earlier runs, and the
// update server's. Values may name others: "{0:persistent_path}/patches"; {0:ticks} is the time.
//
// What is saved keeps such items as they are written. Only the packaged copy may set a path outside the game's own
// folder, and others may repeat that one. Any other such path is refused, and the old one stays.
class GameInfoManager : public ManagerTemplate<GameInfoManager> {
 public:
  static std::string GetAttibute(std::string_view key);  // "" when there is none
  static bool GetAttibuteBool(std::string_view key, bool fallback = false);
  static int GetAttibuteInt(std::string_view key);
  static int64_t GetAttibuteLong(std::string_view key);
  static void SetAttibute(const std::string& key, const std::string& value);         // for this run
  static void SetAttibuteForSave(const std::string& key, const std::string& value);  // for later ones too
  static void Override(const std::string& key, const std::string& value);  // for this run, whatever the copies say

  // A copy as JSON, one object with a member for each value. What cannot be read is logged.
  static bool LoadClientConfigPackaged(std::string_view json);
  static bool LoadClientConfigLocal(std::string_view json);
  static std::optional<ClientConfig> LoadClientConfigRemote(std::string_view json);  // saved at once
  static void SaveClientConfig();  // whole or not at all; a failure is logged

  static bool IsSmallClient() { return GetAttibuteBool("small_client"); }  // the package lacks the optional assets
  static bool IsVerifyClient() { return GetAttibuteBool("verify_client"); }
  static int64_t ServerListVersion() { return GetAttibuteLong("server_list_version"); }
  static int64_t PatchVersion() { return GetAttibuteLong("patch_version"); }
  static int PackVersion() { return GetAttibuteInt("pack_version"); }
  static std::string AppVersion() { return GetAttibute("app_version"); }

  // Widgets that "function_icon_name" hides, as "LoginPanel/Btns/Shop"; known once the server's copy is.
  static bool IsDeal();
  static bool IsFunctionOpenCfg(std::string_view buttonName);
  static void PanelChildFalse(std::string_view panelName, Ref<Node> root);

 private:
  void InitManager() override;
  bool Merge(std::string_view json, ClientConfig* remote, bool isPackaged = false);
  std::string Resolve(std::string_view value) const;
  std::string Get(std::string_view key) const;

  void Keep(const std::string& key, const std::string& value);

  std::map<std::string, std::string, std::less<>> live_;     // resolved
  std::vector<std::pair<std::string, std::string>> saved_;  // as written, in the order in which they came
  std::set<std::string, std::less<>> fixed_;  // no copy changes these
  std::set<std::string, std::less<>> packagedPaths_;
  std::vector<std::string> hidden_;
  bool hides_ = false;
};
