#pragma once
#include "net/net_object.h"
#include "tables/scenes.h"
#include "ui/motion/simple_tween.h"

// The second page of the map: all places of the world, those that are closed yet under clouds. A tap on one
// asks the server to take the player there.
class WorldMap : public Object {
 public:
  // `image` holds a node for each place, "place_1001"; `range` is how much of it is seen.
  WorldMap(Ref<Node> image, Ref<Rect> range, Ref<Node> playerLocation, Ref<Node> handPoint);

  void ShowLocks();   // by the player's level and tasks
  void ShowPlayer();  // his portrait, on the place where he is
  void Unlock(int lockTask);  // shows how the place that waited for that task opens
  void OnFinish();            // the map has come to rest on it
  void ChangeScene(const Ref<Node>& place);

 private:
  static Row<SceneListCfg> SceneOf(const Node& place);
  static bool IsAllowed(const SceneListCfg& scene);  // tells the player what is missing

  Ref<Node> image_, PlayerLocation_, HandPoint_;
  float m_clampY_ = 0;  // how far it scrolls up and down
  std::map<int, Ref<Node>> m_worldMapTrans_;  // places by the tasks that open them
  Ref<Node> m_tweenGo_;  // the clouds that wait for the map to come to rest
};
