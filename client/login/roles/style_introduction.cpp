/*
 * Fills the texts and star rows of the manifest from a role's row and its style. The texts are set
 * first, so they change even if the style has no usable stars.
 */
#include "login/roles/style_introduction.h"

#include "core/helpers/transform_util.h"
#include "tables/roles.h"
#include "tables/tricks.h"
#include "ui/widgets/shortcuts.h"

void StyleIntroduction::Show(const RoleKeyCfg& role) const {
  SetText(m_introduce, GameItemUtil::GetLanguage(role.IntroText));
  SetText(message, GameItemUtil::GetLanguage(role.SkillMessage));
  SetText(skillName, GameItemUtil::GetLanguage("Skill_" + std::to_string(role.TricksID)));
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(role.TricksID);
  if (!style || style->starList.size() != 3) return;
  int stars = 0;
  for (auto& row : {attack, support, control}) {
    // Counts on even if a screen lacks a row, so the others keep their numbers: with 2, 3, 1,
    // control gets 1.
    const int count = style->starList[size_t(stars++)];
    if (row) TransformUtil::SetChildActive(row->node, count);
  }
}
