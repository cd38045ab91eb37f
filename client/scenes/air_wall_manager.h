#pragma once
#include "core/config/config_manager.h"
#include "core/game_event_manager.h"
#include "effects/effect_object.h"
#include "net/net_object.h"

// A wall that can be raised in a scene.
struct AirWallCfg {
  FIELD(int, ID);
  FIELD(std::string, EffectPos);  // "x,y,z"
  FIELD(float, Width);            // an eighth of the width that it closes, in metres
  FIELD(float, Orient);           // radians, from +x towards +z
  NAMES(int, SceneID, "scene");
  FIELD(int, Camp);               // the camp that can pass; 0: none
  NAMES(int, EffectID, "effect");  // below 1: the default effect
};

class AirWallLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<AirWallCfg>("air_wall_cfg", {this, &AirWallLoader::ReadRow}); }
  Row<AirWallCfg> GetConfig(int sceneID, int AirWallID) const { return rows_.Find({sceneID, AirWallID}); }

 private:
  // A duplicate pair ends the reading of the table.
  void ReadRow(AirWallCfg& row) { rows_.Add({row.SceneID, row.ID}, std::move(row)); }
  TableOf<std::pair<int, int>, AirWallCfg> rows_;
};

// Invisible walls that keep players in an area, or separate their camps. The server says in AirWalls which ones are up.
// Each wall has an effect, and stops characters when the effect becomes visible.
class AirWallManager : public ManagerTemplate<AirWallManager> {
 public:
  static constexpr int AIR_WALL_ID = 3100040;
  static constexpr float Legal_Offset = 1;

  // True if there is a wall less than a metre ahead that the camp can't pass.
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

  Ref<NetObject> scene_;  // its record is followed
  std::map<int, Ref<EffectObject>> effects_;  // by wall, from the moment they were requested
};
