/*
 * Brings the installation up to date at the start and then hands over to the game. Run awaits
 * Update and StartGame in turn; Update merges the packaged and saved configurations and, if
 * updates are on, asks the server for its own, for the list of realms and for patches. A step that
 * can't go on throws, and Run shows the reason in a box that quits the game. The server's versions
 * wait in remote_ and are saved only after the work they stand for is done, so an interrupted
 * update is repeated at the next start.
 */
#include "core/update/game_updater.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "core/assets/asset_load_manager.h"
#include "core/managers.h"
#include "core/update/http_request_manager.h"
#include "core/update/zip_manager.h"
#include "platform/assets/kinds.h"
#include "platform/assets/resources.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/host_bridge.h"
#include "platform/device/wall_clock.h"
#include "platform/engine/engine.h"

REGISTER(GameUpdater);

using Info = GameInfoManager;
using Failure = std::runtime_error;

UpdaterTexts ReadUpdaterTexts() {
  UpdaterTexts texts;
  Ref<TextAsset> asset = Resources::Load<TextAsset>("GameUpdaterConfig");
  // The map is assigned only after the whole text has been read, so a damaged asset can't leave
  // half of the texts. TextOf returns "" for a missing one.
  if (asset) Guarded([&] { texts = nlohmann::json::parse(asset->text).get<UpdaterTexts>(); });
  return texts;
}

std::string GameUpdater::TextOf(const std::string& number, const std::vector<Variant>& values) const {
  auto found = texts_.find(number);
  if (found == texts_.end()) return "";
  // A placeholder without a value becomes empty: with one value, {0} is filled and {1} vanishes.
  return FormatItems(found->second,
      [&](int index, std::string_view) { return size_t(index) < values.size() ? values[index].ToString() : ""; });
}
void GameUpdater::Show(const char* text) { updaterPanels->ShowMsgLabel(TextOf(text)); }

void GameUpdater::OnCreate() {
  texts_ = ReadUpdaterTexts();
  // Created before OnFirstFrame starts Run, which relies on them.
  for (const char* manager :
      {"GameEventManager", "PlatformManager", "HttpRequestManager", "ZipManager", "DownLoadManager"})
    CreateManager(manager);
}
void GameUpdater::OnFirstFrame() {
  HostBridge::Call("HideSplash");
  StartRoutine(Run());
}

Routine GameUpdater::Run() {
  std::string failure;
  try {
    co_await Update();
    co_await StartGame();
  } catch (const std::exception& error) {
    LogException(error.what());
    failure = error.what();
  }
  if (!failure.empty()) updaterPanels->ShowErrorBox(failure, {this, &GameUpdater::Quit});
}

// Takes its parameters by value, because references could dangle while the routine is suspended.
// Only a failed request throws; callers must judge for themselves whether the content is what they
// asked for.
Routine GameUpdater::Fetch(Ref<WebRequest> request, std::string failure) {
  co_await request;
  if (request->Failed()) throw Failure(failure + request->Error());
}

Routine GameUpdater::Update() {
  Show("10000");
  Ref<WebRequest> packaged = WebRequest::Get(Folders::PackagedAddress() + "clientConfig.json");
  co_await Fetch(packaged, "");
  packagedConfig_ = packaged->Text();
  // Has to come first, because the address of the server's copy and the path of the saved one are
  // looked up among these values.
  if (!Info::LoadClientConfigPackaged(packagedConfig_)) throw Failure("load app clientConfig.json failed");
  LogInfo("load app config: " + packagedConfig_);
  // Read before the saved copy is merged, which may replace it. RefreshServerList needs the
  // version of the packaged list.
  packagedListVersion_ = Info::GetAttibute("server_list_version");
  LoadSavedConfig();
  // Read after the saved copy, because DownLoadManager saves "0" there once the optional assets
  // are installed.
  AssetLoadManager::isSmallClient = Info::IsSmallClient();

  const bool asks = Info::GetAttibuteBool("use_update");
  LogInfo(Format("use update:{0}", {asks}));
  if (asks) co_await UpdateFromServer();
}

