#include "hud/target/damage_ranking.h"

#include "core/texts/numbers.h"
#include "hud/role/rows_room.h"

REGISTER(PlayerDamageCell);
REGISTER(DamageRanking);

void DamageRanking::Show(const Ref<LoopVerticalScrollView>& list, NetObject& boss) {
  constexpr const char* record = "be_damage_rec";
  const size_t before = ranks_.size();
  ranks_.clear();
  for (int row = 0; row < boss.GetRecordRowNum(record); ++row)
    if (boss.GetRecordValue(record, row, 0).IsValid())
      ranks_.push_back({boss.GetRecordValue(record, row, 0).GetInt64(), boss.GetRecordValue(record, row, 1).GetString(),
          boss.GetRecordValue(record, row, 2).GetInt64()});
  std::ranges::stable_sort(ranks_, std::greater(), &PlayerDamageData::playerDamage);
  if (!list) return;
  list->SetHandler({this, &DamageRanking::ShowRank});
  FitToCells(*list, ranks_.size(), 5);
  if (ranks_.size() == before) list->Refresh();
  else list->Resume(int(ranks_.size()));
}

void DamageRanking::ShowRank(Ref<LoopViewPoolCell> cell, int index) {
  if (index >= int(ranks_.size())) return;
  auto& ui = cell.As<PlayerDamageCell>()->cellmanifest;
  const PlayerDamageData& rank = ranks_[size_t(index)];
  SetText(ui.playerRank, index + 1);
  SetText(ui.playerName, PlainText(rank.playerName));
  SetText(ui.playerDamage, GameItemUtil::FormatMoneyToString(rank.playerDamage, 0));
}

int DamageRanking::RankOf(std::string_view player) const {
  auto found = std::ranges::find(ranks_, player, &PlayerDamageData::playerName);
  return found == ranks_.end() ? 0 : int(found - ranks_.begin()) + 1;
}
