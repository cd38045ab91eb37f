#pragma once
#include "platform/scene/node.h"

class RuleCfg;

// Buttons by which players trigger a step of the scene's event. The event's rule names them: each of its
// "op_client_raise" nodes has the "path" of a button.
class SceneSteps {
 public:
  void Find(const Ref<Node>& panel, int event);  // 0 or an unknown event: there are no such buttons
  void Raise(const Ref<Node>& button);           // does nothing for other buttons
  Ref<RuleCfg> Of(const Ref<Node>& button) const;  // the button's "op_client_raise" node, or none

 private:
  struct ClientRaiseData {
    Ref<Node> button;
    int ruleID, exeID;
    Ref<RuleCfg> step;
  };
  std::vector<ClientRaiseData> steps_;
};
