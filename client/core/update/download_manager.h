#pragma once
#include "core/update/patch_list.h"
#include "platform/device/http_client.h"
#include "platform/scene/manager.h"

ENUM(UpdaterState, None = 0, LocalChecking, RemoteChecking, LoadServerList, LoadPatches, ResReady, DownLoading,
    DownLoadPause, DownEnded, UnPacking, UnPackEnded, Complete, Error);

// Fetches, while the player plays, what a small installation lacks: one archive, unpacked beside the
// patches without replacing them. On a local network it begins by itself, else when the player wants it.
// A download that fails waits until he goes on with it; any other failure ends in None, until the next start.
class DownLoadManager : public ManagerTemplate<DownLoadManager> {
 public:
  static void DownLoadSubAssets();  // asks the server what there is
  static void StartDownLoad();
  static void PauseDownLoad();
  static void ContinueDownLoad();  // from the bytes that are on the disk

  static UpdaterState State() { return Instance()->state_; }
  static float Progress() { return Instance()->progress_; }  // of the download, or of the file being unpacked
  static int64_t totalSize() { return Instance()->file_.size / 1024; }  // KB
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
