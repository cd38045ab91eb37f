/*
 * Turns a buff and its rule into text. DescribeBuff chooses between a stack count, one description
 * for the whole buff, and a line for each property change, which ChangeText builds. An amount that
 * refers to the rule is first looked up in the skill's upgrade row. BuffTimeText stands apart and
 * needs only the buff and the server's time.
 */
#include "hud/buffs/buff_rows.h"

#include <cmath>

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "records/skills.h"
#include "tables/properties.h"
#include "tables/rules.h"
#include "tables/skills.h"

std::string BuffTimeText(const Buffs& buff) {
  constexpr int64_t minute = 60'000;
  // A start ahead of the server's clock counts as 0 passed, so the time left can't exceed the
  // duration.
  const int64_t passed = std::max<int64_t>(0, ServerTimeManager::GetServerTime() - buff.start);
  // Division truncates toward zero: 64,500 ms gives 64 seconds, shown as 1 and 4. Everything from
  // 999 to -999 gives 0, so the text shows 0 until the time left falls below -999.
  const int64_t left = buff.duration - passed, seconds = left / 1000;
  if (left < -999) return "";
  if (left >= minute) return GameItemUtil::GetLanguageThenFormat("BuffTimeBig", {seconds / 60, seconds % 60});
  return GameItemUtil::GetLanguageThenFormat("BuffTime", {seconds});
}

// ---- the effects of a buff

static RuleList ExeMidifyPropertyValid(RuleList changes) {
  std::erase_if(changes, [](const Ref<RuleCfg>& change) { return ParseBool(change->GetProp("is_control")); });
  return changes;
}

// Replaces "rule.SkillValue" by what the skill gives at the player's level of it.
static float GetSkillUpgradeInfo(int skillID, const std::string& allProp) {
  const auto known = StyleSkills::Find(MainPlayer(), &StyleSkills::skill, skillID);
  const auto upgrade =
      known ? ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(skillID, known->level) : nullptr;
  // An amount of 0 also results when the player lacks the skill or neither property name matches.
  if (!upgrade) return 0;
  const auto parts = Split(allProp, '.');
  if (parts.size() != 2) {
    LogError("rule.prop 不符合标准");
    return 0;
  }
  if (parts[1] == upgrade->SkillProperty1) return upgrade->SkillValue1;
  return parts[1] == upgrade->SkillProperty2 ? upgrade->SkillValue2 : 0;
}

static std::string ChangeText(const RuleCfg& change, int buff) {
  if (const std::string& key = change.GetProp("client_language_key"); !key.empty())
    return GameItemUtil::GetLanguage(key);
  const std::string &property = change.GetProp("prop"), &value = change.GetProp("value");
  // The buff's id serves as the skill id in this lookup.
  const double amount = value.find("rule") != std::string::npos ? GetSkillUpgradeInfo(buff, value) : ParseDouble(value);
  const std::string name = GameItemUtil::GetLanguage(property), sign = amount < 0 ? "" : "+",
                    gain = "<color=#fedfb0>{0}</color><color=#00ff4e>" + sign + "{1}";
  if (ConfigManager::Get<RolePropCfgLoader>()->GetConfig(property) != 1)
    return Format(gain + "</color>", {name, NumberText(float(amount))});
  // Without it, 7.000000000000001 would be rounded up to 8. Real fractions still go up: 0.125
  // gives 13, and -0.125 gives -12.
  constexpr double inexact = 1e-4;  // rounding error, as in 0.07 * 100
  return Format(gain + "%</color>", {name, int(std::ceil(amount * 100 - inexact))});
}

std::vector<std::string> DescribeBuff(const RuleCfg& rule, const Buffs& buff) {
  auto description = [](const Variant& id) { return GameItemUtil::GetLanguage(Format("buff_description_{0}", {id})); };
  std::vector<std::string> lines;
  if (ParseBool(rule.GetProp("ShowAmount"))) {
    if (const RuleList texts = rule.RecursiveFindChildByExecute("exe_text"); !texts.empty())
      lines.push_back(GameItemUtil::GetLanguage(texts.front()->GetProp("text")));
    lines.push_back(GameItemUtil::GetLanguageThenFormat("BuffAmount", {std::max(buff.stack, 1)}));
    return lines;
  }
  const RuleList changes = ExeMidifyPropertyValid(rule.RecursiveFindChildByExecute("exe_modify_property"));
  if (changes.empty()) return {description(buff.buff)};
  for (auto& change : changes) {
    // If every change is hidden this way, the result is an empty list.
    if (change->Int("noshow") == 1) continue;
    // This text depends on the rule alone, so it is found at the first visible change, before a
    // line has been added, or not at all.
    if (const std::string whole = description(rule.GetProp("ID")); !whole.empty()) return {whole};
    lines.push_back(ChangeText(*change, buff.buff));
  }
  return lines;
}
