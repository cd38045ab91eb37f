/*
 * Turns the steps of an event's rule into a list of buttons, which Raise and Of then search. Find
 * starts the list anew, so an unknown event leaves it empty.
 */
#include "hud/role/scene_steps.h"

#include "net/network_manager.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/rules.h"

void SceneSteps::Find(const Ref<Node>& panel, int event) {
  steps_.clear();
  Ref<RuleCfg> rule = event > 0 ? FindRule(event) : nullptr;
  if (!rule) return;
  for (auto& step : rule->RecursiveFindChildByExecute("op_client_raise")) {
    const std::string& path = step->GetProp("path");
    // Steps without a path, or whose path isn't found on the panel, are left out.
    if (Ref<Node> button = path.empty() ? nullptr : panel->Find(path))
      steps_.push_back({button, rule->ID, step->ID, step});
  }
}

Ref<RuleCfg> SceneSteps::Of(const Ref<Node>& button) const {
  // Compares the node itself and takes the first match. Raise goes by IsBelow instead and sends an
  // event for every step that matches.
  const auto found = std::ranges::find(steps_, button, &ClientRaiseData::button);
  return found == steps_.end() ? nullptr : found->step;
}
void SceneSteps::Raise(const Ref<Node>& button) {
  for (auto& step : steps_)
    if (button->IsBelow(step.button.get())) Send(RaiseEvent{.event = step.ruleID, .step = step.exeID});
}
