#pragma once
#include <memory>

#include "behaviour/shows/show_stage.h"
#include "core/game_event_manager.h"

// The entrance of a great monster: its own camera, black screens, its name. The rules of a scene ask for it as
// "exe_play_monster_born", when the scene is entered or by a message; some are shown once to every character.
class MonsterBornPlotManager : public ManagerTemplate<MonsterBornPlotManager> {
 public:
  static constexpr const char* movieName = "moviemonsterborn";  // a cut-scene with a flight and the spot "bornPosition"
  // Nothing during another. `o` is the angle of its facing in radians, from +x towards +z.
  static void Play(
      int npc, const std::string& action, float x, float y, float z, float o, bool startBlack, bool endBlack);
  static void Stop() { Instance()->m_stop_ = true; }
  static bool IsPlaying() { return Instance()->m_isPlaying_; }

 private:
  OPERATION(Play);
  OPERATION(Stop);
  OPERATION(IsPlaying);
  void InitManager() override;
  void OnMainUIReady(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&) { m_stop_ = true; }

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

  bool m_isPlaying_ = false, m_stop_ = false;
  std::unique_ptr<ShowStage> stage_;
};
