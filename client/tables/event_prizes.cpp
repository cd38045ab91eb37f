/*
 * Reads prices, level limits, drops and rank rewards out of the node trees of rules. Nodes are
 * found by name, and the drop IDs in them are looked up with CommonDrop. For rewards that depend
 * on a rank or level, Switch picks an output node through Choose, and CommonPrize or MailPrize
 * reads the drop below it. In these reward functions a missing node travels on as null and ends as
 * an empty list, so callers needn't check each step.
 */
#include "tables/event_prizes.h"

#include "core/helpers/convert.h"
#include "net/net_object_manager.h"
#include "tables/drops.h"
#include "tables/formula_parser.h"
#include "tables/named.h"
#include "tables/scene_kind.h"
#include "tables/task_steps.h"

namespace RuleUtils {
// Returns null beyond the end, so callers may pass an index that they haven't checked.
static Ref<RuleCfg> First(const RuleList& nodes, size_t index = 0) {
  return index < nodes.size() ? nodes[index] : nullptr;
}
static Ref<RuleCfg> FirstBelow(const Ref<RuleCfg>& node, std::string_view name) {
  return node ? First(node->RecursiveFindChildByExecute(name)) : nullptr;
}

bool CompareInt(int operation, int64_t value, int64_t than) {
  switch (operation) {
    case 1: return value > than;
    case 2: return value >= than;
    case 3: return value < than;
    case 4: return value <= than;
    case 5: return value == than;
    case 6: return value != than;
    default: return false;
  }
}

// ---- levels and prices

int GetEventLevelLimit(const RuleCfg& event) {
  const Ref<RuleCfg> entry = First(event.FindChildByExecute("condition"));
  if (entry)
    for (auto& node : entry->RecursiveFindChildByExecute("condi_prop"))
      if (const int operation = node->Int("operator_type");
          node->GetProp("prop_name") == "Level" && (operation == 1 || operation == 2))
        return node->Int("compare_value");
  return 0;
}

static Drops ItemsOf(const Ref<RuleCfg>& above, std::string_view name) {
  Drops items;
  if (above)
    for (auto& node : above->RecursiveFindChildByExecute(name))
      items.push_back({node->Int("config"), node->Int("count")});
  return items;
}
Drops GetItemCost(const RuleCfg& event) {
  return ItemsOf(First(event.RecursiveFindChildByExecute("op_born")), "exe_item_edit");
}
Drops GetPersonalBossItemCost(const RuleCfg& event) {
  return ItemsOf(First(event.RecursiveFindChildByExecute("conditions")), "condi_need_item");
}
int GetBlusterTempleBossCost(const RuleCfg& raise) {
  for (auto& node : raise.RecursiveFindChildByExecute("condi_prop"))
    if (node->GetProp("prop_name") == "GoldCoin") return node->Int("compare_value");
  return 0;
}
int GetPotionExpBonus(int item) {
  auto row = GameItemUtil::GetItemMainCfg(item);
  const Ref<RuleCfg> buff = row ? FindRule(row->BufferID) : nullptr;
  // The value is a fraction, and the small addition keeps rounding errors from losing a percent:
  // 0.29 * 100 is slightly below 29 and would be cut to 28.
  if (buff)
    for (auto& node : buff->RecursiveFindChildByExecute("exe_modify_property"))
      if (node->GetProp("prop") == "MonsterExpRateAdd") return int(ParseDouble(node->GetProp("value")) * 100 + 1e-6);
  return 0;
}

// ---- drops

static void Add(Drops& drops, const std::optional<std::vector<DropItem>>& more) {
  if (more) drops.insert(drops.end(), more->begin(), more->end());
}
static Drops CommonDrop(int id) {
  return ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(id).value_or(Drops());
}

Drops GetDropListFromRuleCfg(const RuleCfg& node) {
  Drops drops;
  // Both kinds are joined without merging, so an item found in two nodes is listed twice.
  for (auto& drop : node.RecursiveFindChildByExecute("exe_common_drop")) Add(drops, CommonDrop(drop->Int("common_id")));
  for (auto& drop : node.RecursiveFindChildByExecute("exe_drop_list"))
    Add(drops, ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(drop->Int("config")));
  return drops;
}
// Prefers the "finish" node. Without one, it climbs from an "exe_finish" with no "success" value
// to the nearest "op_class_listener" around it. The result is a plain pointer that keeps nothing
// alive, so hold the event while using it.
const RuleCfg* PrizesOf(const RuleCfg& event) {
  if (const Ref<RuleCfg> finish = First(event.FindChildByExecute("finish"))) return finish.get();
  for (auto& finish : event.RecursiveFindChildByExecute("exe_finish"))
    if (finish->GetProp("success").empty())
      for (const RuleCfg* node = finish->Parent; node; node = node->Parent)
        if (node->NodeName == "op_class_listener") return node;
  return nullptr;
}
Drops GetDropList(const RuleCfg& event) {
  constexpr int instance = 3;
  const RuleCfg* prizes = event.Int("HostType") == instance ? PrizesOf(event) : nullptr;
  return prizes ? GetDropListFromRuleCfg(*prizes) : Drops();
}
// Reads the "exe_addexp" of the event's "ready". In the hall of souls the "op_if" for `goldBosses` has it.
int64_t SweptExperience(const RuleCfg& event, int goldBosses, int level, const Ref<NetObject>& player) {
  const EventDefine kind = EventDefine(event.Int("EventDefine"));
  Ref<RuleCfg> teaches = First(event.FindChildByExecute("ready"));
  if (kind == EventDefine::PaoXiao) {
    // Here `goldBosses` is the index of the "op_if": 0 takes the first. A negative number or one
    // beyond the last leaves no node, and the sum stays 0.
    const Ref<RuleCfg> choice = FirstBelow(teaches, "op_switch");
    teaches =
        choice && goldBosses >= 0 ? First(choice->RecursiveFindChildByExecute("op_if"), size_t(goldBosses)) : nullptr;
  } else if (kind != EventDefine::DoRob && kind != EventDefine::LaoJunGround) {
    return 0;
  }
  int64_t sum = 0;
  if (teaches)
    for (auto& node : teaches->RecursiveFindChildByExecute("exe_addexp"))
      sum += int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}},
          ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(node->Int("config"), level), player));
  return sum;
}
bool CheckBossCanDrop(const Ref<RuleCfg>& event, int level) {
  if (!event) return false;
  for (auto& node : event->RecursiveFindChildByExecute("condi_prop")) {
    // The first condition on the level decides alone; later ones aren't read.
    if (node->GetProp("prop_name") != "Level") continue;
    const int limit = node->Int("compare_value");
    // The comparison is read as an upper limit whichever way it points: with 60, operators 1 and 4
    // let level 60 pass, while 2 and 3 stop at 59.
    switch (node->Int("operator_type")) {  // players above the level limit get nothing
      case 1:
      case 4: return level <= limit;
      case 2:
      case 3: return level < limit;
      case 5: return level == limit;
      case 6: return level != limit;
      default: return false;
    }
  }
  // Without a condition on the level, the boss drops at any level.
  return true;
}

