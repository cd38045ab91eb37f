#pragma once
#include "entity/skills/rule_effects.h"

// The stages of a skill that the server runs, such as its swing, its blows and its leap: each plays an action
// and effects on whoever runs it, may hide him, and may carry him somewhere.
namespace RuleFlows {
void OnServerFlowHide(int64_t host, int rule, QuickVarList& values);  // actions, leads and rushes
void OnServerFlow(int64_t host, int rule, QuickVarList& values);      // blows
void OnServerFlowTime(int64_t host, int rule, QuickVarList& values);  // only time passes

void FlowAction(int64_t host, int rule, int action, bool hides, float speed);
void FlowEffect(int64_t host, int rule, const std::vector<int>& effects);
}  // namespace RuleFlows
