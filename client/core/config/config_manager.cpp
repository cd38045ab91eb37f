/*
 * Fills one loader per registered class over several frames, then hands the loaders out by type.
 * InitManager sorts them into independent and dependent ones, and LoadAll starts the first group
 * and runs the second after it. Their reading steps come back here through GetText and
 * GetDocument. The bundles that KeepOpen has opened are released when LoadAll ends, because off
 * the main thread GetText can only find bundles that are already open.
 */
#include "core/config/config_manager.h"

#include <pugixml.hpp>
#include <thread>

#include "base/text.h"
#include "core/assets/asset_load_manager.h"
#include "core/config/document.h"
#include "core/config/own_tables.h"
#include "platform/assets/kinds.h"
#include "platform/device/frame_time.h"
#include "platform/device/wall_clock.h"

REGISTER(ConfigManager);

static ConfigManager::Source source;
// hardware_concurrency() may return 0 if the number is unknown, which counts as few cores here.
static bool hasWorkers = std::thread::hardware_concurrency() > 2;
static constexpr double SecondsPerFrame = 0.012;  // so that the loading panel keeps moving

void ConfigManager::SetSource(Source newSource) { source = std::move(newSource); }
void ConfigManager::UseWorkers(bool use) { hasWorkers = use; }

bool ConfigManager::isDone() {
  Ref<ConfigManager> manager = Instance();
  return manager && manager->done_;
}
float ConfigManager::progress() {
  Ref<ConfigManager> manager = Instance();
  return manager && !manager->loaders_.empty() ? float(manager->filled_) / float(manager->loaders_.size()) : 0;
}

// Returns an empty loader. It is kept forever, because callers that iterate over its rows hold no reference to it.
static Ref<ConfigLoaderBase> Empty(const std::type_info& type) {
  static auto& loaders = *new std::unordered_map<std::type_index, Ref<ConfigLoaderBase>>;
  Ref<ConfigLoaderBase>& loader = loaders[type];
  if (const ClassInfo* info = loader ? nullptr : FindClass(type)) loader = info->Make().As<ConfigLoaderBase>();
  return loader;
}

Ref<ConfigLoaderBase> ConfigManager::Find(const std::type_info& type) {
  // A thread with its own tables gets its answer from them alone, even while `off` is set.
  if (OwnTables* own = OwnTables::OfThisThread()) return own->Find(type);
  if (off) return nullptr;
  Ref<ConfigManager> manager = Existing();
  // A question must not start the loading, because the updater may still be writing files.
  if (!manager) return Empty(type);
  auto found = manager->loaders_.find(type);
  return found == manager->loaders_.end() ? nullptr : found->second;
}

void ConfigManager::InitManager() {
  TableGate::Set(false);
  for (const ClassInfo* info : ClassesOf(typeid(ConfigLoaderBase))) {
    auto loader = loaders_[*info->type] = info->Make().As<ConfigLoaderBase>();
    (loader->IsLast() ? dependent_ : waiting_).push_back(loader);
  }
  Guarded([&] { ReadRuleList(); });
  StartRoutine(LoadAll());
}
// Needed if the manager goes away before LoadAll has ended, since InitManager has set the gate to
// false.
void ConfigManager::OnDestroy() { TableGate::Set(true); }

Routine ConfigManager::LoadAll() {
  for (size_t next = 0;; co_await NextFrame()) {
    // The comma expression removes ended work in either case, but only work without an error adds
    // to progress().
    std::erase_if(filling_, [this](auto& work) { return work->IsDone() && (filled_ += work->Error().empty(), true); });
    // The time is checked before each loader, not during one. If each takes 5 ms, the checks at 0,
    // 5 and 10 ms pass, and the fourth loader waits for the next frame.
    for (Stopwatch time; next < waiting_.size() && (FrameTime::stands || time.Seconds() < SecondsPerFrame);) {
      Ref<ConfigLoaderBase> loader = waiting_[next++];
      // OnLoad runs here and not in the worker, because it opens the bundles that the worker then
      // looks up.
      Guarded([&] { loader->OnLoad(); });
      if (hasWorkers) filling_.push_back(WorkerPool::Shared().Run([loader] { loader->DoUnpacker(); }));
      else
        Guarded([&] {
          loader->DoUnpacker();
          ++filled_;
        });
    }
    if (next == waiting_.size() && filling_.empty()) break;
  }
  // These may read the other loaders' rows, so they start only after all work has ended. They run
  // in one go, without a time limit.
  for (auto& loader : dependent_)
    Guarded([&] {
      loader->OnLoad();
      loader->DoUnpacker();
      ++filled_;
    });
  for (auto& bundle : open_) AssetLoadManager::UnLoadAssetBundle(bundle);
  open_.clear();
  waiting_.clear();
  dependent_.clear();
  done_ = true;
  TableGate::Set(true);
}

Ref<TextAsset> ConfigManager::GetText(const std::string& name, const std::string& bundle) {
  if (OwnTables* own = OwnTables::OfThisThread()) return own->Text(bundle, name);
  if (source) return source(bundle, name);
  if (!MainThread::IsCurrent()) {
    Ref<Bundle> open = Bundle::Find(bundle);
    return open ? open->Load<TextAsset>(name) : nullptr;
  }
  KeepOpen(bundle);  // other tables may be in the same bundle
  Ref<TextAsset> asset = AssetLoadManager::LoadAsset<TextAsset>(bundle, name);
  AssetLoadManager::UnLoadAssetBundle(bundle);
  return asset;
}

void ConfigManager::KeepOpen(const std::string& bundle) {
  Ref<ConfigManager> manager = source || OwnTables::OfThisThread() ? nullptr : Instance();
  // insert() lets each bundle be loaded once, to match the single unload in LoadAll. After that,
  // nothing would release it.
  if (manager && !manager->done_ && manager->open_.insert(bundle).second) AssetLoadManager::LoadAssetBundle(bundle);
}

Ref<Document> ConfigManager::GetDocument(const std::string& path, const std::string& bundle) {
  Ref<TextAsset> asset = GetText(path, bundle);
  if (!asset) return LogError("Failed to load config from " + path), nullptr;
  Ref<Document> document = New<Document>();
  // load_buffer parses its own copy, so the document doesn't need the asset afterwards.
  pugi::xml_parse_result result = document->xml.load_buffer(asset->text.data(), asset->text.size());
  if (result) return document;
  LogError(Format("Failed to read xml from {0}. ({1})", {path, result.description()}));
  return nullptr;
}
