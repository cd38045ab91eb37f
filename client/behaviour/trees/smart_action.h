#pragma once
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"

// Base class of the actions of behaviour trees. An action runs each time its parent node runs, and fails without its
// owner.
class SmartActionBase : public SmartBase {
 public:
  bool OnExecute(SmartArgs& args) final { return args.Owner && Act(args.Owner, args); }

 protected:
  virtual bool Act(const Ref<BaseEntity>& owner, SmartArgs& args) = 0;
};
