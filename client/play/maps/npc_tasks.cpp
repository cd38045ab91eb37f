#include "play/maps/npc_tasks.h"

#include "net/net_object_manager.h"
#include "tables/tasks.h"

static Row<TaskMainCfg> TaskOf(int task) { return ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); }
static int RemovedTask(const Variant& before) {
  auto row = before.GetObject<Box<RecordRow>>();
  return row && !row->value.empty() ? row->value[0].GetInt() : 0;
}

const TaskMes* NpcTasks::Find(int npc) const {
  auto found = NPCStatusDic_.find(npc);
  return found == NPCStatusDic_.end() ? nullptr : &found->second;
}

// ---- all of it

// The higher status decides.
void NpcTasks::AddAccepted(const TaskMes& task) {
  auto [known, isNew] = TaskAcceptDic_.emplace(task.npcID, task);
  if (isNew) return;
  if (known->second.status < task.status) known->second = task;
  known->second.otherTask = 1;
}
// The first one does.
void NpcTasks::AddPrepared(const TaskMes& task) {
  auto [known, isNew] = PrepareTaskDic_.emplace(task.npcID, task);
  if (!isNew) known->second.otherTask = 1;
}

void NpcTasks::GetAcceptTaskRec(int npc) {
  const int scene = NetObjectManager::Scene()->ConfigID();
  for (int row = 0; row < player_->GetRecordRowNum(Accepted); ++row) {
    const TaskMes task{Cell(Accepted, row, 0), Cell(Accepted, row, 6), Cell(Accepted, row, 5), Cell(Accepted, row, 7)};
    if (TaskOf(task.taskID) && task.sceneID == scene && (npc == 0 || npc == task.npcID)) AddAccepted(task);
  }
}
void NpcTasks::GetPreparedRec(int npc) {
  for (int row = 0; row < player_->GetRecordRowNum(Prepared); ++row) {
    auto task = TaskOf(Cell(Prepared, row, 0));
    if (task && (npc == 0 || npc == task->AcceptNPC)) AddPrepared({task->ID, task->AcceptNPC, task->AcceptScene, Cell(Prepared, row, 2)});
  }
}

void NpcTasks::GetTotalRec() {
  TaskAcceptDic_.clear(), PrepareTaskDic_.clear();
  GetAcceptTaskRec();
  GetPreparedRec();
  NPCStatusDic_ = TaskAcceptDic_;
  for (auto& [npc, task] : PrepareTaskDic_)
    if (auto [known, isNew] = NPCStatusDic_.emplace(npc, task); !isNew && known->second.status != 1) known->second = task;
}

// ---- changes

int NpcTasks::TaskRecChange(Changes change, int row, int column, const Variant& before) {
  constexpr int StatusColumn = 7;
  if (change != Changes::AddRow && change != Changes::SetValue && change != Changes::RemoveRow) return 0;
  auto task = TaskOf(change == Changes::RemoveRow ? RemovedTask(before) : Cell(Accepted, row, 0));
  if (!task) return 0;
  const int npc = task->SubmitNPC;
  auto known = TaskAcceptDic_.find(npc);
  if (change == Changes::AddRow) {
    AddAccepted({task->ID, npc, task->SubmitScene, Cell(Accepted, row, StatusColumn)});
  } else if (known == TaskAcceptDic_.end()) {
    if (change == Changes::RemoveRow) return 0;
  } else if (change == Changes::SetValue) {
    if (column != StatusColumn) return 0;
    const int status = Cell(Accepted, row, StatusColumn);
    if (known->second.otherTask == 0) known->second.status = status;
    else if (status > known->second.status) known->second.status = status, known->second.taskID = task->ID;
  } else {
    const bool hadMore = known->second.otherTask == 1;
    TaskAcceptDic_.erase(known);
    if (hadMore) GetAcceptTaskRec(npc), reGetNPCStatus_ = true;
  }
  ChangeTotalRec(npc);
  return npc;
}

int NpcTasks::TaskPrepareRecChange(Changes change, int row, const Variant& before) {
  if (change != Changes::AddRow && change != Changes::RemoveRow) return 0;
  auto task = TaskOf(change == Changes::RemoveRow ? RemovedTask(before) : Cell(Prepared, row, 0));
  if (!task) return 0;
  const int npc = task->AcceptNPC;
  if (change == Changes::AddRow) {
    AddPrepared({task->ID, npc, task->AcceptScene, Cell(Prepared, row, 2)});
  } else if (auto known = PrepareTaskDic_.find(npc); known != PrepareTaskDic_.end()) {
    const bool hadMore = known->second.otherTask == 1;
    PrepareTaskDic_.erase(known);
    if (hadMore) GetPreparedRec(npc);
  }
  ChangeTotalRec(npc);
  return npc;
}

void NpcTasks::ChangeTotalRec(int npc) {
  auto accepted = TaskAcceptDic_.find(npc), prepared = PrepareTaskDic_.find(npc), shown = NPCStatusDic_.find(npc);
  if (accepted != TaskAcceptDic_.end()) {
    const TaskMes& task = accepted->second;
    if (shown == NPCStatusDic_.end()) NPCStatusDic_[npc] = task;
    else if (std::exchange(reGetNPCStatus_, false)) shown->second = task;
    else if (shown->second.status != 1 && (task.status == 1 || (shown->second.status == -2 && prepared == PrepareTaskDic_.end()))) shown->second = task;
  } else if (prepared != PrepareTaskDic_.end()) {
    NPCStatusDic_[npc] = prepared->second;
  } else if (shown != NPCStatusDic_.end()) {
    NPCStatusDic_.erase(shown);
  }
}
