#pragma once
#include "core/update/patch_list.h"
#include "platform/device/http_client.h"
#include "platform/scene/manager.h"

ENUM(UpdaterState, None = 0, LocalChecking, RemoteChecking, LoadServerList, LoadPatches, ResReady, DownLoading,
    DownLoadPause, DownEnded, UnPacking, UnPackEnded, Complete, Error);

// Downloads the missing assets of a small installation while the player plays. They come as one archive, which never
// replaces files of patches. On a local network it starts on its own, otherwise when the player starts it. After a
// failed download, the player can continue it. Other errors end in None, until the next start of the game.
class DownLoadManager : public ManagerTemplate<DownLoadManager> {
 public:
  static void DownLoadSubAssets();  // asks the server which archive there is
  static void StartDownLoad();
  static void PauseDownLoad();
  static void ContinueDownLoad();  // keeps what was already downloaded

  static UpdaterState State() { return Instance()->state_; }
  static float Progress() { return Instance()->progress_; }  // of the download, or of the file that is being unpacked
  static int64_t totalSize() { return Instance()->file_.size / 1024; }  // in KB
  static std::string errorLog() { return Instance()->log_; }

 private:
  void OnUpdate() override;
  Routine LoadsubAssetsJson();
  void SetState(UpdaterState state, std::string text = "");
  void Finish();
  bool StartsByItself() const;

  UpdaterState state_ = UpdaterState::None;
  std::string log_, remotePath_, localPath_;
  RequestFileInfo file_;
  float progress_ = 0;
};
