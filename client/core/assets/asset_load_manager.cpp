/*
 * Opens bundles together with their dependencies, at once or over several frames, and closes them
 * by counting uses. A bundle waits in tasks_ until Arrive moves it to open_ or records it in
 * errors_. OnUpdate drives the asynchronous path: it starts tasks, collects finished ones, then
 * updates the operations that wait for them. Open does the same work within one call and takes
 * over a pending task. A use of a bundle is also a use of its dependencies, so opening and
 * releasing must walk them alike.
 */
#include "core/assets/asset_load_manager.h"

#include "base/variant.h"
#include "platform/assets/linked_bundle.h"
#include "platform/assets/resources.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/frame_time.h"

REGISTER(AssetLoadManager);

static const std::string platform(Folders::Platform());

// Returns "" for names that lead out of the folder, because some names come from the server.
static std::string DiskPath(const std::string& bundle) {
  if (bundle.starts_with('/') || bundle.find("..") != bundle.npos || bundle.find_first_of("\\:") != bundle.npos)
    return "";
  return Format("{0}/{1}/{2}", {Folders::Files(), platform, bundle});
}

void AssetLoadManager::InitManager() {
  if (isSmallClient)
    if (Ref<TextAsset> shipped = Resources::Load<TextAsset>("recordAsset"))
      for (std::string_view bundle : Split(shipped->text, '\n')) present_.insert(std::string(Trim(bundle)));
  // manifest_ is still none here, so this bundle is opened without dependencies.
  manifest_ = LoadAsset<AssetManifest>(platform, "AssetBundleManifest");
}

const std::vector<std::string>& AssetLoadManager::Dependencies(const std::string& bundle) const {
  static const std::vector<std::string> none;
  return manifest_ ? manifest_->Dependencies(bundle) : none;
}

// ---- opening bundles

static LinkedBundle::Others Opened(const std::vector<std::string>& bundles) {
  // A dependency that failed is left out, and the bundle that needs it is still tried.
  LinkedBundle::Others opened;
  std::string error;
  for (auto& name : bundles)
    if (auto open = AssetLoadManager::GetLoadedAssetBundle(name, error)) opened.push_back(open->assetBundle);
  return opened;
}

// If the bundle can't be opened, releases the bundles that it needs.
void AssetLoadManager::Arrive(const std::string& name, Ref<Bundle> bundle, int uses) {
  if (bundle) {
    auto opened = open_[name] = New<LoadedAssetBundle>();
    opened->assetBundle = bundle;
    opened->referencedCount = uses;
    return;
  }
  errors_[name] = Format("[AssetLoadManager]:{0} is not a valid asset bundle.", {name});
  // Each waiting use also added a use to each dependency, so all are given back: three uses of a
  // bundle with two dependencies release both three times.
  for (; uses > 0; --uses)
    for (auto& needed : Dependencies(name)) Release(needed);
}

void AssetLoadManager::Open(const std::string& bundle) {
  if (errors_.contains(bundle)) return;
  // Runs even if the bundle is open already, because Release gives back a use of each dependency
  // every time. The manifest must hold no cycles, or this wouldn't end.
  for (auto& needed : Dependencies(bundle)) Open(needed);
  if (auto it = open_.find(bundle); it != open_.end()) {
    ++it->second->referencedCount;
  } else if (auto task = tasks_.extract(bundle)) {  // it is being loaded already, so this waits for it
    // Taking the task out of tasks_ keeps OnUpdate from delivering it too. With no request yet,
    // the bundle is opened directly, as its dependencies have just been dealt with. The + 1 below
    // is this call's own use: two waiting loads make 3.
    auto& request = task.mapped().request;
    if (request && FrameTime::stands) FrameTime::AwaitWorkers();
    Arrive(bundle,
        request ? request->Wait() : LinkedBundle::Open(bundle, DiskPath(bundle), Opened(Dependencies(bundle))),
        task.mapped().referencedCount + 1);
  } else {
    Arrive(bundle, LinkedBundle::Open(bundle, DiskPath(bundle), Opened(Dependencies(bundle))), 1);
  }
}

void AssetLoadManager::OpenAsync(const std::string& bundle) {
  if (errors_.contains(bundle)) return;
  for (auto& needed : Dependencies(bundle)) OpenAsync(needed);
  if (auto it = open_.find(bundle); it != open_.end()) ++it->second->referencedCount;
  else if (auto task = tasks_.find(bundle); task != tasks_.end()) ++task->second.referencedCount;
  else tasks_[bundle];
}

void AssetLoadManager::OnUpdate() {
  // Dependencies must have left tasks_ first, or Opened would miss them. One that failed has left
  // it too, so it doesn't block.
  for (auto& [name, task] : tasks_)
    if (!task.request &&
        std::ranges::none_of(Dependencies(name), [&](auto& needed) { return tasks_.contains(needed); }))
      task.request = LinkedBundle::OpenAsync(name, DiskPath(name), Opened(Dependencies(name)));
  // Names are collected first, because extracting a task inside the loop over tasks_ would break
  // the iteration.
  std::vector<std::string> arrived;
  for (auto& [name, task] : tasks_)
    if (task.request && task.request->IsDone()) arrived.push_back(name);
  for (const std::string& name : arrived)
    if (auto task = tasks_.extract(name)) Arrive(name, task.mapped().request->Result(), task.mapped().referencedCount);
  for (size_t i = 0; i < operations_.size();) {  // by index, because starting a level may add operations
    if (operations_[i]->Update()) ++i;
    else operations_.erase(operations_.begin() + i);
  }
}

