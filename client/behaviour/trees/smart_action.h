#pragma once
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"

// Base of what behaviour trees do. It is done again at every run of the node around it, and fails without its owner.
class SmartActionBase : public SmartBase {
 public:
  bool OnExecute(SmartArgs& args) final { return args.Owner && Act(args.Owner, args); }

 protected:
  virtual bool Act(const Ref<BaseEntity>& owner, SmartArgs& args) = 0;
};
