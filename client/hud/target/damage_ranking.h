#pragma once
#include "records/bosses.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// The players who have dealt most damage to a boss. Add it to the list's node.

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
  const std::vector<BossDamage>& Ranks() const { return ranks_; }  // the strongest comes first
  int RankOf(std::string_view player) const;  // from 1 on; 0: the player hasn't hit the boss

 private:
  void ShowRank(Ref<LoopViewPoolCell> cell, int index);
  std::vector<BossDamage> ranks_;
  size_t most_ = 0;  // rows that the sheet has room for
};