Routine GameUpdater::UpdateFromServer() {
  Show("10001");
  const std::string address = Info::GetAttibute("client_config_url");
  LogInfo("download remote clientConfig.json file:" + address);
  Ref<WebRequest> asked = WebRequest::Get(address);
  co_await Fetch(asked, "download remote clientConfig.json failed\nfile:" + address + "\nerror:");
  std::optional<ClientConfig> remote = Info::LoadClientConfigRemote(asked->Text());
  if (!remote) {  // a public network may send its own page instead; use the installed version if there is one
    const std::string failure = "load remote clientConfig.json failed file:" + address;
    // The folder for unpacked patches serves as the sign of an installed version. With it, the
    // game starts on the old state; without it, the start fails.
    if (!Files::FolderExists(Info::GetAttibute("patch_local"))) throw Failure(failure);
    co_return LogError(failure);
  }
  remote_ = *remote;

  if (IsTooOld()) {
    updaterPanels->ShowErrorBox(TextOf("10013"), {this, &GameUpdater::OpenStore});
    // Never returns, so no step of the update or the game runs behind the box. OpenStore ends the
    // program.
    for (;;) co_await NextFrame();
  }
  // Must come before the version comparisons below, because it may set the local versions back to
  // 0.
  ForgetOldContent(asked->Text());
  co_await RefreshServerList();
  LogInfo(Format("patch_version local:{0} remote:{1}", {Info::PatchVersion(), remote_.patch_version}));
  // With 5 installed and 7 on the server, patches are loaded, and LoadPatches saves 7 at its end.
  if (Info::PatchVersion() < remote_.patch_version) co_await LoadPatches();
}

void GameUpdater::LoadSavedConfig() {
  const std::string path = Info::GetAttibute("client_config_local");
  LogInfo("load local config: " + path);
  // Normal at the first start, when nothing has been saved yet. A file that exists but can't be
  // read stops the start, while one with damaged content is only logged and the packaged values
  // remain.
  if (path.empty() || !Files::Exists(path)) return;
  std::string saved;
  try {
    saved = Files::Read(path);
  } catch (const std::exception& error) {
    throw Failure("download local clientConfig.json failed\nfile:" + path + "\nerror:" + error.what());
  }
  if (Info::LoadClientConfigLocal(saved)) LogInfo("load local config success: " + path);
  else LogError("load local clientConfig.json failed file:" + path);
}

// Returns false if a version can't be read.
static bool IsHigher(const std::string& one, const std::string& other) {
  try {
    return IsHigherVersion(one, other);
  } catch (const std::exception& error) {
    LogError(error.what());
    return false;
  }
}
// If either version can't be read, the answer is false, and the player isn't sent to the store.
bool GameUpdater::IsTooOld() const { return IsHigher(remote_.min_app_version, version); }

// After an upgrade of the program, deletes everything that the older version has downloaded.
void GameUpdater::ForgetOldContent(const std::string& remoteConfig) {
  const std::string before = Info::AppVersion();
  if (!before.empty()) {
    // The same version, a lower one or an unreadable one leaves everything as it is, including the
    // saved app_version.
    if (!IsHigher(version, before)) return;
    const std::string& folder = Folders::Files();
    // Deletes the entries one by one and keeps the folder itself. The configuration in memory is
    // untouched and is saved again below.
    for (const std::string& name : Files::List(folder)) Files::DeleteTree(folder + "/" + name, folder);
    for (const char* fetched : {"pack_version", "patch_version", "server_list_version"})
      Info::SetAttibuteForSave(fetched, "0");  // the packaged copy may set a higher version
    // Puts the new package's values over those that the older version had saved.
    Info::LoadClientConfigPackaged(packagedConfig_);
    Info::LoadClientConfigRemote(remoteConfig);  // applied again, because the following downloads need its addresses
  }
  // Reached only when no version was recorded yet or after an upgrade.
  Info::SetAttibuteForSave("app_version", version);
  Info::SetAttibuteForSave("min_app_version", remote_.min_app_version);
  Info::SaveClientConfig();
}

static bool IsServerList(std::string_view text) {  // true if it has a realm that players can choose
  // Parses without exceptions: a login page in HTML gives a discarded value, which is no array. An
  // empty list, or one whose entries all lack "idx", is refused too.
  const auto list = nlohmann::json::parse(text, nullptr, false);
  return list.is_array() && std::ranges::any_of(list, [](auto& realm) { return realm.contains("idx"); });
}
static bool HasServerList() {  // false for a damaged list, because players couldn't choose a realm from it
  const std::string saved = Info::GetAttibute("server_list_local");
  return Files::Exists(saved) && IsServerList(Files::Read(saved));
}

