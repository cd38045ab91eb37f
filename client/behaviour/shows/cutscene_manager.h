#pragma once  // To play a cut-scene, or let something of the screen rest during one: CutsceneManager; how one is written, content/cutscenes/README.md tells
#include <memory>

#include "behaviour/shows/show_stage.h"
#include "core/game_event_manager.h"

class OverrideController;
class ShownCopy;

// Plays cut-scenes by their names, one at a time: "movie08" is the template of that name in
// "cutscenes/movie08.bundle", see content/cutscenes. The player's own figure takes the place of the actor
// called "player" in it. CutsceneBegin and CutsceneEnd carry the name as it was given.
//
// It always comes to its end: when it is over or skipped, when the scene is left, and when an actor never comes.
class CutsceneManager : public ManagerTemplate<CutsceneManager> {
 public:
  static bool Play(const std::string& name);  // whether it has begun: not during another, and not without a template
  static void Stop() { Instance()->m_stop_ = true; }
  static bool IsPlaying() { return Instance()->m_isPlaying_; }
  static bool isSpecial() { return Instance()->isSpecial_; }  // it cannot be skipped

 private:
  OPERATION(Play);
  OPERATION(Stop);
  OPERATION(IsPlaying);
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&) { m_stop_ = true; }

  Routine Show(std::string name);
  void CopyPlayer();
  void PutIn(const Ref<Node>& placeholder);
  void End(const std::string& name);

  bool m_isPlaying_ = false, m_stop_ = false, isSpecial_ = false;
  std::unique_ptr<ShowStage> stage_;
  Ref<ShownCopy> copy_;
  Ref<OverrideController> overrideController_;  // what any copy does in any cut-scene
};
