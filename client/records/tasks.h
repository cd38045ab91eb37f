#pragma once  // To know the rows of tasks: PreparedTasks, AcceptedTasks, TaskSteps, CompletedTasks, TaskLoops
#include "records/rows.h"

// What the player may take, or will with some more levels.
struct PreparedTasks : RecordOf<PreparedTasks> {
  int32_t task = 0, line = 0, status = 0;
  RECORD("TaskPrepared", task, line, status);
};

struct AcceptedTasks : RecordOf<AcceptedTasks> {
  int32_t task = 0, line = 0, server = 0;
  int32_t acceptScene = 0, acceptNpc = 0, submitScene = 0, submitNpc = 0;
  int32_t status = 0;
  RECORD("TaskAccepted", task, line, server, acceptScene, acceptNpc, submitScene, submitNpc, status);
};

// What an accepted task asks for, and how far he is with it.
struct TaskSteps : RecordOf<TaskSteps> {
  int32_t task = 0, step = 0, type = 0;  // TaskType, and its own kinds
  std::string target, scene;
  int32_t count = 0, required = 0, status = 0;
  RECORD("TaskRecord", task, step, type, target, scene, count, required, status);
};

struct CompletedTasks : RecordOf<CompletedTasks> {
  int32_t task = 0;
  RECORD("TaskCompleted", task);
};

// Tasks that come one after the other: for a guild, bounties, spying. One row a line.
struct TaskLoops : RecordOf<TaskLoops> {
  int32_t task = 0, line = 0, coins = 0, loop = 0, loops = 0, status = 0, extraStatus = 0;
  RECORD("TaskLoop", task, line, coins, loop, loops, status, extraStatus);
};
