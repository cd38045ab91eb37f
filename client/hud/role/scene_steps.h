#pragma once
#include "platform/scene/node.h"

class RuleCfg;

// Buttons of a panel by which players take a step of the event that runs in the scene. The event's rule says which:
// its "op_client_raise" nodes name them by their "path".
class SceneSteps {
 public:
  void Find(const Ref<Node>& panel, int event);  // 0, or an unknown one: there are none
  void Raise(const Ref<Node>& button);           // nothing for other buttons
  Ref<RuleCfg> Of(const Ref<Node>& button) const;  // its "op_client_raise" node, or none

 private:
  struct ClientRaiseData {
    Ref<Node> button;
    int ruleID, exeID;
    Ref<RuleCfg> step;
  };
  std::vector<ClientRaiseData> steps_;
};
