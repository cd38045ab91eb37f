#pragma once  // To know a task, who gives it and what it asks for: FindTask
#include "base/enum_names.h"
#include "core/config/loader_of.h"

ENUM(TaskLineType, TASK_LINE_OTHER, TASK_LINE_MAINLINE, TASK_LINE_BRANCHLINE, TASK_LINE_BRANCHLOOPLINE,
    TASK_LINE_GUILDLINE, TASK_LINE_BOUNTYLINE, TASK_LINE_TRANSFERLINE, TASK_LINE_ESCORT, TASK_LINE_DAYTASK,
    TASK_LINE_SPY);

ENUM(TaskType, TASKTYPE_OTHER, TASKTYPE_HUNT, TASKTYPE_COLLECT, TASKTYPE_INTERACTIVE, TASKTYPE_CUSTOM,
    TASKTYPE_ESCORT = 6, TASKTYPE_MAX);

// What is always the same about a task; how far the player is with it stands in his records.
struct TaskMainCfg {
  FIELD(int, ID);
  FIELD(int, Line);
  FIELD(int, Type);
  FIELD(std::string, Name);
  FIELD(int, AcceptScene);        // who gives it, and where
  FIELD(int, AcceptNPC);
  FIELD(int, AcceptHrefevent);    // runs once it is accepted
  FIELD(int, IsAcceptHrefevent);
  FIELD(int, IsAcceptStory);
  FIELD(int, SubmitScene);        // who takes it back
  FIELD(int, SubmitNPC);
  FIELD(int, SubmitHrefevent);
  FIELD(int, IsSubmitHrefevent);
  FIELD(int, IsSubmitStory);
  FIELD(int, AcceptTransmitHrefevent);
  FIELD(int, SubmitTransmitHrefevent);
  FIELD(int, CanTransmitHrefevent);
  FIELD(int, MinJoinLevel);
  FIELD(int, MaxJoinLevel);
  FIELD(int, ShowLevel);
  FIELD(int, PreTask);
  FIELD(int, NectTask);
  FIELD(int, Relation);           // the task whose texts it uses; 0: its own
  FIELD(std::string, PlayMovie);
  FIELD(std::string, showchapter);
  FIELD(int, IsSubmitSelf);
  FIELD(std::vector<std::string>, chapterInfo);  // the parts of showchapter

  void Init();
};
class TaskMainCfgLoader : public LoaderOf<TaskMainCfg, "task_main_cfg", &TaskMainCfg::ID, TableFormat::Plain> {
 public:
  Row<TaskMainCfg> GetValue(int task) const { return GetConfig(task); }
};
inline Row<TaskMainCfg> FindTask(int task) { return ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); }

// The chain of rings: each is won in an event.
struct RingMainCfg {
  FIELD(int, ID);
  FIELD(int, Name);
  FIELD(int, NeedTaskID);
  FIELD(int, SkillPoint);
  FIELD(int, NextID);
  FIELD(int, NeedEventID);   // of the skill challenges
  FIELD(int, ClickHrefevent);
  FIELD(std::string, SkillIcon);
  FIELD(std::string, TitleContent);
};
class RingMainCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<RingMainCfg>("ring_main_cfg", {this, &RingMainCfgLoader::ReadRow}); }
  Row<RingMainCfg> GetConfig(int ring) const { return rows_.Find(ring); }
  int GetRingCount() const { return rows_.Count(); }

 private:
  void ReadRow(RingMainCfg& row) { rows_.Add(row.ID, std::move(row)); }
  TableOf<int, RingMainCfg> rows_;
};
