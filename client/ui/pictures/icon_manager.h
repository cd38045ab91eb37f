#pragma once
#include <map>

#include "core/assets/asset_load_manager.h"
#include "core/config/config_manager.h"

struct IconCfg {
  FIELD(std::string, assetName);
  FIELD(std::string, bundleName);
};

// Which bundle holds a picture.
class IconCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadPlain<IconCfg>("icon_cfg", {this, &IconCfgLoader::ReadRow}); }
  std::string GetBundleName(std::string_view assetName) const;  // "" when no bundle has it

 private:
  void ReadRow(IconCfg& row) { bundles_.Set(row.assetName, row.bundleName); }
  TableOf<std::string, std::string> bundles_;
};

// A picture that somebody shows, by its name alone. It holds a use of its bundle until it is dropped.
class IconRequest {
 public:
  IconRequest() = default;
  IconRequest(const IconRequest&) = delete;
  ~IconRequest() { Drop(); }
  void Start(const std::string& name, AssetType type);  // in place of the one before
  void Drop();
  Ref<Asset> Take();  // once it has come; none before, for an unknown name, and after it

 private:
  std::string bundle_;
  Ref<AssetBundleLoadAssetOperation> operation_;
  Ref<Asset> ready_;
  bool waits_ = false, heldAtOnce_ = false;
};

// Pictures that are no part of a panel's own bundle: icons, portraits, maps. The first of an atlas is
// loaded in the background; those that follow are there at once, so that the rows of a list never show
// the icon of another row.
class IconManager : public ManagerTemplate<IconManager> {
 public:
  static std::string GetBundlePath(std::string_view assetName);  // "" when no bundle has it

 private:
  friend class IconRequest;
  std::map<std::string, Weak<Bundle>> read_;  // bundles that a picture has come from
};
