#pragma once
#include "platform/scene/manager.h"

class BaseEntity;
struct NpcCfg;

// A tap on somebody who is no player: an enemy is chosen as the target; to one who talks, gathers or does
// something special for the player, he walks up first.
class NpcTouch : public ManagerTemplate<NpcTouch> {
 public:
  static void Touch(Ref<BaseEntity> npc, Ref<BaseEntity> self);

 private:
  void Approach(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self);
  void OnPathFindingCallBack(Ref<BaseEntity> self, bool arrived);
  void Meet(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self);
  void SendCustom();

  Ref<BaseEntity> clickNpcEntity_;  // whom the player walks to or talks with
  bool follows_ = false;            // for the second time
};
