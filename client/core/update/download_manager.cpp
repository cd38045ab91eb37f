/*
 * Runs the background download of the optional archive as a state machine. DownLoadSubAssets asks
 * the server for the archive's name, checksum and size, queues it for both download and unpacking,
 * and stops at ResReady. From there StartDownLoad sets DownLoading, and OnUpdate polls the two
 * managers and moves one state at a time through unpacking to Complete. The managers' queues are
 * shared with GameUpdater, which clears them before it starts the game.
 */
#include "core/update/download_manager.h"

#include <nlohmann/json.hpp>

#include "core/assets/asset_load_manager.h"
#include "core/update/client_config.h"
#include "core/update/http_request_manager.h"
#include "core/update/zip_manager.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/wall_clock.h"

REGISTER(DownLoadManager);

using enum UpdaterState;

// Replaces the log text too, so a change without a text erases the previous error.
void DownLoadManager::SetState(UpdaterState state, std::string text) {
  LogInfo("DownLoad SetState:" + std::string(NameOf(state)) + " msg:" + text);
  state_ = state;
  log_ = std::move(text);
}

bool DownLoadManager::StartsByItself() const {
  return Device::NetworkReachability() == Reachability::ReachableViaLocalAreaNetwork;
}

void DownLoadManager::DownLoadSubAssets() { Instance()->StartRoutine(Instance()->LoadsubAssetsJson()); }

Routine DownLoadManager::LoadsubAssetsJson() {
  remotePath_ = GameInfoManager::GetAttibute("patch_url");
  localPath_ = GameInfoManager::GetAttibute("patch_cache");
  const std::string address = remotePath_ + "/SubAssets.json?" + std::to_string(WallClock::LocalTicks());
  LogInfo("DownLoad SubAssets:" + address);
  Ref<WebRequest> answer = WebRequest::Get(address);
  co_await answer;
  if (answer->Failed() || answer->Text().empty()) co_return SetState(Error, answer->Error());
  try {
    const auto json = nlohmann::json::parse(answer->Text());
    // A missing member or a wrong type throws, which ends in Error just like text that is no JSON.
    file_ = {.name = json.at("name"), .crc = json.at("crc"), .size = json.at("size")};
  } catch (const std::exception& error) { co_return SetState(Error, error.what()); }
  HttpRequestManager::Instance()->rules.gentle = true;  // because the game runs at the same time
  ZipManager::Enqueue(file_);
  HttpRequestManager::EnqueueRequest(file_, remotePath_, localPath_);
  SetState(ResReady);
  if (StartsByItself()) StartDownLoad();
}

void DownLoadManager::StartDownLoad() {
  // Makes repeated calls harmless and keeps a start from coming before the archive is known.
  if (State() != ResReady) return;
  Instance()->SetState(DownLoading);
  HttpRequestManager::StartRequest();
}
void DownLoadManager::PauseDownLoad() {
  if (State() == DownLoadPause) return;
  // A failed download also ends in DownLoadPause, but with its error as the text.
  Instance()->SetState(DownLoadPause, "主动暂停");
  HttpRequestManager::Clear();
}
void DownLoadManager::ContinueDownLoad() {
  Ref<DownLoadManager> self = Instance();
  if (State() == DownLoading) return;
  LogInfo("continueDownload ====");
  HttpRequestManager::Clear();
  // ZipManager isn't cleared here, so the archive is not queued there a second time.
  HttpRequestManager::EnqueueRequest(self->file_, self->remotePath_, self->localPath_);
  self->SetState(ResReady);
  // On other connections the state stays ResReady, and StartDownLoad has to follow.
  if (self->StartsByItself()) StartDownLoad();
}

static float Share(int64_t part, int64_t whole) { return whole > 0 ? float(double(part) / double(whole)) : 0; }

void DownLoadManager::OnUpdate() {
  switch (state_) {
    case DownLoading:
      if (HttpRequestManager::isError()) {
        LogError("httpRequestManager is error : " + HttpRequestManager::errorMessage());
        SetState(DownLoadPause, HttpRequestManager::errorMessage());
      } else if (HttpRequestManager::isDone()) SetState(DownEnded);
      else progress_ = Share(HttpRequestManager::loadedSize(), HttpRequestManager::totalSize());
      break;
    case DownEnded:
      SetState(UnPacking);
      // The last argument is false here but true in GameUpdater::UnPack, because files that
      // patches installed must stay.
      ZipManager::StartUnZips(localPath_, GameInfoManager::GetAttibute("patch_local"), false);
      break;
    case UnPacking:
      if (ZipManager::isError()) SetState(Error, ZipManager::message());
      else if (ZipManager::isDone()) SetState(UnPackEnded);
      else progress_ = Share(ZipManager::loadedSize(), ZipManager::totalSize());
      break;
    case UnPackEnded: Finish(); break;
    case Error:
      // Comes first, because SetState(None) clears log_.
      LogError(log_);
      SetState(None);
      break;
    default: break;
  }
}

void DownLoadManager::Finish() {
  // Saved before the archive is deleted. If the game ends in between, the assets are in place and
  // only the archive is left behind.
  GameInfoManager::SetAttibuteForSave("small_client", "0");
  GameInfoManager::SaveClientConfig();
  AssetLoadManager::TryAgain();
  // The job gets copies of the paths, so it doesn't depend on this object while it runs on a
  // worker.
  WorkerPool::Shared().Run([folder = localPath_, name = file_.name] {
    // A folder elsewhere may hold files of others.
    if (Files::Inside(Folders::Files(), folder).empty()) Files::Delete(folder + "/" + name);
    else Files::DeleteTree(folder, Folders::Files());
  });
  SetState(Complete);
}
