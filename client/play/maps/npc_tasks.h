#pragma once
#include <map>

#include "net/net_object.h"

// A quest that an NPC offers, or that the player hands in there.
struct TaskMes {
  int taskID = 0, npcID = 0, sceneID = 0;
  int status = 0;     // 1: done; 0: started; -2: can be accepted
  int otherTask = 0;  // 1: the NPC has more quests
};

// Finds the quest that decides an NPC's mark and dialog. Reads the player's records once per scene, and updates single
// NPCs after each change.
class NpcTasks {
 public:
  using Changes = NetObjectRecordChangeTypes;

  void GetTotalRec(Ref<NetObject> player);  // reads everything again
  const TaskMes* Find(int npc) const;       // none if the NPC has no quest

  // To be called when a record changes. Return the NPC whose mark may have changed, or 0.
  int TaskRecChange(Changes change, int row, int column, const Variant& before);
  int TaskPrepareRecChange(Changes change, int row, const Variant& before);

 private:
  using ByNpc = std::map<int, TaskMes>;
  void GetAcceptTaskRec(int npc = 0);  // 0: for all NPCs
  void GetPreparedRec(int npc = 0);
  void AddAccepted(const TaskMes& task);
  void AddPrepared(const TaskMes& task);
  void ChangeTotalRec(int npc);

  Ref<NetObject> player_;
  ByNpc TaskAcceptDic_, PrepareTaskDic_, NPCStatusDic_;
  bool reGetNPCStatus_ = false;  // the NPC's quest was removed, so another accepted one replaces it
};
