#pragma once
#include <memory>

#include "behaviour/shows/show_stage.h"
#include "core/game_event_manager.h"

// Shows the entrance of a great monster, with its own camera, black screens and the monster's name. Rules of scenes
// start it with "exe_play_monster_born", when the player enters or by a message. Some are only shown once to each
// character.
class MonsterBornPlotManager : public ManagerTemplate<MonsterBornPlotManager> {
 public:
  // A cut-scene with a camera flight and the node "bornPosition".
  static constexpr const char* movieName = "moviemonsterborn";
  // Does nothing during another entrance. `o` is the direction in radians, from +x towards +z.
  static void Play(
      int npc, const std::string& action, float x, float y, float z, float o, bool startBlack, bool endBlack);
  static void Stop() { Instance()->stop_ = true; }
  static bool IsPlaying() { return Instance()->isPlaying_; }

 private:
  OPERATION(Play);
  OPERATION(Stop);
  OPERATION(IsPlaying);
  void InitManager() override;
  void OnMainUIReady(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&) { stop_ = true; }

  struct Entrance {
    int npc = 0;
    std::string action;
    Vec3 at{0};
    float orient = 0;
    bool startBlack = false, endBlack = false;
  };
  Routine Show(Entrance entrance);
  Routine Act();
  void End();

  bool isPlaying_ = false, stop_ = false;
  std::unique_ptr<ShowStage> stage_;
};
