#pragma once
#include "platform/scene/manager.h"

class BaseEntity;
struct NpcCfg;

// Handles taps on NPCs. An enemy becomes the target. If the NPC talks, is gathered or provides a service, the player
// walks there first.
class NpcTouch : public ManagerTemplate<NpcTouch> {
 public:
  static void Touch(Ref<BaseEntity> npc, Ref<BaseEntity> self);

 private:
  void Approach(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self);
  void OnPathFindingCallBack(Ref<BaseEntity> self, bool complete);
  void SendSoon();
  Routine SendCustom(Ref<BaseEntity> npc);

  Ref<BaseEntity> clickNpcEntity_;  // the NPC that the player walks to or talks with
};
