/*
 * Turns a quest's reward row into a list of prizes and shows them in the cells of a scroll view.
 * TaskPrizeList keeps the list, because the view asks for its cells by index, and builds it again
 * when the player's level changes, since the experience depends on it.
 */
#include "services/tasks/task_prizes.h"

#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "tables/formula_parser.h"
#include "tables/task_steps.h"
#include "ui/items/quality.h"

REGISTER(TaskReceivePrizeItemCell);
REGISTER(TaskMainPrizeItemCell);

int64_t TaskExperience(int formula) {
  Ref<NetObject> player = MainPlayer();
  return int64_t(FormulaParserManager::CalcFormula(
      player, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(formula, player->Get(prop::Level))));
}

std::optional<std::vector<ItemPrizeInfo>> TaskPrizes(int task, std::string_view kind) {
  constexpr int coins = 20882000, experience = 20280005;
  auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(task);
  Ref<NetObject> player = MainPlayer();
  // Must come before TaskExperience, which reads the player's level.
  if (!pack || !player) return {};
  std::vector<ItemPrizeInfo> prizes;
  if (pack->hasItem) prizes.push_back({"Capital", coins, pack->itemLongCount});
  if (pack->Exp > 0) prizes.push_back({"Exp", experience, TaskExperience(pack->Exp)});
  // An entry with `prop` 0 or below is for everybody. Otherwise it must equal the player's
  // property: if that is 2, an entry with 3 is left out.
  for (auto& entry : pack->itemCfg)
    if (entry.prop <= 0 || entry.prop == player->GetPropInt(kind)) prizes.push_back({"Item", entry.cfg, entry.count});
  return prizes;
}

static ItemLook LookOf(const ItemPrizeInfo& prize) {
  // For money and experience, `itemCfg` itself is the name of the picture.
  return prize.itemType == "Item" ? FindLook(prize.itemCfg) : ItemLook{.photo = std::to_string(prize.itemCfg)};
}
void TaskPrizeCell::Show(const ItemPrizeInfo& prize) {
  FillSlot({ui.icon, ui.bg, ui.frame, ui.number}, LookOf(prize),
      prize.itemType == "Item" ? std::to_string(prize.itemCount)
                               : GameItemUtil::FormatMoneyToString(prize.itemCount, 0));
}

void TaskReceivePrizeItemCell::Init() {
  TaskPrizeCell::Init();
  ReadManifest(rank_);
}
void TaskReceivePrizeItemCell::Show(const ItemPrizeInfo& prize) {
  TaskPrizeCell::Show(prize);
  if (rank_.rankLevel) SetEquipRankNum({rank_.rankLevel->node}, LookOf(prize).rank);
}

bool TaskPrizeList::Show(const Ref<LoopScrollView>& list, int task, std::string_view kind) {
  // `kind` is copied into a string, because the lambda runs again after the caller's text may be
  // gone.
  const auto show = [this, list, task, kind = std::string(kind)] {
    const auto prizes = TaskPrizes(task, kind);
    ShowAll(list, prizes.value_or(std::vector<ItemPrizeInfo>()));
    return bool(prizes);
  };
  // Without this, a new level would bring back the rewards of the quest shown before.
  level_.EndAll();
  if (MainPlayer()) level_.Listen(MainPlayer(), prop::Level, {this, [show] { show(); }});
  return show();
}
void TaskPrizeList::ShowAll(const Ref<LoopScrollView>& list, std::vector<ItemPrizeInfo> prizes) {
  prizes_ = std::move(prizes);
  if (!list) return;
  list->SetHandler({this, &TaskPrizeList::ShowPrize});
  list->Resume(int(prizes_.size()));
}
void TaskPrizeList::ShowPrize(Ref<LoopViewPoolCell> cell, int index) {
  // A negative index becomes a huge size_t, so one comparison covers both ends.
  if (size_t(index) < prizes_.size()) cell.As<TaskPrizeCell>()->Show(prizes_[size_t(index)]);
}
