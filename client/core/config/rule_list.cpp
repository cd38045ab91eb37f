#include <nlohmann/json.hpp>

#include "core/config/config_manager.h"
#include "platform/assets/kinds.h"

// The index of the rule documents:
//   {"SceneRuleList": [{"Name": "village", "RuleList": ["a", "b"]}], "SkillMainList": {"Name": ...}, ...}
void ConfigManager::ReadRuleList() {
  Ref<TextAsset> asset = GetText("rule_list", "rule/rule.bundle");
  if (!asset) return LogError("Failed to load rule list");
  const nlohmann::json json = nlohmann::json::parse(asset->text);
  auto group = [](const nlohmann::json& from) {
    return RuleReferenceInfo{from.value("Name", ""), from.value("RuleList", std::vector<std::string>())};
  };
  for (auto& scene : json.value("SceneRuleList", nlohmann::json::array()))
    rules_[RuleListType::SCENE_RULE].push_back(group(scene));
  for (auto [name, type] : {std::pair("SkillMainList", RuleListType::SKILL_MAIN), {"SkillActionList", RuleListType::SKILL_ACTION},
                            {"SkillSphereList", RuleListType::SKILL_SPHERE}, {"OtherRuleList", RuleListType::OTHERS_RULE}})
    if (json.contains(name)) rules_[type].push_back(group(json[name]));
}

std::vector<RuleReferenceInfo> ConfigManager::GetRuleList(RuleListType type) {
  Ref<ConfigManager> manager = Instance();
  if (!manager) return {};
  auto found = manager->rules_.find(type);
  return found == manager->rules_.end() ? std::vector<RuleReferenceInfo>() : found->second;
}
