// The quest tracker: the listed quests, and the effects of a tap.
#include "behaviour/links/hyperlink_manager.h"
#include "hud/tracker/task_runner.h"
#include "hud/tracker/tracked_tasks.h"
#include "services/tasks/task_flow.h"
#include "tests/hud/hud.h"

namespace {
struct TrackerTest : HudTest {
  TrackerTest() {
    scene->SetConfigID(1001);
    HyperlinkManager::CreateInstance();
    Said();
  }
  void Row(const char* record, RecordRow values) {
    object->AddRecordRow(record, object->GetRecordRowNum(record), std::move(values));
  }
  void Accepted(int task, int line, int status = 0) {
    Row("TaskAccepted", {task, line, 0, 1001, 0, 1001, 5002, status});
  }
  void Prepared(int task, int line, int status = -2) { Row("TaskPrepared", {task, line, status}); }
  void Step(int task, int kind, int type = 0) { Row("TaskRecord", {task, kind, type, "6001", "1001", 0, 3, 0}); }
  void Forget() {
    for (const char* record : {"TaskAccepted", "TaskPrepared", "TaskRecord", "TaskLoop", "ActiveInfo"})
      object->ClearRecord(record);
  }
};
using List = std::vector<int>;
}  // namespace

TEST_F(TrackerTest, ListsEveryLineInItsPlace) {
  TrackedTasks tasks;
  for (int line : {8, 3, 2, 7, 1, 9, 5, 4, 6}) Accepted(1000 + line, line);
  Prepared(102, 1);
  Prepared(106, 3);
  Prepared(109, 2);
  Prepared(4711, 3);
  tasks.Rebuild();
  EXPECT_EQ(tasks.All(), (List{1006, 1004, 1005, 1009, 1001, 102, 1007, 1002, 1003, 106, 1008}));

  tasks.MoveUp(1002, 0);
  EXPECT_EQ(tasks.At(0), 1002);
  tasks.MoveUp(1003, 1002);
  EXPECT_EQ(tasks.At(1), 1003) << "the selected one stays on top";
  const List before = tasks.All();
  tasks.MoveUp(4711, 0);
  EXPECT_EQ(tasks.All(), before) << "nothing vanishes for a task that is not listed";
}

TEST_F(TrackerTest, AStepIsKnownWhileItsRowsComeAndGo) {
  constexpr int hunts = 106;
  Prepared(hunts, 3);
  ASSERT_TRUE(TaskBook::Find(hunts)->taskTarget);
  object->ClearRecord("TaskPrepared");
  EXPECT_FALSE(TaskBook::Find(hunts));
  Accepted(hunts, 3);
  EXPECT_EQ(TaskBook::Find(hunts)->taskTarget->taskType, int(TaskType::TASKTYPE_HUNT));
}

TEST_F(TrackerTest, InvitesToLoopsThatAreOpen) {
  constexpr int bounties = 8001001, spying = 8001018;
  struct Case {
    bool isOpen, isAccepted, isOver;
    List listed;
  } cases[] = {{true, false, false, {TrackedTasks::Bounty, TrackedTasks::Spy}}, {false, false, false, {}},
      {true, true, false, {3000, TrackedTasks::Spy}}, {true, false, true, {TrackedTasks::Spy}}};
  for (const Case& c : cases) {
    Forget();
    Row("ActiveInfo", {bounties, 0, int(c.isOpen), 0});
    Row("ActiveInfo", {spying, 0, int(c.isOpen), 0});
    Row("TaskLoop", {3000, 5, 20, 1, 5, c.isOver ? 1 : -2, 0});
    if (c.isAccepted) Accepted(3000, 5);
    TrackedTasks tasks;
    tasks.Rebuild();
    EXPECT_EQ(tasks.All(), c.listed);
  }
}

TEST_F(TrackerTest, ATapDoesWhatTheStepAsksFor) {
  constexpr int fromElsewhere = 109, endsByItself = 123, byTheWay = 201, talks = 102, hunts = 106;
  Accepted(endsByItself, 1, 1);
  Accepted(fromElsewhere, 1, 1);
  Prepared(byTheWay, 2);
  Accepted(talks, 1, 1);
  Accepted(hunts, 1);
  struct Case {
    int task;
    std::string said;
    bool walks;
  } cases[] = {{endsByItself, "TASK_CONFIRM_SUBMIT 123 0", false}, {byTheWay, "", false},
      {fromElsewhere, "SWITCH_SCENE 1002", false}, {hunts, "", false}, {talks, "", true}};
  for (auto& [task, said, walks] : cases) {
    TaskRunner::Run(task, true);
    EXPECT_EQ(Said().substr(0, 25), said) << task;
    EXPECT_EQ(player->IsAutoMoving(), walks) << task;
  }
  Step(hunts, 1);
  TaskRunner::Run(hunts, true);
  EXPECT_TRUE(player->IsAutoMoving()) << "now there is a step";
}

TEST_F(TrackerTest, WhatWaitsForTheEndOfAnInstanceIsForOneRole) {
  for (const int64_t next : {1, 2}) {
    object->SetPropLong("RGuid", 1);
    TaskFlow::State().Defer(106, 0);
    object->SetPropLong("RGuid", next);
    EXPECT_EQ(TaskFlow::State().TakeDeferred().task, next == 1 ? 106 : 0);
  }
}

TEST_F(TrackerTest, LinksRestWhileATaskIsBoughtOff) {
  EXPECT_FALSE(TaskFlow::IsFinishImmediately());
  TaskFlow::FinishImmediately();
  EXPECT_TRUE(TaskFlow::IsFinishImmediately());
  Run(3.5f);
  EXPECT_FALSE(TaskFlow::IsFinishImmediately()) << "the server may have refused";
}
