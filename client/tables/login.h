#pragma once
#include "base/enum_names.h"
#include "core/config/loader_of.h"

// The tables needed for the login and for new roles.

// The classes that serve a channel: a row for each of the interfaces IAccount, IPay and IRole.
struct platform_config {
  FIELD(std::string, Type);  // "android", "ios" or "pc"
  FIELD(int, ID);
  FIELD(std::string, PlatformId);  // the channel
  FIELD(std::string, ProductId);
  FIELD(std::string, RegionId);
  FIELD(std::string, Interface);
  FIELD(std::string, Object);
};
class PlatformCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<platform_config>("platform_cfg", {this, &PlatformCfgLoader::ReadRow}); }
  std::vector<Row<platform_config>> GetInfoByType(std::string_view type) const;  // in the order of the table

 private:
  void ReadRow(platform_config& row) { rows_.Set(rows_.Count(), std::move(row)); }
  TableOf<int, platform_config> rows_;
};

// The name of an AdjustEventType at the attribution service.
struct adjust_cfg {
  FIELD(int, ID);
  FIELD(std::string, Event_Name);
  FIELD(std::string, Google_token);
  FIELD(std::string, Onestore_token);
};
using AdjustCfgLoader = LoaderOf<adjust_cfg, "adjust_cfg">;

struct LocationCfg {
  FIELD(std::string, ID);
  FIELD(std::string, Name);
  NAMES(std::string, Scene, "scene_list_cfg");  // the scene's ID is the part after the last "_"
  FIELD(std::string, Location);                 // "x,y,z,orientation"
};
using LocationCfgLoader = LoaderOf<LocationCfg, "location">;

// Parts of names for new roles. The IDs of first parts begin with 151, those of second parts with 152.
struct RoleRandomNameCfg {
  FIELD(int, ID);
  FIELD(int, MaxNumber);
  FIELD(std::string, Content);
};
class RoleRandomNameCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadBinary<RoleRandomNameCfg>("role_random_name_cfg", {this, &RoleRandomNameCfgLoader::ReadRow});
  }
  std::string RandomRoleName() const {
    std::string first = GetName();
    return first + GetLastName();
  }
  std::string GetName() const { return Draw(name_); }
  std::string GetLastName() const { return Draw(last_name_); }

 private:
  void ReadRow(RoleRandomNameCfg& row);
  static std::string Draw(const std::vector<std::string>& parts);
  std::vector<std::string> name_, last_name_;
};

struct FigureSelectCfg {
  FIELD(int, ID);
  FIELD(int, Sex);
  NAMES(std::string, ShowBone, "skeleton");
  NAMES(std::string, photo, "picture");
  FIELD(std::string, ShowBody);
  FIELD(std::string, ShowWeapon);
  FIELD(std::string, SwordContrl);
  NAMES(std::string, Text, "text");
  FIELD(std::string, Difficulty);
  FIELD(std::string, Dimension);
};
using FigureSelectLoader = LoaderOf<FigureSelectCfg, "figure_select_cfg">;
