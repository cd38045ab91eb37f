#pragma once
#include "platform/widgets/pointer.h"
#include "tables/team_battle.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"

// The map of a battle of teams. Two points of the field and the same two of the picture say where everything lies: what
// is east in the field is up on the map. A tap leads the player there.
class MakinoBattleMapClick : public Component, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

  static Vec3 WorldPosTranslateToMapPoint(Vec3 place);
  static Vec3 MapPointTranslateToWorldPos(Vec2 point);  // at the height 0
};

enum OBJECT_TYPE {  // the rows of "moba_map_cfg"
  OTHER,
  OUR_BATMAN,
  ENEMY_BATMAN,
  RED_TOWER,
  BLUE_TOWER,
  RED_BARRACKS,
  BLUE_BARRACKS,
  CREEPS,
  ENEMY_PLAYER,
  FRIEND_PLAYER,
  SELF_PLAYER,
  BIG_BOSS,
  SMALL_BOSS
};

struct MobaImageCellManifest {
  WIDGET(SImage, role_bg);
  WIDGET(SImage, role_icon);
};
// A sign on the map: its first child shows a player with his face, each further one a picture of its own size.
class MobaImageCell : public CellOf<MobaImageCellManifest> {
 public:
  void SetIcon(const MoBaMapCfg& look, int role);  // role: which face, 0 for nobody's
};
