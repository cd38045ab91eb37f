/*
 * Fills a row from a skill's ID, which also becomes the node's name, so the skill can be told from
 * the node.
 */
#include "features/skills/skill_cell.h"

#include "tables/skills.h"
#include "tables/style_growth.h"

REGISTER(SkillCell);
REGISTER(PassiveSkillCell);
REGISTER(SkillTile);

void SkillCell::Show(int skill, const std::string& note, bool isMarked) {
  node->name = std::to_string(skill);
  SetPhoto(ui.icon, SkillIcon(skill));
  SetText(ui.name, SkillFactionUtil::SkillName(skill));
  SetText(ui.note, note);
  SetActive(ui.mark, isMarked);
}
