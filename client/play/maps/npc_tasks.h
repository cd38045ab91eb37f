#pragma once
#include <map>

#include "net/net_object.h"

// A task that somebody has for the player, or waits to get back.
struct TaskMes {
  int taskID = 0, npcID = 0, sceneID = 0;
  int status = 0;     // 1: done; 0: begun; -2: can be accepted
  int otherTask = 0;  // 1: there are more of them
};

// Which task decides the mark and the talk of each of those people. It is worked out from the player's records once in a
// scene, and then follows their changes person by person.
class NpcTasks {
 public:
  using Changes = NetObjectRecordChangeTypes;

  void GetTotalRec(Ref<NetObject> player);  // begins anew
  const TaskMes* Find(int npc) const;       // none when there is nothing

  // For a change of the records; they answer whose mark may be another one now, or 0.
  int TaskRecChange(Changes change, int row, int column, const Variant& before);
  int TaskPrepareRecChange(Changes change, int row, const Variant& before);

 private:
  using ByNpc = std::map<int, TaskMes>;
  void GetAcceptTaskRec(int npc = 0);  // of everybody, or of that one
  void GetPreparedRec(int npc = 0);
  void AddAccepted(const TaskMes& task);
  void AddPrepared(const TaskMes& task);
  void ChangeTotalRec(int npc);

  Ref<NetObject> player_;
  ByNpc TaskAcceptDic_, PrepareTaskDic_, NPCStatusDic_;
  bool reGetNPCStatus_ = false;  // the next accepted task of somebody counts, whatever decided before
};
