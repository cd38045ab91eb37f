#pragma once
#include "core/update/client_config.h"
#include "core/update/download.h"
#include "core/update/updater_panels.h"
#include "platform/device/http_client.h"

// The first step of the game: updates the installed files, then activates the launcher.
//
// It reads the configuration and checks with the update server whether this version may still play. Then it downloads
// the list of realms and missing patches, and unpacks the patches. It saves each version number only after that part is
// complete. So after an interruption, the next start continues where it stopped. If an error occurs, the player sees it
// in a box and can only quit.
class GameUpdater : public Component {
 public:
  FIELD(Ref<Node>, gameLauncher);
  FIELD(Ref<UpdaterPanels>, updaterPanels);
  FIELD(std::string, version, "1.0");  // version of this program

  static inline std::string bulletinUrl;  // address of the announcements; set when the updater has finished

 private:
  void OnCreate() override;
  void OnFirstFrame() override;

  Routine Run();
  Routine Update();
  Routine UpdateFromServer();
  Routine Ask(std::string question);
  Routine Fetch(Ref<WebRequest> request, std::string failure);  // throws `failure` if the request fails
  Routine RefreshServerList();
  Routine LoadPatches();
  Routine DownLoad();
  Routine UnPack();
  Routine StartGame();

  void LoadSavedConfig();
  bool IsTooOld() const;
  void ForgetOldContent(const std::string& remoteConfig);
  void Show(const char* text);  // `text` is the number of a text
  std::string TextOf(const std::string& number, const std::vector<Variant>& values = {}) const;
  void Quit();
  void OpenStore();

  UpdaterTexts texts_;
  std::string packagedConfig_, packagedListVersion_;
  ClientConfig remote_;
  bool agreed_ = false;
};

UpdaterTexts ReadUpdaterTexts();  // reads them from the resource "GameUpdaterConfig"
