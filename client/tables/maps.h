#pragma once
#include "core/config/config_manager.h"
#include "net/net_object.h"

// Where the monsters of a scene live. The map offers these places for hunting.
struct MapUICfg {
  NAMES(int, SceneID, "scene");
  FIELD(int, ID);                             // from 1 in each scene
  NAMES(std::string, MonsterID, "npc");       // the monster's config ID
  FIELD(std::string, PlayerLevel);
  FIELD(std::string, MinLevel);
  FIELD(std::string, Def);                    // the defence that the player needs
  NAMES(std::string, Property0, "text,any");  // a hint: "key,value"
  NAMES(std::string, Property1, "text,any");  // a second hint; without it none is shown
  NAMES(std::string, Property2, "text,any");
  NAMES(int, ProcessHrefevent, "link");       // the link of the button that flies there; below 1: just the flight
  FIELD(int, Color);                          // the colour of the name, see GameItemUtil::SetNameColor
  NAMES(int, Hrefevent, "link");              // the link of the button that hunts there; below 1: just the hunt
  NAMES(int, npcID, "npc");
  FIELD(float, posX);
  FIELD(float, posY);
  FIELD(float, posZ);
  SOURCE_FIELD(std::string, porisition);      // "npc,x,y,z"
  void Init();
  Vec3 Position() const { return {posX, posY, posZ}; }
};

// A permanent mark on the map of a scene.
struct MapPositionICfg {
  NAMES(int, SceneID, "scene");
  FIELD(int, ID);
  // 0 a boss, 1 a name, 2 a person with a service (read from the scene's rules instead), 3 an exit, 4 a quest
  FIELD(int, Type);
  FIELD(int, Color);
  NAMES(int, npcID, "Type=1: name_* | npc");  // the monster, person or name that it marks
  FIELD(float, posX);
  FIELD(float, posY);
  FIELD(float, posZ);
  SOURCE_FIELD(std::string, Position);        // "npc,x,y,z"
  void Init();
};

// The rows of each scene by ID, in the order of the table.
template <class T>
class SceneRowsLoader : public ConfigLoaderBase {
 public:
  using Rows = TableOf<int, T>;
  Row<Rows> GetConfig(int scene) const { return scenes_.Find(scene); }  // none if the scene has no rows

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
  Row<MapUICfg> FindOfflinePosition(NetObject& player) const;  // the best place for the strength of `player`, or none
};
class MapPositionICfgLoader : public SceneRowsLoader<MapPositionICfg> {
 public:
  void OnLoad() override { ReadBinary<MapPositionICfg>("map_position_cfg", {this, &MapPositionICfgLoader::ReadRow}); }
};

int TotalDefence(NetObject& player);
