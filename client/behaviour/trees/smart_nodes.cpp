/*
 * Runs the composite nodes of the behaviour trees. OnExecute in the base class handles the pause
 * and then calls Run, where each kind of node decides how its children run and what it reports.
 * The time waited is kept in the SmartArgs that are passed down the tree, but the current state of
 * the state machine is kept in the node itself.
 */
#include "behaviour/trees/smart_nodes.h"

#include "base/clock.h"

REGISTER(SmartNodeSequence);
REGISTER(SmartNodeSelector);
REGISTER(SmartNodeParallel);
REGISTER(SmartNodeLoop);
REGISTER(SmartNodeOpFsm);

bool SmartNodeBase::OnLoad(bool hasChildren) {
  static int count = 0;
  // The counter gives each loaded node its own key. Nodes that share one SmartArgs would otherwise
  // add to the same waiting time.
  waitTimeKey_ = "waitTime" + std::to_string(++count);
  return hasChildren;
}
bool SmartNodeBase::OnExecute(SmartArgs& args) {
  const float waited = args.GetArg(waitTimeKey_) + FrameClock::FrameTime();
  // With an interval of 0.1 and frames of 0.04 seconds, the sums 0.04 and 0.08 rest; 0.12 runs the
  // node and starts again from 0.
  const bool rests = waited <= interval;
  args.SetArg(waitTimeKey_, rests ? waited : 0);
  return !rests && Run(args);
}

bool SmartNodeSequence::Run(SmartArgs& args) {
  // A child that is in its pause returns false and so ends the sequence too. Without children the
  // result is true.
  return std::ranges::all_of(childSmartList, [&](auto& child) { return child->OnExecute(args); });
}
bool SmartNodeSelector::Run(SmartArgs& args) {
  // Without children the result is false.
  return std::ranges::any_of(childSmartList, [&](auto& child) { return child->OnExecute(args); });
}
bool SmartNodeParallel::Run(SmartArgs& args) {
  for (auto& child : childSmartList) child->OnExecute(args);
  return true;
}
bool SmartNodeLoop::Run(SmartArgs& args) {
  for (int i = 0; i < loop_number; ++i)
    for (auto& child : childSmartList) child->OnExecute(args);
  return loop_number >= 1;
}

void SmartNodeOpFsm::OnEntry(SmartArgs& args) {
  // leave the old state first; otherwise its conditions would no longer listen if it is also the first state
  if (Ref<SmartBase> before = std::exchange(currentActiviChild_, nullptr)) before->OnLevel(args);
  SmartNodeBase::OnEntry(args);
  ChangeFSM(0, args);
}
void SmartNodeOpFsm::ChangeFSM(int index, SmartArgs& args) {
  if (index < 0 || index >= int(childSmartList.size())) return;
  if (currentActiviChild_) currentActiviChild_->OnLevel(args);
  currentActiviChild_ = childSmartList[size_t(index)];
}
bool SmartNodeOpFsm::Run(SmartArgs& args) {
  // An action below may call ChangeFSM during this call. The local reference stays with the old
  // state, and the new one first runs the next time.
  if (Ref<SmartBase> state = currentActiviChild_) state->OnExecute(args);
  return true;
}
