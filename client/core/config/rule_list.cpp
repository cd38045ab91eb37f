/*
 * Reads the index of rule documents into lists by type and answers lookups in them. The same
 * reader fills the manager's rules_ and the rules of an OwnTables object. GetRuleList prefers the
 * tables of its thread and needs a manager only if there are none.
 */
#include <nlohmann/json.hpp>

#include "core/config/config_manager.h"
#include "core/config/own_tables.h"
#include "platform/assets/kinds.h"

// Reads the index of the rule documents:
//   {"SceneRuleList": [{"Name": "village", "RuleList": ["a", "b"]}], "SkillMainList": {"Name": ...}, ...}
RuleLists ReadRuleLists() {
  RuleLists lists;
  Ref<TextAsset> asset = ConfigManager::GetText("rule_list", "rule/rule.bundle");
  if (!asset) return LogError("Failed to load rule list"), lists;
  // Malformed JSON throws here and isn't caught in this function, so the caller gets no partial
  // lists.
  const nlohmann::json json = nlohmann::json::parse(asset->text);
  auto group = [](const nlohmann::json& from) {
    return RuleReferenceInfo{from.value("Name", ""), from.value("RuleList", std::vector<std::string>())};
  };
  for (auto& scene : json.value("SceneRuleList", nlohmann::json::array()))
    lists[RuleListType::SCENE_RULE].push_back(group(scene));
  // Each of these keys holds a single group, not an array as for scenes. A missing key leaves its
  // type out of the map, and GetRuleList then returns an empty vector.
  for (auto [name, type] :
      {std::pair("SkillMainList", RuleListType::SKILL_MAIN), {"SkillActionList", RuleListType::SKILL_ACTION},
          {"SkillSphereList", RuleListType::SKILL_SPHERE}, {"OtherRuleList", RuleListType::OTHERS_RULE}})
    if (json.contains(name)) lists[type].push_back(group(json[name]));
  return lists;
}
void ConfigManager::ReadRuleList() { rules_ = ReadRuleLists(); }

std::vector<RuleReferenceInfo> ConfigManager::GetRuleList(RuleListType type) {
  OwnTables* own = OwnTables::OfThisThread();
  Ref<ConfigManager> manager = own ? nullptr : Instance();
  if (!own && !manager) return {};
  const RuleLists& rules = own ? own->Rules() : manager->rules_;
  auto found = rules.find(type);
  return found == rules.end() ? std::vector<RuleReferenceInfo>() : found->second;
}