// ---- rewards by rank

static Ref<RuleCfg> Choose(const RuleCfg& node, std::string_view list, const auto& fits) {
  // The position of the first case that fits is also the position of the output, so the two lists
  // must keep the same order. Cases beyond the last output give null.
  const auto cases = GameConvert::StringSplit(node.GetProp(list), ';');
  auto found = std::ranges::find_if(cases, [&](std::string_view value) { return fits(ParseInt(value)); });
  return found == cases.end() ? nullptr : First(node.FindChildByExecute("output"), size_t(found - cases.begin()));
}
Ref<RuleCfg> Switch(const RuleCfg& node, int value) {
  // The value stands on the left: with cases "3;6;9" and operator 4, the value 5 fails 5 <= 3,
  // passes 5 <= 6 and gets the second output.
  return Choose(node, "condi",
      [&, operation = node.Int("operator_type")](int than) { return CompareInt(operation, value, than); });
}
Ref<RuleCfg> Switch(const RuleCfg& node, NetObject& object) {
  // The property is the part after the dot; without a dot, 0 is compared.
  const auto parts = Split(node.GetProp("value"), '.');
  return Switch(node, parts.size() > 1 ? object.GetPropInt(parts[1]) : 0);
}
Ref<RuleCfg> OpRankingList(const RuleCfg& node, int rank) {
  // The first number not above the rank wins, so larger ones must come first: in "10;4;1" rank 5
  // takes the second output.
  return Choose(node, "ranks", [&](int from) { return from <= rank; });
}

