/*
 * Fills a list row for a learned skill (SetInfo) or an unlearned one (SetUnInfo). SetInfo compares
 * the new points with those kept from the previous fill, and plays the bar animation when a refill
 * shows a completed level.
 */
#include "features/skills/talent_point_cell.h"

#include "tables/skills.h"
#include "ui/items/consume_helper.h"

REGISTER(TalentPointCell);
REGISTER(SkillResetCell);

void TalentPointCell::SetInfo(const StyleSkills& skill, const TricksPropCfg& row) {
  node->name = std::to_string(row.SkillID);
  SetPhoto(ui.icon, SkillIcon(row.SkillID));
  SetText(ui.Name, SkillFactionUtil::SkillName(row.SkillID));
  SetLanguageTextFormat(ui.level, "heart_level_01", {std::max(1, skill.level)});
  const bool isFull = skill.level >= PlayerStyles::MostLevel(row);
  auto cost = isFull ? nullptr : ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(row.SkillID, skill.level);
  SetActive(ui.full, isFull);
  SetText(ui.full, GameItemUtil::GetLanguage("text_new_Add_0764"));
  SetActive(ui.costs, bool(cost));
  if (cost) ShowCost(ui.costs, cost->Cost());
  SetActive(ui.practice_button, !isFull);
  SetActive(ui.unUse, false);
  SetTextFormat(ui.curValue, "{0}/{1}", {skill.progress, skill.most});
  // Level and progress become one comparable number: level 2 with progress 5 gives 2005, level 3
  // with progress 0 gives 3000. The order holds while progress stays below 1000.
  const int points = skill.level * 1000 + skill.progress;
  SetSlider(ui.slider, skill.most > 0 ? float(skill.progress) / float(skill.most) : 0);
  // The first fill after a Reset does not animate, because points_ may still belong to the skill
  // that used this cell before.
  if (fills_++ > 0 && points > points_ && skill.progress == 0) StartRoutine(Grow(), "Grow");
  points_ = points;
}

void TalentPointCell::SetUnInfo() {
  SetLanguageTextFormat(ui.level, "heart_level_01", {1});
  SetActive(ui.costs, false);
  SetText(ui.curValue, "0/1");
  SetSlider(ui.slider, 0);
  SetActive(ui.practice_button, false);
  SetActive(ui.unUse, true);
}

// A level is complete: the bar runs to its end before the next one begins.
Routine TalentPointCell::Grow() {
  for (float part = 0; part < 1; part += 0.1f) {
    SetSlider(ui.slider, part);
    co_await Seconds(0.02);
  }
  SetSlider(ui.slider, 0);
}