// Downloads the list of realms if there is a newer one. If something else arrives, such as a network's login page, the
// old list stays and the next start tries again. Without any saved list, the packaged one is used.
Routine GameUpdater::RefreshServerList() {
  // The saved version must not stand for a list that is gone. With 8 saved, 5 packaged and 8 on
  // the server, falling back to 5 makes the comparison below fetch the list again.
  if (!HasServerList()) Info::SetAttibuteForSave("server_list_version", packagedListVersion_);
  LogInfo(Format("server_list version local:{0} remote:{1}", {Info::ServerListVersion(), remote_.server_list_version}));
  if (Info::ServerListVersion() >= remote_.server_list_version) co_return;
  Show("10002");
  const std::string address = Info::GetAttibute("server_list_url");
  LogInfo("download server_list " + address);
  Ref<WebRequest> list = WebRequest::Get(address);
  co_await Fetch(list, "download server_list failed\nfile:" + address + "\nerror:");
  if (!IsServerList(list->Text())) co_return LogError("what came is no server list: " + address);
  // The file comes before its version. If the game ends in between, the lower version stays saved
  // and the list is fetched once more.
  Files::Write(Info::GetAttibute("server_list_local"), list->Text());
  LogInfo("download server list success :" + address);
  Info::SetAttibuteForSave("server_list_version", std::to_string(remote_.server_list_version));
  Info::SaveClientConfig();
}

// Rounds to two decimals: 5000000 bytes are 4.768 MB, which becomes 477 hundredths and then 4.77.
static std::string Megabytes(int64_t bytes) { return NumberText(std::nearbyint(double(bytes) / 1048576 * 100) / 100); }

Routine GameUpdater::LoadPatches() {
  Show("10003");
  const std::string base = Info::GetAttibute("patch_url"), cache = Info::GetAttibute("patch_cache");
  const std::string address = base + "/Patches.xml?" + std::to_string(WallClock::LocalTicks());
  LogInfo("download patches.xml " + address);
  Ref<WebRequest> answer = WebRequest::Get(address);
  const std::string failure = "download patches.xml failed\nfile:" + address + "\nerror:";
  co_await Fetch(answer, failure);
  // An empty answer doesn't count as a failed request, so it is caught here before parsing.
  if (answer->Text().empty()) throw Failure(failure);

  const RequestInfo list = ParseRequestInfo(answer->Text());
  const int installed = Info::PackVersion();
  LogInfo(Format("packversion local:{0} remote:{1}", {installed, list.packversion}));
  std::vector<RequestFileInfo> needed;
  // If the installed pack is already as high as the list's, nothing is queued, and only the
  // versions at the end are saved.
  if (installed < list.packversion) needed = list.Needed(installed);
  HttpRequestManager::Clear();
  ZipManager::Clear();
  for (const RequestFileInfo& file : needed) {
    LogInfo(Format(
        installed == 0 ? "load pack EnqueueRequest {0} crc:{1} size:{2}" : "load pack EnqueueRequest {0} {1} {2}",
        {file.name, file.crc, file.size}));
    // Each archive goes into both queues, because downloading and unpacking are run by separate
    // managers.
    ZipManager::Enqueue(file);
    HttpRequestManager::EnqueueRequest(file, base, cache);
  }
  if (!needed.empty()) {
    // Made before it is listed, because at a first download there is no such folder yet.
    Files::MakeFolders(cache);
    // Deletes pieces for older versions; optional archives stay, so that their download can continue.
    for (const std::string& name : Files::List(cache))
      if (IsPatchName(name) && std::ranges::find(needed, name, &RequestFileInfo::name) == needed.end())
        Files::Delete(cache + "/" + name);
    // Measured before the question, so that the player sees how much an earlier, interrupted
    // download already brought.
    const int64_t loaded = HttpRequestManager::loadedSize(), total = HttpRequestManager::totalSize();
    LogInfo(Format("load pack EnqueueRequest beginsize:{0} totalsize:{1}", {loaded, total}));
    if (total > 0) {
      const std::string question = TextOf("10004", {Megabytes(loaded) + "M/" + Megabytes(total)});
      co_await Ask(question);
      co_await DownLoad();
    }
    co_await UnPack();
  }

  // Reached only after unpacking succeeded. An exception above leaves the old versions, and the
  // next start does the update again.
  Info::SetAttibuteForSave("patch_version", std::to_string(remote_.patch_version));
  // Also saves a lower version. So a patch that was withdrawn is installed again once it is fixed.
  Info::SetAttibuteForSave("pack_version", std::to_string(list.packversion));
  // Keeps the lower of both versions. With 9 here and 7 on the server, 7 is saved, so a later list
  // 8 will be fetched; a 5 left by a failed refresh stays 5.
  Info::SetAttibuteForSave(
      "server_list_version", std::to_string(std::min(Info::ServerListVersion(), remote_.server_list_version)));
  Info::SaveClientConfig();
  // Deleted last, so that the archives are still there if the game ends before the versions are
  // saved. An archive that can't be deleted doesn't undo the update.
  for (const RequestFileInfo& file : needed) Guarded([&] { Files::Delete(cache + "/" + file.name); });
}

