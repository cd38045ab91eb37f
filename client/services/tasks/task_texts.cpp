/*
 * Builds the texts of quests from language keys, which are a prefix and a quest's ID, and fills
 * their placeholders. Step takes its values from the player's records, ComingStep from the tables.
 * Both choose by the kind of step and share OwnStep for custom goals, whose placeholders differ
 * from goal to goal.
 */
#include "services/tasks/task_texts.h"

#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "records/equipment.h"
#include "tables/task_steps.h"

namespace TaskTexts {
static std::string Text(std::string_view key, int id) {
  return GameItemUtil::GetLanguage(std::string(key) + std::to_string(id));
}

// Follows one reference and no further: if quest 5 refers to 3 and 3 refers to 2, quest 5 uses the
// texts of 3.
int KeyOf(int task) {
  Row<TaskMainCfg> row = FindTask(task);
  return row && row->Relation >= 1 ? row->Relation : task;
}
std::string Name(int task) { return Text("event_name_", KeyOf(task)); }
std::string Talk(int task) { return Text("event_test_", KeyOf(task)); }
std::string Format(int task) { return Text("event_task_", KeyOf(task)); }
std::string Level(const TaskMainCfg& task) {
  // A ShowLevel of 1 or more hides the real minimum: 80 is shown even if MinJoinLevel is 75.
  return std::to_string(task.ShowLevel >= 1 ? task.ShowLevel : task.MinJoinLevel);
}

static std::string NameOf(const std::string& configId, std::string_view color) {
  return "<color=" + std::string(color) + ">" + GameItemUtil::GetLanguage("name_" + configId) + "</color>";
}

// Returns the text of a step for goals with their own texts.
static std::string OwnStep(int task, int kind, int done, int total) {
  constexpr int powerGoal = 19;
  const std::string format = Format(task);
  Ref<NetObject> player = MainPlayer();
  auto filled = [&](const std::vector<Variant>& values) {
    return GameItemUtil::FormatStringByLanguage(format, values);
  };
  if (kind == powerGoal) {
    auto row = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
    const std::string goal = GameItemUtil::FormatMoneyToString(row ? ParseInt(row->Argments) : 0, 0),
                      power = player->GetPropToString(prop::FightPower);
    // The player's power loses its last four digits, so 1234567 becomes "123", and four digits or
    // fewer become "0". The goal is passed twice, for placeholders {0} and {2}.
    return filled({goal, power.size() > 4 ? power.substr(0, power.size() - 4) : "0", goal});
  }
  if (task == 6203) {
    // The progress is counted here from the levels of all parts, not taken from `done`: a sum of
    // 120 appends "(120/450)". The leading :: is needed, since TaskTexts::Format would hide the
    // general function.
    int sum = 0;
    for (const PartLevels& part : PartLevels::Of(player)) sum += part.level;
    return format + ::Format("(<color=#008000>{0}</color>/{1})", {sum, 450});
  }
  if (task == 6304) return filled({done, total, player->Get(prop::Level)});
  if (task == 7001 || task == 7102) return filled({done, total});
  // The texts for these kinds get the progress alone, without a total.
  for (int counted : {24, 40, 14, 29})
    if (kind == counted) return filled({done});
  return format;
}

std::string Step(const TaskProInfo& task, std::string_view color) {
  if (!task.taskTarget) return "";
  const TaskRecordInfo& step = *task.taskTarget;
  constexpr int NamesTarget = 1;
  const std::string format = Format(step.taskID);
  switch (TaskType(step.taskType)) {
    case TaskType::TASKTYPE_HUNT:
    case TaskType::TASKTYPE_COLLECT:
      return GameItemUtil::FormatStringByLanguage(
          format, {NameOf(step.keyTarget, color), step.cur_schedule, step.total_schedule});
    case TaskType::TASKTYPE_INTERACTIVE:
      // Subtype 1 names the target of the step. Otherwise the name is that of the NPC who takes
      // the quest back; it comes from `taskMain`, which must be set then.
      return GameItemUtil::FormatStringByLanguage(
          format, {NameOf(step.taskSubType == NamesTarget ? step.keyTarget : task.taskMain->submitNPC, color)});
    case TaskType::TASKTYPE_CUSTOM:
      return OwnStep(step.taskID, step.taskSubType, step.cur_schedule, step.total_schedule);
    default: return "";
  }
}

std::string ComingStep(int id, bool isDone, std::string_view color) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task) return "";
  // `target` holds a config ID and a count. With a count of "10" the text gets 0 and 10, or 10 and
  // 10 if `isDone`. A shorter list gives an empty text.
  auto counted = [&](const std::vector<std::string>& target) {
    if (target.size() < 2) return std::string();
    return GameItemUtil::FormatStringByLanguage(
        Format(id), {NameOf(target[0], color), isDone ? target[1] : "0", target[1]});
  };
  switch (TaskType(task->Type)) {
    case TaskType::TASKTYPE_HUNT: {
      auto step = ConfigManager::Get<TaskHuntCfgLoader>()->GetConfig(id);
      return step ? counted(step->monsterID) : "";
    }
    case TaskType::TASKTYPE_COLLECT: {
      auto step = ConfigManager::Get<TaskCollectCfgLoader>()->GetConfig(id);
      return step ? counted(step->itemID) : "";
    }
    case TaskType::TASKTYPE_INTERACTIVE: {
      auto step = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(id);
      return step ? GameItemUtil::FormatStringByLanguage(Format(id),
                        {NameOf(std::to_string(step->TalkType == 1 ? step->NPCID : task->SubmitNPC), color)})
                  : "";
    }
    case TaskType::TASKTYPE_CUSTOM: {
      auto step = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(id);
      // No progress is known from the tables, so both numbers are 0.
      return step ? OwnStep(id, step->DefineType, 0, 0) : "";
    }
    default: return "";
  }
}
}  // namespace TaskTexts
