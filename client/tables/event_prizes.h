#pragma once  // To know the price of an event: RuleUtils::GetItemCost
// To know the drops and rank rewards of an event: RuleUtils::GetDropList, RuleUtils::GetRankPrize
#include "net/net_object.h"
#include "tables/items.h"
#include "tables/rules.h"

// Prices and rewards in the rules of events, as panels show them before the player enters.
namespace RuleUtils {
using Drops = std::vector<DropItem>;  // empty if there is nothing, or no such rule

int GetEventLevelLimit(const RuleCfg& event);  // the player level needed; 0: none
Drops GetItemCost(const RuleCfg& event);
Drops GetPersonalBossItemCost(const RuleCfg& event);
int GetBlusterTempleBossCost(const RuleCfg& raise);  // in gold
int GetPotionExpBonus(int item);                     // in percent

Drops GetDropList(const RuleCfg& event);             // the drops of an instance when it has been won
const RuleCfg* PrizesOf(const RuleCfg& event);       // the node with the rewards, or none
Drops GetDropListFromRuleCfg(const RuleCfg& node);   // everything that the nodes below it may drop
// The experience for an event that the player clears without fighting.
int64_t SweptExperience(const RuleCfg& event, int goldBosses, int level, const Ref<NetObject>& player = nullptr);
bool CheckBossCanDrop(const Ref<RuleCfg>& event, int level);  // lasting

// Returns the "output" of a node for a value, a property of an object, or a rank. None if nothing matches.
Ref<RuleCfg> Switch(const RuleCfg& node, int value);
Ref<RuleCfg> Switch(const RuleCfg& node, NetObject& object);
Ref<RuleCfg> OpRankingList(const RuleCfg& node, int rank);  // lasting
// reads the "op_ranking_list" of the event: each limit is the last place that gets its reward
Drops GetRankPrize(const RuleCfg& event, int rank);

Drops GetArenaRankPrize(NetObject& object);
Drops GetArenaRankPrize(int towerLevel);
Drops GetArenaLevelPrize(const RuleCfg& event);
Drops GetFairyRankCommonPrize();  // lasting: the rewards for the main player
Drops GetFairyMailRankPrize(int rank);
// Rewards by the last place that gets them, in the order of the rule.
std::vector<std::pair<int, Drops>> GetFairyMailPrize();
Drops GetSyzfMailDrop(const RuleCfg& event, int rank);

// Compares as rules do. `operation`: 1 more, 2 at least, 3 less, 4 at most, 5 equal, 6 not equal.
bool CompareInt(int operation, int64_t value, int64_t than);
}  // namespace RuleUtils
