#pragma once
#include "entity/skills/rule_effects.h"

// The stages of a skill that the server runs, such as the swing, the hits and the leap. Each plays an animation and
// effects on the character, and may hide or move it.
namespace RuleFlows {
void OnServerFlowHide(int64_t host, int rule, QuickVarList& values);  // for actions, leads and rushes
void OnServerFlow(int64_t host, int rule, QuickVarList& values);      // for hits
void OnServerFlowTime(int64_t host, int rule, QuickVarList& values);  // for stages that only wait

void FlowAction(int64_t host, int rule, int action, bool hides, float speed);
void FlowEffect(int64_t host, int rule, const std::vector<int>& effects);
}  // namespace RuleFlows
