#pragma once
#include "entity/players/smart_base.h"

// Nodes that run other nodes. Each can pause between two runs. During the pause it fails, and no node below it runs.
class SmartNodeBase : public SmartBase {
 public:
  FIELD(float, interval);  // the pause in seconds

  bool OnLoad(bool hasChildren) override;
  void OnEntry(SmartArgs& args) override {
    for (auto& child : childSmartList) child->OnEntry(args);
  }
  void OnLevel(SmartArgs& args) override {
    for (auto& child : childSmartList) child->OnLevel(args);
  }
  bool OnExecute(SmartArgs& args) final;

 protected:
  virtual bool Run(SmartArgs& args) = 0;

 private:
  std::string waitTimeKey_;  // unique for this node
};

// Runs its children one after the other until one fails. Begins with the first one each time.
class SmartNodeSequence : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// Runs its children one after the other until one succeeds.
class SmartNodeSelector : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// Runs all children, whatever they return.
class SmartNodeParallel : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// Runs all children several times in the same frame.
class SmartNodeLoop : public SmartNodeBase {
  FIELD(int, loop_number);
  bool Run(SmartArgs& args) override;
};

// The children are states. One of them runs: the first one until an action changes the state.
class SmartNodeOpFsm : public SmartNodeBase {
 public:
  void OnEntry(SmartArgs& args) override;
  void ChangeFSM(int index, SmartArgs& args);  // does nothing if there is no such state

 private:
  bool Run(SmartArgs& args) override;
  Ref<SmartBase> currentActiviChild_;
};