Drops GetRankPrize(const RuleCfg& event, int rank) {
  const Ref<RuleCfg> list = First(event.RecursiveFindChildByExecute("op_ranking_list"));
  const std::vector<int> limits = list ? list->GetPropInts("ranks", ';') : std::vector<int>();
  // With limits "1;3;10", rank 2 stops at 3 and takes the second prize. A rank below 1 would fit
  // the first limit, so it is ruled out below.
  auto limit = std::ranges::find_if(limits, [&](int last) { return last >= rank; });
  const Ref<RuleCfg> prize = limit == limits.end() || rank < 1
      ? nullptr
      : First(list->RecursiveFindChildByExecute("exe_rank_prize"), size_t(limit - limits.begin()));
  return prize ? CommonDrop(prize->Int("drop_id")) : Drops();
}

static Drops CommonPrize(const Ref<RuleCfg>& output) {
  const Ref<RuleCfg> drop = FirstBelow(output, "exe_common_drop");
  return drop ? CommonDrop(drop->Int("common_id")) : Drops();
}
static Drops MailPrize(const Ref<RuleCfg>& output) {
  const Ref<RuleCfg> mail = FirstBelow(output, "exe_mail");
  return mail ? CommonDrop(mail->Int("drop_id")) : Drops();
}
static RuleList SwitchesOf(int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  return rule ? rule->RecursiveFindChildByExecute("op_switch") : RuleList();
}
static constexpr int fairyRanks = 2016002;

Drops GetArenaRankPrize(NetObject& object) { return GetArenaRankPrize(object.Get(prop::RuneSchedule)); }
Drops GetArenaRankPrize(int towerLevel) {
  const Ref<RuleCfg> ranks = First(SwitchesOf(Named::FirstArena));
  return ranks ? CommonPrize(Switch(*ranks, towerLevel)) : Drops();
}
Drops GetArenaLevelPrize(const RuleCfg& event) {
  return CommonPrize(First(event.RecursiveFindChildByExecute("input_any")));
}

Drops GetFairyRankCommonPrize() {
  // The rule may have several switches; the one wanted is that whose matching output holds a
  // common drop.
  for (auto& node : SwitchesOf(fairyRanks))
    if (const Ref<RuleCfg> output = Switch(*node, MainPlayer()->Get(prop::RuneSchedule));
        FirstBelow(output, "exe_common_drop"))
      return CommonPrize(output);
  return {};
}
Drops GetFairyMailRankPrize(int rank) {
  // The same rule again, but here an output counts only if it has a mail.
  for (auto& node : SwitchesOf(fairyRanks))
    if (const Ref<RuleCfg> output = Switch(*node, rank); FirstBelow(output, "exe_mail")) return MailPrize(output);
  return {};
}
std::vector<std::pair<int, Drops>> GetFairyMailPrize() {
  std::vector<std::pair<int, Drops>> prizes;
  for (auto& node : SwitchesOf(fairyRanks)) {
    const std::vector<int> ranks = node->GetPropInts("condi", ';');
    const RuleList mails = node->RecursiveFindChildByExecute("exe_mail");
    // Ranks and mails are paired by position, which holds if each output has one mail; the longer
    // list is cut to the shorter.
    for (size_t i = 0; i < std::min(ranks.size(), mails.size()); ++i)
      prizes.emplace_back(ranks[i], CommonDrop(mails[i]->Int("drop_id")));
  }
  return prizes;
}
Drops GetSyzfMailDrop(const RuleCfg& event, int rank) {
  const Ref<RuleCfg> ranks = First(event.RecursiveFindChildByExecute("op_switch"), 1);
  return ranks ? MailPrize(Switch(*ranks, rank)) : Drops();
}
}  // namespace RuleUtils
