#pragma once
#include "core/update/client_config.h"
#include "core/update/download.h"
#include "core/update/updater_panels.h"
#include "platform/device/http_client.h"

// Brings the installed content up to date before anything else loads, then switches the launcher on.
//
// It reads the configuration, asks the update server whether this program is still accepted, fetches
// the server list and the patches that are missing, and unpacks them. Versions are noted only after
// the work they stand for, so whatever interrupts it, the next start goes on from there. Every failure
// ends in an error box whose OK quits the game.
class GameUpdater : public Component {
 public:
  FIELD(Ref<Node>, gameLauncher);
  FIELD(Ref<UpdaterPanels>, updaterPanels);
  FIELD(std::string, version, "1.0");  // of this program

  static inline std::string bulletinUrl;  // of the announcements, once the updater is through

 private:
  void OnCreate() override;
  void OnFirstFrame() override;

  Routine Run();
  Routine Update();
  Routine UpdateFromServer();
  Routine Ask(std::string question);
  Routine Fetch(Ref<WebRequest> request, std::string failure);  // throws when it fails
  Routine RefreshServerList();
  Routine LoadPatches();
  Routine DownLoad();
  Routine UnPack();
  Routine StartGame();

  void LoadSavedConfig();
  bool IsTooOld() const;
  void ForgetOldContent(const std::string& remoteConfig);
  void Show(const char* text);  // by number
  std::string TextOf(const std::string& number, const std::vector<Variant>& values = {}) const;
  void Quit();
  void OpenStore();

  UpdaterTexts texts_;
  std::string packagedConfig_, packagedListVersion_;
  ClientConfig remote_;
  bool agreed_ = false;
};

UpdaterTexts ReadUpdaterTexts();  // "GameUpdaterConfig" among the resources
