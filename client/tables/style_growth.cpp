/*
 * Answers what growth costs and gives, for skills, styles and the places of the skill bar. Rows
 * are indexed while they are read, by skill, by style, or by place and level, and the lookups work
 * on these indexes. SkillFactionUtil joins rows with translated texts for display.
 */
#include "tables/style_growth.h"

#include "core/texts/language.h"
#include "tables/items.h"
#include "tables/number_lists.h"
#include "tables/skills.h"

REGISTER(TricksConsumeCfgLoader);
REGISTER(RoutineMasterLoader);
REGISTER(SkillSlotLevelCfgLoader);
REGISTER(SkillSlotMainCfgLoader);
REGISTER(RoleSkillUiCfgLoader);

// ---- prices of skills

std::vector<std::pair<int, int>> TricksConsumeCfg::Cost() const {
  std::vector<std::pair<int, int>> cost;
  // Pairs the lists by position and stops at the shorter one: items {7, 8} with counts {"5"} give
  // only {7, 5}.
  for (size_t i = 0; i < itemIdList.size() && i < itemNumList.size(); ++i)
    cost.emplace_back(itemIdList[i], ParseInt(itemNumList[i]));
  return cost;
}
void TricksConsumeCfgLoader::ReadRow(TricksConsumeCfg& row) {
  // Collects the items across all skills of the style; the base class then gets the same row.
  std::vector<int>& items = items_[row.TricksID];
  for (int item : row.itemIdList)
    if (std::ranges::find(items, item) == items.end()) items.push_back(item);
  GroupsOf::ReadRow(row);
}
Row<TricksConsumeCfg> TricksConsumeCfgLoader::GetConfigByNum(int skill, int level) const {
  if (auto rows = GetConfig(skill))
    for (const TricksConsumeCfg& row : *rows)
      if (row.Number == level) return &row;
  return nullptr;
}
const std::vector<int>& TricksConsumeCfgLoader::GetConsumeItemIDList(int style) const {
  static const std::vector<int> none;
  auto items = items_.Find(style);
  return items ? *items : none;
}

// ---- bonuses of styles

void RoutineMasterCfg::Init() { ParseSource(Prop, PropList); }
void RoutineMasterLoader::GetIdList(std::vector<int>& styles) const {
  // Adds to what the caller passes in and skips styles already there. Keys (5, 1) and (5, 2) add 5
  // once.
  for (auto& [key, row] : rows_.Entries())
    if (std::ranges::find(styles, key.first) == styles.end()) styles.push_back(key.first);
}

// ---- places of the skill bar

void SkillSlotLevelCfg::Init() {
  std::vector<int64_t> properties;
  Parse(UpProp, properties, ',');
  // With no value or more than two, both fields stay as they were.
  if (properties.empty() || properties.size() > 2) return;
  upProp1 = properties[0];
  upProp2 = properties.size() > 1 ? properties[1] : 0;
}
void SkillSlotLevelCfgLoader::ReadRow(SkillSlotLevelCfg& row) {
  if (!rows_.Find({row.ID, row.Level})) rows_.Set({row.ID, row.Level}, std::move(row));
}
void SkillSlotLevelCfgLoader::GetAllCost(
    int64_t silver, int practice, std::vector<int>& levels, float& silverSum, float& practiceSum) const {
  while (!levels.empty()) {
    // Ties go to the first place: levels {2, 1, 1} raise place 2, then place 3.
    auto lowest = std::ranges::min_element(levels);
    const int place = int(lowest - levels.begin()) + 1;
    auto cost = GetCfg(place, *lowest);
    // The whole run ends when the lowest place has no next level.
    if (!cost || !GetCfg(place, *lowest + 1)) return;
    // Both prices are checked before either is added, so a refused step costs nothing. Sums that
    // the caller passes in count against the limits.
    if (silverSum + cost->ExpendSilver > float(silver) || practiceSum + cost->ExpendPractice > float(practice)) return;
    silverSum += cost->ExpendSilver;
    practiceSum += cost->ExpendPractice;
    ++*lowest;
  }
}
Row<SkillSlotMainCfg> SkillSlotMainCfgLoader::GetCfg(int level) const {
  // Relies on ascending levels: with rows 10 and 20, level 11 gets row 20 and level 21 gets none.
  for (auto& [key, row] : GetData())
    if (row.Level >= level) return &row;
  return nullptr;
}

// ---- lists of skills

std::vector<int> RoleSkillUiCfgLoader::GetKeys() const {
  std::vector<int> skills;
  for (auto& [id, row] : GetData()) skills.push_back(id);
  return skills;
}
std::vector<int> RoleSkillUiCfgLoader::GetSkill(int profession, int type) const {
  std::vector<int> skills;
  // Has checks silently, whereas GetValue would log a listed skill that the skill table lacks.
  for (auto& [id, row] : GetData())
    if (row.SkillType == type && (row.Prof == 0 || row.Prof == profession) &&
        ConfigManager::Get<SkillMainCfgLoader>()->Has(id))
      skills.push_back(id);
  return skills;
}


std::string SkillFactionUtil::StyleName(int style) {
  auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  if (!row) return "";
  const std::string name = GameItemUtil::GetLanguage(row->Language);
  auto item = GameItemUtil::GetItemMainCfg(row->ItemID);
  // A Color of 3 looks up the text "color_3" for the tag; without an item the name stays plain.
  return item ? Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage(Format("color_{0}", {item->Color})), name})
              : name;
}
std::string SkillFactionUtil::StyleKind(int style) {
  auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  return row ? std::string(Split(GameItemUtil::GetLanguage(Format("tricksprop_{0}", {row->TricksProp})), ',')[0]) : "";
}
std::string SkillFactionUtil::SkillName(int skill) {
  return GameItemUtil::GetLanguage(Format("skill_name_{0}", {skill}));
}
