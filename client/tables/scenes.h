#pragma once
#include "core/config/loader_of.h"

struct SceneListCfg {
  // "scene_1001": the ID is the number after the first "_", or the whole text.
  FIELD(std::string, ID);
  FIELD(std::string, Name);
  NAMES(std::string, AssetPath, "land");      // the level, in "scenes/scene_{0}.bundle"
  NAMES(int, BGM, "sound");                   // the music
  FIELD(int, SceneType);
  FIELD(int, ReliveType);                     // with bit 2, players may be asked whether they want to revive here
  FIELD(int, ReliveCount);                    // 1: only while the player's "ReliveCount" allows it
  FIELD(int, Portal);
  NAMES(std::string, Map, "picture");         // empty: the scene has no map
  FIELD(int, IsAnonymous);                    // 1: the names of other players are hidden
  FIELD(std::string, WorldPostion);           // two points in the world: "x,z;x,z"
  FIELD(std::string, MapPostion);             // the same two points on the map
  FIELD(std::string, ZhuScene);
  FIELD(int, MapLine);
  FIELD(int, MainScene);
  NAMES(int, LockTask, "task");               // the quest needed to travel here, if LevelTask is 0
  FIELD(std::string, MapLock);
  FIELD(int, LevelTask);                      // the level needed to travel here
  NAMES(int, NextLockTask, "task");           // the quest that opens the world map here
  NAMES(int, ProtectLevel, "level");
  FIELD(std::string, ShowPicture);            // the picture of the title shown on entry
  NAMES(std::string, Born, "location");       // the start point: a row of the table "location"
  NAMES(std::string, ShowLanguage, "text,");  // the texts of the title: keys separated by ","
  FIELD(int, IsSendLocation);                 // 1: players can share their position
  FIELD(int, IsFly);

  void Init();  // reads the texts above
  int sceneID = 0;
  std::vector<Vec3> worldPostionlist, mapPostionlist;  // two coordinates each; the third is 0
  std::vector<std::string> showLanguage;
};

class SceneListCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SceneListCfg>("scene_list_cfg", {this, &SceneListCfgLoader::ReadRow}); }
  Row<SceneListCfg> GetConfig(int scene) const { return rows_.Find(scene); }
  std::vector<int> GetKeys() const;
  std::vector<std::string> GetPortalScene() const;  // lasting: returns the ID texts of scenes with a portal
  // These two need an existing scene.
  const std::vector<Vec3>& GetWorldPosition(int scene) const { return GetConfig(scene)->worldPostionlist; }  // lasting
  const std::vector<Vec3>& GetMapPosition(int scene) const { return GetConfig(scene)->mapPostionlist; }  // lasting

 private:
  void ReadRow(SceneListCfg& row);
  TableOf<int, SceneListCfg> rows_;
};
