#pragma once
#include "net/net_object.h"
#include "tables/scenes.h"
#include "ui/motion/simple_tween.h"

// The second page of the map. It shows all places of the world, with clouds over closed ones. A tap on a place asks
// the server to take the player there.
class WorldMap : public Object {
 public:
  // `image` has a node for each place, such as "place_1001". `range` is the visible part.
  WorldMap(Ref<Node> image, Ref<Rect> range, Ref<Node> playerLocation, Ref<Node> handPoint);

  void ShowLocks();   // depending on the player's level and quests
  void ShowPlayer();  // puts the player's portrait on the current place
  void Unlock(int lockTask);  // shows the opening of the place that belongs to this quest
  void OnFinish();            // called when the map has stopped moving
  void ChangeScene(const Ref<Node>& place);

 private:
  static Row<SceneListCfg> SceneOf(const Ref<Node>& place);
  static bool IsAllowed(const SceneListCfg& scene);  // tells the player what is missing

  Ref<Node> image_, PlayerLocation_, HandPoint_;
  float clampY_ = 0;  // how far the map scrolls vertically
  std::map<int, Ref<Node>> worldMapTrans_;  // places, by the quests that open them
  Ref<Node> tweenGo_;  // the clouds that move away when the map has stopped
};
