#pragma once  // To know the prices of buffs against the common enemy: InspireWorldChallengeCfgLoader
// To know the gear that is recommended for a duel: FightRecCfg
// To know the bonuses of season rings: SeasonRingPropCfgLoader
// To know the prices in the hall of souls: PriceOf
#include "core/config/loader_of.h"

struct InspireWorldChallengeCfg {
  FIELD(int, Index);  // the number of buffs bought; the price rises with it
  FIELD(float, AddBuff);  // the increase of the attack
  NAMES(std::string, Cost, "currency,count");  // "currency,amount"
};
class InspireWorldChallengeCfgLoader
    : public LoaderOf<InspireWorldChallengeCfg, "inspire_worldchallenge_cfg", &InspireWorldChallengeCfg::Index> {
 public:
  // the row for the next buff if the player has `count`; the last row if there are no more
  Row<InspireWorldChallengeCfg> GetValue(int count) const;
};

struct FightRecCfg {  // the gear and power recommended before a duel
  NAMES(int, ID, "event");  // the event's rule
  FIELD(int, ProposalAtk);
  FIELD(int, ProposalDef);
  NAMES(std::vector<std::string>, proposalEquip1, "thing;");  // pieces for each profession
  NAMES(std::vector<std::string>, proposalEquip2, "thing;");
  NAMES(std::vector<std::string>, proposalEquip3, "thing;");
  std::vector<int> EquipFor(int profession) const;
};
class FightRecCfgLoader : public LoaderOf<FightRecCfg, "skillclone_prompt_cfg"> {
 public:
  Row<FightRecCfg> GetValue(int key) const { return GetConfig(key); }
};

struct SeasonRingPropCfg {
  NAMES(int, Seasen, "skillclone_fight_cfg");  // the ring: its row in "skillclone_fight_cfg"
  FIELD(std::string, Rank);  // the rank that gives this bonus
  NAMES(std::vector<int64_t>, ProPLong, "bonus;");
};
class SeasonRingPropCfgLoader : public GroupsOf<SeasonRingPropCfg, "seasonring_prop_cfg", &SeasonRingPropCfg::Seasen> {
 public:
  using GroupsOf::GetConfig;
  Row<SeasonRingPropCfg> GetConfig(int ring, std::string_view rank) const;
};

// Gold calls guardians in the hall of souls: one, all that are missing, or golden ones.
enum class GuardianHelp { One, All, Golden };
int PriceOf(GuardianHelp help);  // in gold
