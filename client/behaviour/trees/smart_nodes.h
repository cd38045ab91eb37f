#pragma once
#include "entity/players/smart_base.h"

// Nodes that run others. Each may rest between two runs; while it rests it fails, and nothing below it runs.
class SmartNodeBase : public SmartBase {
 public:
  FIELD(float, interval);  // seconds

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
  std::string waitTimeKey;  // of this very node
};

// One child after the other until one fails. It begins anew every time.
class SmartNodeSequence : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// One child after the other until one succeeds.
class SmartNodeSelector : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// All children, whatever becomes of them.
class SmartNodeParallel : public SmartNodeBase {
  bool Run(SmartArgs& args) override;
};
// All children, so many times in one frame.
class SmartNodeLoop : public SmartNodeBase {
  FIELD(int, loop_number);
  bool Run(SmartArgs& args) override;
};

// Its children are states, and one of them runs: the first until an action changes it.
class SmartNodeOpFsm : public SmartNodeBase {
 public:
  void OnEntry(SmartArgs& args) override;
  void ChangeFSM(int index, SmartArgs& args);  // nothing without such a state

 private:
  bool Run(SmartArgs& args) override;
  Ref<SmartBase> currentActiviChild;
};
