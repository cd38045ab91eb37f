#pragma once  // To know whether the quests of a line repeat, with several a day: ComesInLoops
#include "tables/tasks.h"

constexpr bool ComesInLoops(int line) {
  using enum TaskLineType;
  return line == int(TASK_LINE_GUILDLINE) || line == int(TASK_LINE_BOUNTYLINE) || line == int(TASK_LINE_SPY);
}
