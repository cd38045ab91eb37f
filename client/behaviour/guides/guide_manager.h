#pragma once
#include "behaviour/guides/guide_show_args.h"
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"
#include "net/subscriptions.h"
#include "records/scenes.h"

// The tutorial. The server sends the next part in the player's property "GuideID". The behaviour tree with that ID
// waits for the right moment, and then shows its steps on the overlay "GuidePanel". The overlay tells the server when
// the player has seen and done them.
class GuideManager : public ManagerTemplate<GuideManager> {
 public:
  // Replaces the current part; does nothing if there is no tree.
  static void RunGuide(Ref<BaseEntity> owner, int guide);
  static bool HasGuide() { return bool(Instance()->currentGuide_); }  // lasting
  static void StopCurrentGuide();  // until the server sends another part

 private:
  OPERATION(RunGuide);
  OPERATION(StopCurrentGuide);

  void InitManager() override;
  void OnUpdate() override;
  void OnMainUIReady(GameEventTypes, QuickVarList&) { isMainUIReady_ = true; }
  void OnExitScene(GameEventTypes, QuickVarList&) { isMainUIReady_ = false; }
  void KillEntity(const SomebodyKilled& fallen);
  void ShowTriggerGuide(GameEventTypes, QuickVarList&);
  Routine OpenGuidePanel(std::vector<Ref<GuideShowArgs>> steps);

  Ref<SmartBase> currentGuide_;
  Ref<SmartArgs> args_;
  bool isMainUIReady_ = false;
  Subscriptions events_;
};
