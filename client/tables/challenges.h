#pragma once  // To know what courage against the common enemy costs, and help in the hall of souls, what one should bring to a duel, and what the rings of a season give
#include "core/config/loader_of.h"

struct InspireWorldChallengeCfg {
  FIELD(int, Index);  // dearer the more of them one has
  FIELD(float, AddBuff);  // of the attack
  NAMES(std::string, Cost, "currency,count");  // "currency,amount"
};
class InspireWorldChallengeCfgLoader
    : public LoaderOf<InspireWorldChallengeCfg, "inspire_worldchallenge_cfg", &InspireWorldChallengeCfg::Index> {
 public:
  // the next for who has so many; beyond the last row that one
  Row<InspireWorldChallengeCfg> GetValue(int count) const;
};

struct FightRecCfg {  // what one should have before a duel
  NAMES(int, ID, "event");  // of its rule
  FIELD(int, ProposalAtk);
  FIELD(int, ProposalDef);
  NAMES(std::vector<std::string>, proposalEquip1, "thing;");  // pieces for the professions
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
  FIELD(std::string, Rank);  // the rank for which it gives this
  NAMES(std::vector<int64_t>, ProPLong, "bonus;");
};
class SeasonRingPropCfgLoader : public GroupsOf<SeasonRingPropCfg, "seasonring_prop_cfg", &SeasonRingPropCfg::Seasen> {
 public:
  using GroupsOf::GetConfig;
  Row<SeasonRingPropCfg> GetConfig(int ring, std::string_view rank) const;
};

// The hall of souls: gold calls one guardian, all that are missing, or golden ones.
enum class GuardianHelp { One, All, Golden };
int PriceOf(GuardianHelp help);  // in gold
