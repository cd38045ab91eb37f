#pragma once  // To know a quest, who gives it and what it asks for: FindTask
#include "base/enum_names.h"
#include "core/config/loader_of.h"

ENUM(TaskLineType, TASK_LINE_OTHER, TASK_LINE_MAINLINE, TASK_LINE_BRANCHLINE, TASK_LINE_BRANCHLOOPLINE,
    TASK_LINE_GUILDLINE, TASK_LINE_BOUNTYLINE, TASK_LINE_TRANSFERLINE, TASK_LINE_ESCORT, TASK_LINE_DAYTASK,
    TASK_LINE_SPY);

ENUM(TaskType, TASKTYPE_OTHER, TASKTYPE_HUNT, TASKTYPE_COLLECT, TASKTYPE_INTERACTIVE, TASKTYPE_CUSTOM,
    TASKTYPE_ESCORT = 6, TASKTYPE_MAX);

// The fixed data of a quest. The player's progress is in the records.
struct TaskMainCfg {
  FIELD(int, ID);
  FIELD(int, Line);
  FIELD(int, Type);
  FIELD(std::string, Name);
  NAMES(int, AcceptScene, "scene");              // where and by whom it is given
  NAMES(int, AcceptNPC, "resident");
  NAMES(int, AcceptHrefevent, "link");           // runs when the quest is accepted
  FIELD(int, IsAcceptHrefevent);
  FIELD(int, IsAcceptStory);
  NAMES(int, SubmitScene, "scene");              // where and to whom it is handed in
  FIELD(int, SubmitNPC);
  NAMES(int, SubmitHrefevent, "link");
  FIELD(int, IsSubmitHrefevent);
  FIELD(int, IsSubmitStory);
  NAMES(int, AcceptTransmitHrefevent, "link");
  NAMES(int, SubmitTransmitHrefevent, "link");
  FIELD(int, CanTransmitHrefevent);
  NAMES(int, MinJoinLevel, "level");
  FIELD(int, MaxJoinLevel);
  FIELD(int, ShowLevel);
  NAMES(int, PreTask, "task");
  NAMES(int, NectTask, "task");
  NAMES(int, Relation, "task");                  // the quest whose texts it uses; 0: its own
  FIELD(std::string, PlayMovie);
  NAMES(std::string, showchapter, "text,");
  FIELD(int, IsSubmitSelf);
  FIELD(std::vector<std::string>, chapterInfo);  // the three parts of showchapter

  void Init();
};
class TaskMainCfgLoader : public LoaderOf<TaskMainCfg, "task_main_cfg", &TaskMainCfg::ID, TableFormat::Plain> {
 public:
  Row<TaskMainCfg> GetValue(int task) const { return GetConfig(task); }

 private:
  void ReadRow(TaskMainCfg& row) override;
};
inline Row<TaskMainCfg> FindTask(int task) { return ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); }

// The chain of rings. The player wins each ring in an event.
struct RingMainCfg {
  FIELD(int, ID);
  FIELD(int, Name);
  NAMES(int, NeedTaskID, "task");
  FIELD(int, SkillPoint);
  NAMES(int, NextID, "ring_main_cfg");
  NAMES(int, NeedEventID, "event");  // a duel of the skill challenges
  NAMES(int, ClickHrefevent, "link");
  NAMES(std::string, SkillIcon, "picture");
  NAMES(std::string, TitleContent, "text");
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
