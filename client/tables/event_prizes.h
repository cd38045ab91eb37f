#pragma once  // To know what an event costs, drops and gives by rank
#include "net/net_object.h"
#include "tables/items.h"
#include "tables/rules.h"

// What the rules of events cost and give: what panels show before one goes there.
namespace RuleUtils {
using Drops = std::vector<DropItem>;  // empty: nothing, or no such rule

int GetEventLevelLimit(const RuleCfg& event);  // from which it is open; 0: from the start
Drops GetItemCost(const RuleCfg& event);
Drops GetPersonalBossItemCost(const RuleCfg& event);
int GetBlusterTempleBossCost(const RuleCfg& raise);  // in gold
int GetPotionExpBonus(int item);                     // percent

Drops GetDropList(const RuleCfg& event);             // of an instance that has been won
const RuleCfg* PrizesOf(const RuleCfg& event);       // the node that holds them; none without any
Drops GetDropListFromRuleCfg(const RuleCfg& node);   // all that its nodes may drop
// The experience that it brings whoever sends somebody else there.
int64_t SweptExperience(const RuleCfg& event, int goldBosses, int level, const Ref<NetObject>& player = nullptr);
bool CheckBossCanDrop(const Ref<RuleCfg>& event, int level);  // lasting

// The "output" of a node that fits a value, a property of an object, or a rank; none when none does.
Ref<RuleCfg> Switch(const RuleCfg& node, int value);
Ref<RuleCfg> Switch(const RuleCfg& node, NetObject& object);
Ref<RuleCfg> OpRankingList(const RuleCfg& node, int rank);  // lasting
// of its "op_ranking_list": each limit has a prize, down to which place it goes
Drops GetRankPrize(const RuleCfg& event, int rank);

Drops GetArenaRankPrize(NetObject& object);
Drops GetArenaRankPrize(int towerLevel);
Drops GetArenaLevelPrize(const RuleCfg& event);
Drops GetFairyRankCommonPrize();  // lasting: of the main player
Drops GetFairyMailRankPrize(int rank);
std::vector<std::pair<int, Drops>> GetFairyMailPrize();  // by the last place of each, as the rule has them
Drops GetSyzfMailDrop(const RuleCfg& event, int rank);

// Comparisons as rules write them: 1 more, 2 at least, 3 less, 4 at most, 5 equal, 6 other than.
bool CompareInt(int operation, int64_t value, int64_t than);
}  // namespace RuleUtils
