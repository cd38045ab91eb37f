#pragma once
#include "core/config/config_manager.h"
#include "core/game_event_manager.h"
#include "effects/effect_object.h"
#include "net/net_object.h"

// A wall that can rise in a scene.
struct AirWallCfg {
  FIELD(int, ID);
  FIELD(std::string, EffectPos);  // "x,y,z"
  FIELD(float, Width);            // an eighth of what it closes, in metres
  FIELD(float, Orient);           // radians, from +x towards +z
  NAMES(int, SceneID, "scene");
  FIELD(int, Camp);               // who may pass; 0: nobody
  NAMES(int, EffectID, "effect");  // below 1: the usual one
};

class AirWallLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<AirWallCfg>("air_wall_cfg", {this, &AirWallLoader::ReadRow}); }
  Row<AirWallCfg> GetConfig(int sceneID, int AirWallID) const { return rows_.Find({sceneID, AirWallID}); }

 private:
  void ReadRow(AirWallCfg& row) { rows_.Add({row.SceneID, row.ID}, std::move(row)); }  // a repeated pair ends the table
  TableOf<std::pair<int, int>, AirWallCfg> rows_;
};

// Invisible barriers that keep players inside an area, or their camps apart. The server says which of
// them stand, in AirWalls; each is shown by an effect, and stops people
// from the moment when that can be seen.
class AirWallManager : public ManagerTemplate<AirWallManager> {
 public:
  static constexpr int AIR_WALL_ID = 3100040;
  static constexpr float Legal_Offset = 1;

  // Whether one that the camp may not pass stands less than a metre ahead.
  static bool CheckAirWallHit(Ref<Node> mover, int camp);

 private:
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnRecordChanged(Ref<NetObject> scene, const std::string& record, NetObjectRecordChangeTypes change, int row,
      int column, const Variant& before);
  void CreateAirWall(int wallID);
  void DestroyAirWall(int wallID);
  void Raise(Row<AirWallCfg> row, Ref<EffectObject> effect);

  Ref<NetObject> scene_;  // whose record is followed
  std::map<int, Ref<EffectObject>> m_effects_;  // by wall, from the moment when they were asked for
};
