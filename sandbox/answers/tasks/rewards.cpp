/*
 * Pays for a quest that is handed in, from its row in the rewards table: silver, items and
 * experience, which the player can have doubled for gold.
 */
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/coins.h"
#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "tables/task_steps.h"

namespace sandbox {

int64_t Experience(Player& p, int formula) {
  const int level = p.Get(prop::Level);
  return int64_t(FormulaParserManager::CalcFormula(
      {{"Level", float(level)}}, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(formula, level)));
}

void PayFor(Player& p, int task, bool isDoubled) {
  p.Send(TaskDone{.task = task});
  auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(task);
  if (!pack) return;
  // False at levels that have no experience to gain for a next one. Doubling then costs nothing,
  // because isTwice stays false.
  const bool learns =
      pack->Exp > 0 && ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(p.Get(prop::Level)) > 0;
  const bool isTwice = isDoubled && learns && pack->CanExpDouble == 1;
  if (isTwice) PayAtOnce(p, {{Gold, HandInTask::priceOfDouble}});
  if (pack->hasItem) Give(p, {{Silver, pack->itemCount}});
  Amounts things;
  // A prop of 0 or less is for all roles, others only for the role with that key.
  for (auto& thing : pack->itemCfg)
    if (thing.prop <= 0 || thing.prop == p.Get(prop::RoleKey)) things.emplace_back(InPurse(thing.cfg), thing.count);
  if (!things.empty()) Reward(p, things);
  if (pack->Exp > 0) GainExperience(p, Experience(p, pack->Exp) * (isTwice ? 2 : 1));
}

}  // namespace sandbox
