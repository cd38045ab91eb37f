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
  void OnPathFindingCallBack(Ref<BaseEntity> self, bool complete);
  void SendSoon();
  void SendCustom();

  Ref<BaseEntity> m_clickNpcEntity_;  // whom he walks to or speaks with
};