// ---- closing bundles

void AssetLoadManager::LogUnusedBundle(const std::string& bundle, const Task& task) {
  if (task.request && task.request->Result())
    LogInfo(Format("AssetBundleName:{0},has same file assetbundle", {bundle}));
}

void AssetLoadManager::Release(const std::string& bundle) {
  // A failed bundle stops here, before its dependencies, because Arrive has released those
  // already.
  if (preserved_.contains(bundle) || !(open_.contains(bundle) || tasks_.contains(bundle))) return;
  for (auto& needed : Dependencies(bundle)) Release(needed);
  if (auto it = open_.find(bundle); it != open_.end()) {
    if (--it->second->referencedCount <= 0) open_.erase(it);
  } else if (auto task = tasks_.find(bundle); task != tasks_.end()) {
    // The last use can end before the bundle arrives; the task is then dropped and never reaches
    // open_.
    if (--task->second.referencedCount > 0) return;
    LogUnusedBundle(bundle, task->second);
    tasks_.erase(task);
  }
}

void AssetLoadManager::UnLoadAssetBundle(const std::string& bundle) {
  // A use may end after the manager has gone, so unlike the loads this checks for an instance.
  if (Ref<AssetLoadManager> manager = Instance()) manager->Release(bundle);
}

void AssetLoadManager::OnDispose() {
  // The list is emptied before Drop runs, so a load begun from there wouldn't change the list
  // being looped over. Bundles in open_ keep their counts.
  for (auto& operation : std::exchange(Instance()->operations_, {})) operation->Drop();
  for (auto& [bundle, task] : std::exchange(Instance()->tasks_, {})) LogUnusedBundle(bundle, task);
}

void AssetLoadManager::Preserve(const std::string& bundle) {
  // Stops at bundles that were preserved before, so shared dependencies are walked once. This
  // opens nothing; it only makes Release ignore them.
  if (!preserved_.insert(bundle).second) return;
  for (auto& needed : Dependencies(bundle)) Preserve(needed);
}

// ---- bundles on this device

Ref<LoadedAssetBundle> AssetLoadManager::GetLoadedAssetBundle(const std::string& bundle, std::string& error) {
  auto& self = *Instance();
  auto failed = self.errors_.find(bundle);
  error = failed == self.errors_.end() ? "" : failed->second;
  auto open = self.open_.find(bundle);
  // None with an empty error means that the bundle is still being opened or that nobody has asked
  // for it.
  return open == self.open_.end() ? nullptr : open->second;
}

bool AssetLoadManager::AssetBundleFileExists(const std::string& bundle) {
  if (!isSmallClient) return true;
  auto& present = Instance()->present_;
  if (present.contains(bundle)) return true;
  // A file found once is remembered and not looked up again. A missing one is looked up on each
  // call, since it may be downloaded later.
  return IsOnDisk(bundle) && present.insert(bundle).second;
}
bool AssetLoadManager::IsOnDisk(const std::string& bundle) { return Files::Exists(DiskPath(bundle)); }
bool AssetLoadManager::IsPartOfGame(const std::string& bundle) {
  const Ref<AssetManifest> manifest = Instance()->manifest_;
  return (manifest && manifest->Has(bundle)) || IsOnDisk(bundle);
}

Ref<Asset> AssetLoadManager::LoadAsset(const std::string& bundle, const std::string& asset, AssetType type) {
  // The use counts even if the opened bundle lacks the asset, so the caller must end it then too.
  Instance()->Open(bundle);
  std::string error;
  Ref<LoadedAssetBundle> open = GetLoadedAssetBundle(bundle, error);
  return open ? open->assetBundle->Load(asset, type) : nullptr;
}

template <class T>
Ref<T> AssetLoadManager::Begin(const std::string& bundle, Ref<T> operation) {
  // Nothing is loaded here, even if the bundle is open: OnUpdate updates the operation, which is
  // queued for failed bundles as well.
  Instance()->OpenAsync(bundle);
  Instance()->operations_.push_back(operation);
  return operation;
}

Ref<AssetBundleLoadAssetOperation> AssetLoadManager::LoadAssetAsync(
    const std::string& bundle, const std::string& asset, AssetType type) {
  return Begin(bundle, New<AssetBundleLoadAssetOperation>(bundle, asset, type));
}
Ref<AssetBundleLoadLevelOperation> AssetLoadManager::LoadLevelAsync(
    const std::string& bundle, const std::string& level, bool isAdditive) {
  return Begin(bundle, New<AssetBundleLoadLevelOperation>(bundle, level, isAdditive));
}

void AssetLoadManager::PreSaveLoadAssetBundle(const std::string& bundle) {
  Instance()->Preserve(bundle);
  Instance()->Open(bundle);
}
Ref<AssetBundleLoadAssetOperation> AssetLoadManager::PreSaveLoadAssetAsync(
    const std::string& bundle, const std::string& asset, AssetType type) {
  // Release then returns at once for this bundle, so ending the operation's use leaves it open.
  Instance()->Preserve(bundle);
  return LoadAssetAsync(bundle, asset, type);
}
