#pragma once  // To play a cut-scene: CutsceneManager
// To write a cut-scene: content/cutscenes/README.md
#include <memory>

#include "behaviour/shows/show_stage.h"
#include "core/game_event_manager.h"

class OverrideController;
class ShownCopy;

// Plays cut-scenes by name, one at a time. "movie08" is the template of that name in "cutscenes/movie08.bundle", see
// content/cutscenes. The player's figure replaces the actor "player". The events CutsceneBegin and CutsceneEnd have the
// name that was passed to Play.
//
// A cut-scene ends after its last picture, or when the player skips it or leaves the scene. If the player's figure
// doesn't load within some seconds, the actor "player" stays.
class CutsceneManager : public ManagerTemplate<CutsceneManager> {
 public:
  static bool Play(const std::string& name);  // returns false during another cut-scene, and if there is no template
  static void Stop() { Instance()->stop_ = true; }
  static bool IsPlaying() { return Instance()->isPlaying_; }
  static bool isSpecial() { return Instance()->isSpecial_; }  // true: the player can't skip it

 private:
  OPERATION(Play);
  OPERATION(Stop);
  OPERATION(IsPlaying);
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&) { stop_ = true; }

  Routine Show(std::string name);
  void CopyPlayer();
  void PutIn(const Ref<Node>& placeholder);
  void End(const std::string& name);

  bool isPlaying_ = false, stop_ = false, isSpecial_ = false;
  std::unique_ptr<ShowStage> stage_;
  Ref<ShownCopy> copy_;
  Ref<OverrideController> overrideController_;  // contains the animations of the player's copy for all cut-scenes
};
