#pragma once
#include <map>

#include "core/assets/asset_load_manager.h"
#include "core/config/config_manager.h"

struct IconCfg {
  FIELD(std::string, assetName);
  FIELD(std::string, bundleName);
};

// Tells which bundle contains a picture.
class IconCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadPlain<IconCfg>("icon_cfg", {this, &IconCfgLoader::ReadRow}); }
  std::string GetBundleName(std::string_view assetName) const;  // returns "" if no bundle has it

 private:
  void ReadRow(IconCfg& row) { bundles_.Set(row.assetName, row.bundleName); }
  TableOf<std::string, std::string> bundles_;
};

// Loads a picture by its name alone. Keeps its bundle loaded until it is dropped.
class IconRequest {
 public:
  IconRequest() = default;
  IconRequest(const IconRequest&) = delete;
  ~IconRequest() { Drop(); }
  void Start(const std::string& name, AssetType type);  // replaces the previous picture
  void Drop();
  Ref<Asset> Take();  // returns the picture once, when it is loaded; none before and after, or for an unknown name

 private:
  std::string bundle_;
  Ref<AssetBundleLoadAssetOperation> operation_;
  Ref<Asset> ready_;
  bool waits_ = false, heldAtOnce_ = false;
};

// Loads pictures that aren't in a panel's own bundle: icons, portraits, maps. The first picture of an atlas is loaded
// in the background. The others are then available at once, so the rows of a list never show the icon of another row.
class IconManager : public ManagerTemplate<IconManager> {
 public:
  static std::string GetBundlePath(std::string_view assetName);  // returns "" if no bundle has it

 private:
  friend class IconRequest;
  std::map<std::string, Weak<Bundle>> read_;  // bundles that have been loaded for a picture
};