// Waits until the player agrees. If the player refuses, the game ends.
Routine GameUpdater::Ask(std::string question) {
  // Reset before the box appears, or an earlier agreement would count for this question.
  agreed_ = false;
  updaterPanels->ShowMsgBox(question, {this, [this] { agreed_ = true; }}, {this, &GameUpdater::Quit});
  while (!agreed_) co_await NextFrame();
}

Routine GameUpdater::DownLoad() {
  for (HttpRequestManager::StartRequest(); !HttpRequestManager::isDone(); co_await NextFrame()) {
    // Looked at in every frame, because the error arises on a worker and must be thrown here to
    // reach Run.
    if (HttpRequestManager::isError()) throw Failure(HttpRequestManager::errorMessage());
    float progress = 0;
    const std::string text = HttpRequestManager::GetMessage(texts_, progress);
    updaterPanels->ShowProgress(progress, text);
  }
  // The loop ends without drawing the last state, so the bar is filled here.
  updaterPanels->ShowProgress(1, "");
}

Routine GameUpdater::UnPack() {
  // With true, patches may replace files that are already installed, unlike the optional archive
  // of DownLoadManager.
  ZipManager::StartUnZips(Info::GetAttibute("patch_cache"), Info::GetAttibute("patch_local"), true);
  for (; !ZipManager::isDone(); co_await NextFrame()) {
    // After an error, message() holds the reason; otherwise it fills the progress text below.
    if (ZipManager::isError()) throw Failure(ZipManager::message());
    const int64_t total = ZipManager::totalSize();
    updaterPanels->ShowProgress(
        total > 0 ? float(ZipManager::loadedSize()) / float(total) : 0, TextOf("10006", {ZipManager::message()}));
  }
  Show("10007");
}

Routine GameUpdater::StartGame() {
  // The version at the end gives each new bulletin an address of its own, so a cached older one
  // isn't shown.
  bulletinUrl = Format("{0}/GameConfig/Quorival_cn_cn/bulletin/{1}.xml?v={2}",
      {Info::GetAttibute("domain_dyn_conf"), Info::GetAttibute("pf_code"), Info::GetAttibute("version_bulletin")});
  LogInfo("bulletinUrl:" + bulletinUrl);
  // Also covers a start without updates or with a refused list. The packaged list is written to
  // the same path, where HasServerList finds it next time.
  if (!HasServerList()) {
    Ref<WebRequest> packaged = WebRequest::Get(Folders::PackagedAddress() + "server_list.json");
    co_await Fetch(packaged, "");
    if (packaged->Text().empty()) throw Failure("the packaged server_list.json is empty");
    Files::Write(Info::GetAttibute("server_list_local"), packaged->Text());
  }
  // DownLoadManager uses the same two queues during the game and doesn't empty them before its
  // first archive.
  HttpRequestManager::Clear();
  ZipManager::Clear();
  updaterPanels->node->SetActive(false);
  // Comes last, when the configuration, the patches and a list of realms are in place.
  gameLauncher->SetActive(true);
}

void GameUpdater::Quit() { Engine::Quit(); }
void GameUpdater::OpenStore() {
  HostBridge::OpenAddress(Info::GetAttibute("app_url"));
  Quit();
}
