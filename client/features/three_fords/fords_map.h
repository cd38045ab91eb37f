#pragma once
#include "platform/widgets/pointer.h"
#include "tables/team_battle.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"

// The map of the team battle. Two points in the scene and on the picture define the scale. East is up. A tap leads the
// player there.
class MakinoBattleMapClick : public Component, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

  static Vec3 WorldPosTranslateToMapPoint(Vec3 place);
  static Vec3 MapPointTranslateToWorldPos(Vec2 point);  // with a height of 0
};

enum OBJECT_TYPE {  // IDs in "moba_map_cfg"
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
// An icon on the map. The first child shows a player's portrait, each other child a picture of its own size.
class MobaImageCell : public CellOf<MobaImageCellManifest> {
 public:
  void SetIcon(const MoBaMapCfg& look, int role);  // `role` selects the portrait; 0: none
};
