/*
 * Answers questions about the main player's styles from the records KnownStyles, StylesInUse and
 * StyleSkills, and opens tips with the answers. Nothing is kept between calls, so each one reads
 * the current records.
 */
#include "features/skills/player_styles.h"

#include "net/net_object_manager.h"
#include "records/skills.h"
#include "things/things.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

namespace PlayerStyles {

std::vector<int> Active() {
  std::vector<int> styles;
  for (const KnownStyles& known : KnownStyles::Of(MainPlayer())) styles.push_back(known.style);
  return styles;
}
std::array<int, 3> InSlots() {
  std::array<int, 3> slots{};
  // Negative entries become 0 too, so callers have just one value for an empty slot.
  for (size_t i = 0; i < slots.size(); ++i) slots[i] = std::max(0, StylesInUse::Of(MainPlayer())[int(i)].style);
  return slots;
}
bool Has(int style) { return KnownStyles::Has(MainPlayer(), style); }

StyleSkills Find(int skill) { return *StyleSkills::Find(MainPlayer(), &StyleSkills::skill, skill); }

int MostLevel(const TricksPropCfg& skill) {
  if (skill.skillLevel.empty()) return 1;
  const int stage = MainPlayer()->Get(prop::TransferProfessionLevel);
  // The stage is clamped to the list: with levels 10, 20 and 30, stage 5 gives 30 and stage -1
  // gives 10.
  return skill.skillLevel[size_t(std::clamp(stage, 0, int(skill.skillLevel.size()) - 1))];
}
bool CanPay(const StyleSkills& skill) {
  auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(skill.skill, skill.level);
  // No cost row for this skill and level means no; a row with an empty cost means yes.
  return cost && std::ranges::none_of(cost->Cost(), [](const ThingCount& need) {
    return GameItemUtil::GetItemAmountByConfigID(need.thing) < need.count;
  });
}

void OpenTips(int style, int skill) {
  const int place = ConfigManager::Get<TricksPropCfgLoader>()->GetIndexBySkillid(style, skill);
  if (place < 0) return;
  OpenPanel(TellAboutSkill{.style = style,
      .place = place,
      .level = Find(skill).level,
      .styleName = ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style)});
}
void OpenHeartTips(int method, bool isActive) { OpenPanel(TellAboutHeart{.method = method, .isActive = isActive}); }

}  // namespace PlayerStyles
