/*
 * Keeps three tables by NPC: accepted quests, offered quests, and the one quest of either kind
 * that is shown. GetTotalRec must run first, as it sets the player and fills all three. After
 * that, each change of a record updates the accepted or offered entry of one NPC, and
 * ChangeTotalRec then decides anew what that NPC shows. A done quest goes before an offered one,
 * and GetTotalRec puts an offered one before an accepted one that isn't done.
 */
#include "play/maps/npc_tasks.h"

#include "net/net_object_manager.h"
#include "records/tasks.h"
#include "tables/tasks.h"

// A removed row can't be read from the record any more, so its quest comes from the first column
// of the old values. 0 if there are none.
static int RemovedTask(const Variant& before) {
  auto row = before.GetObject<Box<RecordRow>>();
  return row && !row->value.empty() ? row->value[0].GetInt() : 0;
}

const TaskMes* NpcTasks::Find(int npc) const {
  auto found = NPCStatusDic_.find(npc);
  return found == NPCStatusDic_.end() ? nullptr : &found->second;
}

// ---- reading all quests

// If an NPC has several accepted quests, the one with the highest status counts.
void NpcTasks::AddAccepted(const TaskMes& task) {
  auto [known, isNew] = TaskAcceptDic_.emplace(task.npcID, task);
  if (isNew) return;
  if (known->second.status < task.status) known->second = task;
  // Set after the copy above, which would otherwise reset it. If quest 5 with status 0 meets quest
  // 8 with status 1, quest 8 stays, marked as one of several.
  known->second.otherTask = 1;
}
// If an NPC offers several quests, the first one counts.
void NpcTasks::AddPrepared(const TaskMes& task) {
  auto [known, isNew] = PrepareTaskDic_.emplace(task.npcID, task);
  if (!isNew) known->second.otherTask = 1;
}

// To read one NPC again, erase its entry first, or the old quest would compete with the ones read
// here.
void NpcTasks::GetAcceptTaskRec(int npc) {
  const int scene = NetObjectManager::Scene()->ConfigID();
  for (const AcceptedTasks& its : AcceptedTasks::Of(player_))
    if (FindTask(its.task) && its.submitScene == scene && (npc == 0 || npc == its.submitNpc))
      AddAccepted({its.task, its.submitNpc, its.submitScene, its.status});
}
void NpcTasks::GetPreparedRec(int npc) {
  for (const PreparedTasks& its : PreparedTasks::Of(player_))
    if (auto task = FindTask(its.task); task && (npc == 0 || npc == task->AcceptNPC))
      AddPrepared({its.task, task->AcceptNPC, task->AcceptScene, its.status});
}

void NpcTasks::GetTotalRec(Ref<NetObject> player) {
  player_ = std::move(player);
  TaskAcceptDic_.clear();
  PrepareTaskDic_.clear();
  GetAcceptTaskRec();
  GetPreparedRec();
  NPCStatusDic_ = TaskAcceptDic_;
  for (auto& [npc, task] : PrepareTaskDic_)
    if (auto [known, isNew] = NPCStatusDic_.emplace(npc, task); !isNew && known->second.status != 1)
      known->second = task;
}

// ---- following changes

int NpcTasks::TaskRecChange(Changes change, int row, int column, const Variant& before) {
  if (change != Changes::AddRow && change != Changes::SetValue && change != Changes::RemoveRow) return 0;
  const AcceptedTasks its = change == Changes::RemoveRow ? AcceptedTasks() : AcceptedTasks::Of(player_)[row];
  auto task = FindTask(change == Changes::RemoveRow ? RemovedTask(before) : its.task);
  if (!task) return 0;
  const int npc = task->SubmitNPC;
  auto known = TaskAcceptDic_.find(npc);
  if (change == Changes::AddRow) {
    AddAccepted({task->ID, npc, task->SubmitScene, its.status});
  } else if (change == Changes::SetValue) {
    // Other columns of an accepted quest don't affect the mark.
    if (column != AcceptedTasks::Column(&AcceptedTasks::status)) return 0;
    if (known != TaskAcceptDic_.end()) {
      TaskMes& mes = known->second;
      // A single quest takes any new status, even a lower one. With several, the change may
      // concern a quest other than the stored one, so only a higher status takes over.
      if (mes.otherTask == 0) mes.status = its.status;
      else if (its.status > mes.status) {
        mes.status = its.status;
        mes.taskID = task->ID;
      }
    }
  } else {
    if (known == TaskAcceptDic_.end()) return 0;
    const bool hadMore = known->second.otherTask == 1;
    TaskAcceptDic_.erase(known);
    if (hadMore) {
      GetAcceptTaskRec(npc);
      // Without this, ChangeTotalRec could keep showing the removed quest, because a shown status
      // of 1 isn't replaced otherwise.
      reGetNPCStatus_ = true;
    }
  }
  ChangeTotalRec(npc);
  return npc;
}

int NpcTasks::TaskPrepareRecChange(Changes change, int row, const Variant& before) {
  if (change != Changes::AddRow && change != Changes::RemoveRow) return 0;
  const bool isNew = change == Changes::AddRow;
  const PreparedTasks its = isNew ? PreparedTasks::Of(player_)[row] : PreparedTasks();
  auto task = FindTask(isNew ? its.task : RemovedTask(before));
  if (!task) return 0;
  const int npc = task->AcceptNPC;
  if (isNew) {
    AddPrepared({task->ID, npc, task->AcceptScene, its.status});
  } else if (auto known = PrepareTaskDic_.find(npc); known != PrepareTaskDic_.end()) {
    const bool hadMore = known->second.otherTask == 1;
    PrepareTaskDic_.erase(known);
    // The entry keeps just one quest, so the others have to be read from the record again.
    if (hadMore) GetPreparedRec(npc);
  }
  ChangeTotalRec(npc);
  return npc;
}

void NpcTasks::ChangeTotalRec(int npc) {
  auto accepted = TaskAcceptDic_.find(npc), shown = NPCStatusDic_.find(npc);
  const auto prepared = PrepareTaskDic_.find(npc);
  if (accepted != TaskAcceptDic_.end()) {
    const TaskMes& task = accepted->second;
    if (shown == NPCStatusDic_.end()) {
      NPCStatusDic_[npc] = task;
      return;
    }
    const int decides = shown->second.status;
    // An offered quest (-2) gives way to one that isn't done only when nothing is on offer any
    // more. If a quest is accepted and its new row arrives before the offer is removed, the second
    // change makes the switch.
    const bool isBetter = task.status == 1 || (decides == -2 && prepared == PrepareTaskDic_.end());
    // The exchange stands first so that the flag is cleared even if the other condition would do.
    if (std::exchange(reGetNPCStatus_, false) || (decides != 1 && isBetter)) shown->second = task;
  } else if (prepared != PrepareTaskDic_.end()) {
    NPCStatusDic_[npc] = prepared->second;
  } else if (shown != NPCStatusDic_.end()) {
    NPCStatusDic_.erase(shown);
  }
}
