/*
 * Opens bundles, keeps a list of the open ones by name, and loads assets from them. Bundle::Load
 * picks an entry by name and class, and Read fills the asset. While an asset loads, its references
 * come back through FindAsset to Load, in this bundle or another, so Read can be nested on one
 * thread. Two locks are in use: one for the list of open bundles, and one in each bundle for its
 * loaded assets.
 */
#include "platform/assets/bundle.h"

#include "platform/assets/kinds.h"
#include "platform/assets/linked_bundle.h"
#include "platform/device/files.h"
#include "platform/scene/template.h"

namespace {
// The references are weak, so being listed here doesn't keep a bundle open.
struct OpenBundles {
  std::mutex lock;
  // Of bundles with the same name, the last was opened last.
  std::multimap<std::string, Weak<Bundle>, std::less<>> byName;
};
OpenBundles& AllOpen() {
  static OpenBundles& open = *new OpenBundles;  // never deleted, because bundles may end after main
  return open;
}

// Finds "bundle|asset", and "asset" in the bundle that is being read from.
Ref<Object> FindAsset(Bundle* from, std::string_view text, ReferenceScope::Fits fits) {
  size_t bar = text.find('|');
  if (bar == text.npos) return from ? from->Load(text, AssetType{fits}) : nullptr;
  Ref<Bundle> bundle = Bundle::Find(text.substr(0, bar));
  if (bundle) return bundle->Load(text.substr(bar + 1), AssetType{fits});
  LogError("the bundle of " + std::string(text) + " is not open");
  return nullptr;
}

// The value is of no use by itself. Its initializer runs at program start and gives templates
// their way to find assets. The text it builds contains a bar, so FindAsset needs no bundle to
// start from.
const bool templatesFindAssets = [] {
  Template::assetFinder = [](std::string_view bundle, std::string_view asset, ReferenceScope::Fits fits) {
    return FindAsset(nullptr, std::string(bundle) + "|" + std::string(asset), fits);
  };
  return true;
}();

template <class Kind, class... Others>
Ref<Bundle> OpenAs(const std::string& name, const std::string& path, Others&&... others) {
  try {
    // The constructor throws on an unusable file, so only bundles that opened get into the list.
    // The file is read before the lock is taken.
    Ref<Bundle> bundle = New<Kind>(name, path, std::forward<Others>(others)...);
    std::scoped_lock hold(AllOpen().lock);
    AllOpen().byName.emplace(bundle->name, bundle);
    return bundle;
  } catch (const std::exception& error) {
    LogError("cannot open the bundle " + name + ": " + error.what());
    return nullptr;
  }
}
}  // namespace

Ref<Bundle> Bundle::Open(const std::string& name, const std::string& path) { return OpenAs<Bundle>(name, path); }
Ref<Bundle> LinkedBundle::Open(const std::string& name, const std::string& path, Others others) {
  return OpenAs<LinkedBundle>(name, path, std::move(others));
}
Ref<Async<Bundle>> LinkedBundle::OpenAsync(std::string name, std::string path, Others others) {
  return Async<Bundle>::Start([name = std::move(name), path = std::move(path), others = std::move(others)] {
    return Open(name, path, others);
  });
}

Ref<Bundle> Bundle::Find(std::string_view name) {
  std::scoped_lock hold(AllOpen().lock);
  auto [first, last] = AllOpen().byName.equal_range(name);
  // Goes backwards to prefer the bundle opened last. Entries whose bundle has ended give none and
  // are skipped.
  while (first != last)
    if (Ref<Bundle> open = (--last)->second.Get()) return open;
  return nullptr;
}

Bundle::~Bundle() {
  // Locals are destroyed in reverse order, so this list outlives `hold`. The last reference to
  // another bundle would run this destructor again, which would wait forever for a lock its own
  // thread holds.
  std::vector<Ref<Bundle>> others;  // of this name; if one of them ends now, it must do so after the lock is released
  std::scoped_lock hold(AllOpen().lock);
  auto [it, last] = AllOpen().byName.equal_range(name);
  while (it != last)
    it = (others.push_back(it->second.Get()), others.back()) ? std::next(it) : AllOpen().byName.erase(it);
}

std::vector<std::string> Bundle::AssetNames() const {
  std::vector<std::string> names;
  for (const BundleEntry& entry : file_.Entries()) names.push_back(entry.Name);
  return names;
}

Ref<Asset> Bundle::Load(std::string_view asset, AssetType type) {
  for (const BundleEntry& entry : file_.Find(asset)) {
    Ref<Asset> found = Known(entry);
    // Entries of one name can differ in class. An empty object of the entry's class is enough to
    // test that before any data is read.
    if (!found) found = MakeByName<Asset>(entry.Kind);
    if (found && type.fits(*found)) return Read(entry, found);
  }
  LogError(name + " holds no " + std::string(type.name) + " called " + std::string(asset));
  return nullptr;
}

Ref<Async<Asset>> Bundle::LoadAsync(std::string asset, AssetType type) {
  // `self` keeps the bundle open until the worker is done.
  return Async<Asset>::Start([self = Ref(this), asset = std::move(asset), type] { return self->Load(asset, type); });
}

Ref<Asset> Bundle::Known(const BundleEntry& entry) {
  std::scoped_lock hold(lock_);
  // The address of an entry can serve as key because the file sorts its entries once, in its
  // constructor.
  auto it = loaded_.find(&entry);
  return it == loaded_.end() ? nullptr : it->second;
}

// Two threads may read the same asset at once. The first result is kept. That is rare, and it means that threads never
// wait for each other.
Ref<Asset> Bundle::Read(const BundleEntry& entry, Ref<Asset> asset) {
  if (Known(entry) == asset) return asset;
  static thread_local int depth = 0;
  struct Deeper {
    Deeper() { ++depth; }
    ~Deeper() { --depth; }
  } deeper;
  try {
    // An asset gets into `loaded_` only after it has loaded, so a circle would never find itself
    // there and would go on without end. The 21st nested read on a thread throws, and the catch
    // below turns that into none.
    if (depth > 20) throw std::runtime_error("assets refer to each other in a circle");
    // Set before Load, which may use the name in log lines, as AnimatorController::Connect does.
    asset->name = entry.Name;
    ReferenceScope scope(
        [this](std::string_view text, ReferenceScope::Fits fits) { return FindAsset(this, text, fits); });
    // `lock_` must not be held here, as a reference within this bundle calls Known, which takes
    // it.
    asset->Load(file_.Read(entry));
  } catch (const std::exception& error) {
    LogError("cannot read " + name + "|" + entry.Name + ": " + error.what());
    return nullptr;
  }
  std::scoped_lock hold(lock_);
  return loaded_.emplace(&entry, asset).first->second;
}
