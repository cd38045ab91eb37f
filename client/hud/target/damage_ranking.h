#pragma once
#include "records/bosses.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// Who has hurt a boss most. Stands on the list's node.

struct PlayerDamageCellManifest {
  WIDGET(Text, playerRank);
  WIDGET(Text, playerName);
  WIDGET(Text, playerDamage);
};
class PlayerDamageCell : public LoopViewPoolCell {
 public:
  PlayerDamageCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};

class DamageRanking : public Component {
 public:
  void Show(const Ref<LoopVerticalScrollView>& list, NetObject& boss);
  const std::vector<BossDamage>& Ranks() const { return ranks_; }  // the first is the strongest
  int RankOf(std::string_view player) const;  // from 1 on; 0: he has not hurt it

 private:
  void ShowRank(Ref<LoopViewPoolCell> cell, int index);
  std::vector<BossDamage> ranks_;
  size_t most_ = 0;  // rows that the sheet has room for
};
