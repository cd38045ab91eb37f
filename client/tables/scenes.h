#pragma once
#include "core/config/loader_of.h"

struct SceneListCfg {
  FIELD(std::string, ID);                     // "scene_1001": the id is the number after the first "_", or all of it
  FIELD(std::string, Name);
  NAMES(std::string, AssetPath, "land");      // the level, in "scenes/scene_{0}.bundle"
  NAMES(int, BGM, "sound");                   // the music, a sound's id
  FIELD(int, SceneType);
  FIELD(int, ReliveType);                     // with the bit 2, players may be asked to revive here
  FIELD(int, ReliveCount);                    // 1: as long as the player's "ReliveCount" allows
  FIELD(int, Portal);
  NAMES(std::string, Map, "picture");         // picture of the map; empty: there is none
  FIELD(int, IsAnonymous);                    // 1: others appear without their names
  FIELD(std::string, WorldPostion);           // "x,z;x,z": points of the world ...
  FIELD(std::string, MapPostion);             // ... and where they lie on the map
  FIELD(std::string, ZhuScene);
  FIELD(int, MapLine);
  FIELD(int, MainScene);
  NAMES(int, LockTask, "task");               // to be done before one may travel here, when LevelTask is 0
  FIELD(std::string, MapLock);
  FIELD(int, LevelTask);                      // the level for that
  NAMES(int, NextLockTask, "task");           // when it is done here, the world map opens
  NAMES(int, ProtectLevel, "level");
  FIELD(std::string, ShowPicture);            // of the title that is shown at the entry
  NAMES(std::string, Born, "location");       // the start point, in the table of locations
  NAMES(std::string, ShowLanguage, "text,");  // the title's texts, language keys between ","
  FIELD(int, IsSendLocation);                 // 1: players may tell others where they are
  FIELD(int, IsFly);

  void Init();  // reads the texts above
  int sceneID = 0;
  std::vector<Vec3> worldPostionlist, mapPostionlist;  // (a, b, 0) each
  std::vector<std::string> showLanguage;
};

class SceneListCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SceneListCfg>("scene_list_cfg", {this, &SceneListCfgLoader::ReadRow}); }
  Row<SceneListCfg> GetConfig(int scene) const { return rows_.Find(scene); }
  std::vector<int> GetKeys() const;
  std::vector<std::string> GetPortalScene() const;  // lasting: the ID texts of those with a portal
  // the scene must exist
  const std::vector<Vec3>& GetWorldPosition(int scene) const { return GetConfig(scene)->worldPostionlist; }  // lasting
  const std::vector<Vec3>& GetMapPosition(int scene) const { return GetConfig(scene)->mapPostionlist; }  // lasting

 private:
  void ReadRow(SceneListCfg& row);
  TableOf<int, SceneListCfg> rows_;
};
