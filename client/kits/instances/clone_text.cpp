/*
 * Turns the texts of an instance into lines with live numbers. ReadCloneText takes the title and
 * the keys from a rule and sends each text through FillCloneText, which replaces the placeholders
 * by kind: scene, player, numbered scene value or column of CloneProps. On the way it notes in
 * CloneText which properties it has read, so that the owner knows what to listen to. The values
 * are read from the current scene and player at the moment of the call.
 */
#include "kits/instances/clone_text.h"

#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "properties/trials.h"
#include "records/buffs.h"
#include "records/instances.h"
#include "records/team.h"
#include "tables/rules.h"

namespace {
// Finds the column by its enum name, whatever the case: "exp" matches CLONE_PROP_REC_EXP. An
// unknown name comes back in its braces. The loop ends at the last column by name, so a column
// added behind it needs a new bound here.
std::string OwnColumn(std::string_view name) {
  const std::string wanted = "clone_prop_rec_" + LowerCase(name);
  for (int column = 0; column <= int(CLONE_PROP_REC::CLONE_PROP_REC_INSPIRE_CAPITAL1); ++column)
    if (LowerCase(NameOf(CLONE_PROP_REC(column))) == wanted) return GetCloneProp(CLONE_PROP_REC(column), true);
  return "{" + std::string(name) + "}";
}

// Rounds up, but first takes off a sliver for the error of doubles: 0.07 * 100 is slightly above 7
// and would otherwise give 8. A share of 0.071 still gives 8.
int Percent(double share) { return int(std::ceil(share * 100 - 1e-6)); }
std::string OfPlayer(const std::string& name) {
  if (name == prop::MonsterExpRateAdd) {
    const int bonus = NanTianBonus();
    return bonus < 1 ? GameItemUtil::GetLanguage("EmoshenyuanPanel_17") : std::to_string(bonus) + "%";
  }
  if (name == prop::TeamID) {
    const int mates = TeamMembers::Of(MainPlayer()).Count();
    if (mates < 2) return GameItemUtil::GetLanguage("EmoshenyuanPanel_18");
    return std::to_string(Percent(ParseDouble(SystemValue("exp", "team" + std::to_string(mates))))) + "%";
  }
  const std::string value = MainPlayer()->GetPropToString(name);
  return value.empty() ? "0" : value;
}

std::string Reckoned(const std::string& value, char how, std::string_view operand) {
  const auto left = float(ParseDouble(value)), right = float(ParseDouble(operand));
  return NumberText(how == '+' ? left + right : how == '-' ? left - right : how == '*' ? left * right : left / right);
}
std::string OfScene(std::string_view expression, CloneText& text) {
  // An expression holds one calculation at most. In "PlayerCount * 2" the sign splits the name
  // from the operand "2"; without a sign the position stays npos and the whole expression is the
  // name.
  size_t sign = std::string_view::npos;
  for (char how : {'+', '-', '*', '/'})
    if (sign == std::string_view::npos) sign = expression.find(how);
  const std::string name(Trim(expression.substr(0, sign)));
  text.sceneProperties.insert(name);
  std::string value = NetObjectManager::Scene()->GetPropToString(name);
  const std::string_view operand = sign == std::string_view::npos ? "" : Trim(expression.substr(sign + 1));
  if (!operand.empty()) value = Reckoned(value, expression[sign], operand);
  // The difficulty is shown by its name, so the number only serves to form the key: 2 gives
  // "Difficulty_2".
  return name == prop::Difficulty ? GameItemUtil::GetLanguage("Difficulty_" + value) : value;
}
}  // namespace

std::string FillCloneText(const std::string& line, CloneText& text, bool onlyScene) {
  std::string filled;
  size_t at = 0;
  for (size_t open; (open = line.find('{', at)) != std::string::npos;) {
    const size_t close = line.find('}', open);
    // A brace that is never closed ends the search, and the rest of the line is copied as it
    // stands.
    if (close == std::string::npos) break;
    const std::string_view what(line.data() + open + 1, close - open - 1);
    filled.append(line, at, open - at);
    at = close + 1;
    // The scene's placeholders come first because they are filled in both modes. With onlyScene
    // the others are copied with their braces, so that a later Format still finds its {0} and {1}.
    if (what.starts_with('&')) filled += OfScene(what.substr(1), text);
    else if (onlyScene) filled.append(line, open, at - open);
    else if (what.starts_with('%'))
      filled += OfPlayer(*text.playerProperties.insert(std::string(what.substr(1))).first);
    else if (!what.empty() && std::ranges::all_of(what, [](char c) { return c >= '0' && c <= '9'; }))
      filled += std::to_string(NetObjectManager::Scene()->GetPropInt("Temp" + std::string(what)));
    else filled += OwnColumn(what);
  }
  return filled.append(line, at);
}

std::string GetCloneProp(CLONE_PROP_REC column, bool need_format) {
  Ref<NetObject> scene = NetObjectManager::Scene(), player = MainPlayer();
  int64_t value = 0;
  for (int row = 0; scene && player && row < scene->GetRecordRowNum(CloneProps::Record); ++row)  // the last row counts
    if (scene->GetRecordValue(CloneProps::Record, row, 0).GetInt64() == player->Get(prop::RGuid))
      value = scene->GetRecordValue(CloneProps::Record, row, int(column)).GetInt64();
  // The value counts steps of ten percent, so a zero is appended: 3 gives "30%".
  if (need_format && column == CLONE_PROP_REC::CLONE_PROP_REC_INSPIRE_GLOBAL)
    return value == 0 ? GameItemUtil::GetLanguage("EmoshenyuanPanel_16") : std::to_string(value) + "0%";
  return GameItemUtil::FormatMoneyToString(value, 0);
}

// Cuts off instead of rounding, as the first division is one of integers: 12345 becomes 123 and
// then "1.23", and 5000 becomes "0.50". From 100 on the result is at least "0.01", which is why
// smaller counts are written plainly.
std::string InTenThousands(int64_t count) {
  if (count < 100) return std::to_string(count);
  return Format("{0:F2}", {double(count / 100) / 100}) + GameItemUtil::GetLanguage("text_ui_wan");
}

int NanTianBonus() {
  constexpr int potion = 210001, potions = 3;
  for (const Buffs& its : Buffs::Of(MainPlayer())) {
    // Accepts the buffs 210001 to 210003. The first one found decides, even when its rule gives 0
    // because it doesn't have exactly one change of a property.
    if (its.buff < potion || its.buff >= potion + potions) continue;
    Ref<RuleCfg> rule = FindRule(its.buff);
    const RuleList changes = rule ? rule->RecursiveFindChildByExecute("exe_modify_property") : RuleList();
    return changes.size() == 1 ? Percent(ParseDouble(changes.front()->GetProp("value"))) : 0;
  }
  return 0;
}

CloneText ReadCloneText(const RuleCfg& node) {
  CloneText text{.title = GameItemUtil::GetLanguage(node.GetProp("clone_title"))};
  for (std::string_view key : Split(node.GetProp("contents"), ','))  // a missing text gives an empty line
    text.lines += (text.lines.empty() ? "" : "\n") + FillCloneText(GameItemUtil::GetLanguage(key), text);
  return text;
}
