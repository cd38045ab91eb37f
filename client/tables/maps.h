#pragma once
#include "core/config/config_manager.h"
#include "net/net_object.h"

// Where monsters of a scene live, as the map offers them for hunting.
struct MapUICfg {
  NAMES(int, SceneID, "scene");
  FIELD(int, ID);                             // from 1 on in each scene
  NAMES(std::string, MonsterID, "npc");       // a config id
  FIELD(std::string, PlayerLevel);
  FIELD(std::string, MinLevel);
  FIELD(std::string, Def);                    // what one needs
  NAMES(std::string, Property0, "text,any");  // hints: a language key and a value, "key,value"
  NAMES(std::string, Property1, "text,any");  // without this one there are none
  NAMES(std::string, Property2, "text,any");
  NAMES(int, ProcessHrefevent, "link");       // what the button for flying there does; below 1: just that
  FIELD(int, Color);                          // of the name, see GameItemUtil::SetNameColor
  NAMES(int, Hrefevent, "link");              // the same for the button for hunting there
  NAMES(int, npcID, "npc");
  FIELD(float, posX);
  FIELD(float, posY);
  FIELD(float, posZ);
  SOURCE_FIELD(std::string, porisition);      // "npc,x,y,z"
  void Init();
  Vec3 Position() const { return {posX, posY, posZ}; }
};

// What always stands on the map of a scene.
struct MapPositionICfg {
  NAMES(int, SceneID, "scene");
  FIELD(int, ID);
  // 0 a boss, 1 a name, 2 somebody who helps (found in the scene's rules instead), 3 a way out, 4 a task
  FIELD(int, Type);
  FIELD(int, Color);
  NAMES(int, npcID, "Type=1: name_* | npc");  // whose name that is
  FIELD(float, posX);
  FIELD(float, posY);
  FIELD(float, posZ);
  SOURCE_FIELD(std::string, Position);        // "npc,x,y,z"
  void Init();
};

// The rows of each scene, by their ids, in the order of the table.
template <class T>
class SceneRowsLoader : public ConfigLoaderBase {
 public:
  using Rows = TableOf<int, T>;
  Row<Rows> GetConfig(int scene) const { return scenes_.Find(scene); }  // none for a scene without rows

 protected:
  void ReadRow(T& row) {
    const int scene = row.SceneID, id = row.ID;
    scenes_[scene].Add(id, std::move(row));
  }
  TableOf<int, Rows> scenes_;
};

class MapUICfgLoader : public SceneRowsLoader<MapUICfg> {
 public:
  void OnLoad() override { ReadBinary<MapUICfg>("map_ui_cfg", {this, &MapUICfgLoader::ReadRow}); }
  Row<MapUICfg> FindOfflinePosition(NetObject& player) const;  // the best that he is strong enough for, or none
};
class MapPositionICfgLoader : public SceneRowsLoader<MapPositionICfg> {
 public:
  void OnLoad() override { ReadBinary<MapPositionICfg>("map_position_cfg", {this, &MapPositionICfgLoader::ReadRow}); }
};

int TotalDefence(NetObject& player);
