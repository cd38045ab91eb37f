#pragma once  // To know the prices of the boss areas and the number of entries a day: BossAreas
#include <optional>

#include "tables/boss_info.h"
#include "tables/scene_kind.h"
#include "tables/vip.h"

// Three areas where bosses get angrier the longer a player stays. Client and server read the same settings.
struct BossArea {
  int page;            // the page of its bosses in "bossclone_fight_cfg"
  EventDefine kind;
  const char* domain;  // the domain of its settings in "system_cfg"
  // Properties of the player: entries used today, anger now, kills today. Without `kills`, kills aren't limited.
  const char *entries, *anger, *kills;
  ActionType moreEntries, moreKills;    // additional ones for VIPs

  int Setting(std::string_view key) const;
  bool Has(int scene) const;
  // True if the player has left before the bosses had enough. The rest of the visit is paid already.
  bool IsOpen(int angerNow) const { return angerNow > 0 && angerNow < Setting("MaxAngerValue"); }
};

struct CostInfo {
  int curCount = 0;  // the price holds up to this entry of the day
  int itemID = 0, itemCount = 0;
};

// How many victories a day bring drops from the bosses of a page.
struct FindsADay {
  const char* counted;  // the player's property that counts the victories
  int most;
  ActionType more;      // additional ones for VIPs
  const char* over;     // the text that tells the player
};

namespace BossAreas {
constexpr int GuestsFrom = 4;  // the VIP level needed for the VIP bosses, and for bosses that are met alone
constexpr int MostTired = 3;  // kills a day in the valley; after that its bosses drop nothing until midnight
std::optional<FindsADay> FindsOf(int page);  // none if there is no limit
int PageOf(int boss);                        // the page that lists the boss, or 0
const BossArea* Of(const RuleCfg& event);  // none for events elsewhere
const BossArea* OfPage(int page);
const BossArea* OfScene(int scene);
std::vector<CostInfo> CostsOf(const BossArea& area);
// None if the entry is free or has no setting.
std::optional<CostInfo> CostOfNext(const BossArea& area, int entriesUsed);
// How much a kill increases the anger of all bosses of the area, as their rules say. None for other bosses.
std::optional<int> AngerOf(int boss);
// The player level from which the bosses of a scene are shown.
int LevelFor(int scene);
}  // namespace BossAreas
