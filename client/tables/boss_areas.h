#pragma once  // To know what entries into the boss areas cost, and how many a day there are: BossAreas
#include <optional>

#include "tables/boss_info.h"
#include "tables/scene_kind.h"
#include "tables/vip.h"

// The three lands where the bosses get angry with whoever stays. Screens and the server read the same settings.
struct BossArea {
  int page;            // of its bosses in "bossclone_fight_cfg"
  EventDefine kind;
  const char* domain;  // of its settings
  // Properties of the player: entries used today, anger now, kills today. Without `kills` there is no end to them.
  const char *entries, *anger, *kills;
  ActionType moreEntries, moreKills;    // that VIP gives

  int Setting(std::string_view key) const;
  bool Has(int scene) const;
};

struct CostInfo {
  int curCount = 0;  // up to which entry of the day it is right
  int itemID = 0, itemCount = 0;
};

// After so many victories on a day the beasts of a page leave somebody nothing more.
struct FindsADay {
  const char* counted;  // the property that counts them
  int most;
  ActionType more;      // that VIP adds
  const char* over;     // a text for him
};

namespace BossAreas {
constexpr int GuestsFrom = 4;  // the VIP level that is let into the house, and to those whom one meets alone
constexpr int MostTired = 3;  // by the beasts of the valley; whoever is so finds nothing there until midnight
std::optional<FindsADay> FindsOf(int page);  // none: there is no end to them
int PageOf(int boss);                        // that lists it; 0: it is none of the lairs
const BossArea* Of(const RuleCfg& event);  // none: it is no event of theirs
const BossArea* OfPage(int page);
const BossArea* OfScene(int scene);
std::vector<CostInfo> CostsOf(const BossArea& area);
std::optional<CostInfo> CostOfNext(const BossArea& area, int entriesUsed);  // none where the settings name nothing
// How much angrier they all get with whoever fells one of them, as the rules of these bosses have it; none: of others.
std::optional<int> AngerOf(int boss);
// From which level on one sees the bosses of a scene.
int LevelFor(int scene);
}  // namespace BossAreas
