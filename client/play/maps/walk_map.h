#pragma once  // To show the map of a scene, with the player and the way ahead; a tap moves the player there: WalkMap
#include "entity/players/player_entity.h"
#include "platform/widgets/pointer.h"
#include "play/maps/map_points.h"

class WalkMap {
 public:
  WalkMap() = default;
  // `map` has the picture "icon", and "parent" with the player's mark and the dots of the path.
  explicit WalkMap(const Ref<Node>& map);
  void Show(int scene);  // if the player is there, he is in the middle, and can walk
  void Center(Vec3 place);
  void ShowPath();
  void Update();  // call it in each frame
  void OnTap(const PointerEvent& tap);
  const MapPoints& Points() const { return points_; }

 private:
  void MovePlayer();
  void HidePath();
  MapPoints points_;
  Ref<PlayerEntity> self_;  // none if the map can't show the player
  Ref<Node> map_, picture_, mark_, path_, dot_;
  Vec3 at_{0};
  bool showsPath_ = false;
};
