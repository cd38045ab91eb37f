#pragma once
#include "behaviour/guides/guide_show_args.h"
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"
#include "net/subscriptions.h"
#include "records/scenes.h"

// The tutorial. The server says which guide is due, in the player's property "GuideID". The behaviour tree of that id
// waits for the right moment and has the overlay "GuidePanel" show the steps; that tells the server when they have
// been seen and when the player has done what they ask for.
class GuideManager : public ManagerTemplate<GuideManager> {
 public:
  static void RunGuide(Ref<BaseEntity> owner, int guide);  // in place of the one before; none without a tree
  static bool HasGuide() { return bool(Instance()->currentGuide_); }  // lasting
  static void StopCurrentGuide();  // until another one is due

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
