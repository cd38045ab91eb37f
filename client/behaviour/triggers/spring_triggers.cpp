/*
 * Passes on that the main player has entered or left a trigger. One kind reports to the server,
 * and the mission kinds call MissionEventManager by name with the IDs of the event and its node
 * and the key. TriggerManager chooses the class by its registered name, which must therefore equal
 * the element name of the rule's node.
 */
#include "behaviour/triggers/trigger_manager.h"
#include "core/managers.h"
#include "net/network_manager.h"
#include "records/scenes.h"

// The triggers of a scene: what they do when the player enters or leaves them.

class OpSpringTrigger : public TriggerBase {
  void OnPlayerEnter() override { Send(RaiseSpring{.key = Key()}); }
};
class MissionTrigger : public TriggerBase {
 protected:
  void Tell(const char* operation) {
    // Reads both rules without a check, so it may only be called between InitTrigger and
    // OnTriggerDestroy.
    CallManager("MissionEventManager", operation, {eventRuleCfg_->ID, exeRuleCfg_->ID, Key()});
  }
};
class OpSpringDialogTrigger : public MissionTrigger {
  void OnPlayerEnter() override { Tell("OnDialogPosRaised"); }
};
class OpSpringGatherTrigger : public MissionTrigger {
  void OnPlayerEnter() override { Tell("OnCollectEventTriggerRaised"); }
  void OnPlayerExit() override { Tell("OnCollectEventTriggerUnraised"); }
};
REGISTER_AS(OpSpringTrigger, "op_spring");
REGISTER_AS(OpSpringDialogTrigger, "op_spring_dialog");
REGISTER_AS(OpSpringGatherTrigger, "op_spring_gather");
