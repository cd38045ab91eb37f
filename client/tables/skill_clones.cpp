/*
 * Picks a profession's item from a duel; the first match wins.
 */
#include "tables/skill_clones.h"

REGISTER(SkillCloneCfgLoader);

int SkillCloneCfg::GetItemByProf(int profession) const {
  auto found = std::ranges::find(ItemIDs, profession, &ItemInfo::prof);
  return found == ItemIDs.end() ? 0 : found->itemID;
}
