#pragma once
#include "net/net_object.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// Who has hurt a boss most, by the boss's record "be_damage_rec". Stands on the list's node.

struct PlayerDamageData {
  int64_t playerGUID = 0;
  std::string playerName;
  int64_t playerDamage = 0;
};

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
  const std::vector<PlayerDamageData>& Ranks() const { return ranks_; }  // the first is the strongest
  int RankOf(std::string_view player) const;  // from 1 on; 0: he has not hurt it

 private:
  void ShowRank(Ref<LoopViewPoolCell> cell, int index);
  std::vector<PlayerDamageData> ranks_;
};
