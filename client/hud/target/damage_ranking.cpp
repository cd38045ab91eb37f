/*
 * Sorts a boss's damage records for a list of rows and finds a player's rank in the same sorted
 * copy, so Show has to run before RankOf.
 */
#include "hud/target/damage_ranking.h"

#include "core/texts/numbers.h"
#include "hud/role/rows_room.h"

REGISTER(PlayerDamageCell);
REGISTER(DamageRanking);

void DamageRanking::Show(const Ref<LoopVerticalScrollView>& list, NetObject& boss) {
  const size_t before = ranks_.size();
  ranks_.clear();
  for (const BossDamage& his : BossDamage::Of(boss)) ranks_.push_back(his);
  // Stable, so players with equal damage keep the order of their records.
  std::ranges::stable_sort(ranks_, std::greater(), &BossDamage::damage);
  // The ranks are complete by now, so RankOf works without a list too.
  if (!list) return;
  list->SetHandler({this, &DamageRanking::ShowRank});
  if (most_ == 0) most_ = RoomForCells(*list);
  FitToCells(*list, ranks_.size(), most_);
  if (ranks_.size() == before) list->Refresh();
  else list->Resume(int(ranks_.size()));
}

void DamageRanking::ShowRank(Ref<LoopViewPoolCell> cell, int index) {
  if (index >= int(ranks_.size())) return;
  auto& ui = cell.As<PlayerDamageCell>()->cellmanifest;
  const BossDamage& rank = ranks_[size_t(index)];
  SetText(ui.playerRank, index + 1);
  SetText(ui.playerName, PlainText(rank.name));
  SetText(ui.playerDamage, GameItemUtil::FormatMoneyToString(rank.damage, 0));
}

int DamageRanking::RankOf(std::string_view player) const {
  // Compares the recorded name, not the PlainText shown in the row.
  auto found = std::ranges::find(ranks_, player, &BossDamage::name);
  return found == ranks_.end() ? 0 : int(found - ranks_.begin()) + 1;
}
