/*
 * Fills the entry of one skill in a style's list. SetInfo shows the player's record of it: level,
 * price and progress. SetUnInfo shows fixed values instead, and has to run after SetInfo when both
 * are called, since they set the same widgets.
 */
#include "features/skills/style_skill_cell.h"

#include "tables/skills.h"
#include "things/things.h"

REGISTER(SkillResetCell);
REGISTER(TalentPointCell);

void SkillResetCell::SetP(const std::string& icon, int place) {
  SetPhoto(ui.icon, icon);
  ui.icon->node->Parent()->Parent()->name = Format("skill_00{0}", {place});
}

void SkillResetCell::SetInfo(const StyleSkills& skill, const TricksPropCfg& row) {
  SetText(ui.level, skill.level);
  const bool isFull = skill.level >= PlayerStyles::MostLevel(row);
  SetActive(ui.full, isFull);
  if (isFull) {
    SetText(ui.full, GameItemUtil::GetLanguage("text_new_Add_0764"));
    SetActive(ui.tra1, false);
    SetActive(ui.tra2, false);
  } else if (auto next = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(row.SkillID, skill.level)) {
    // The price is looked up by the current level, so at level 3 it is what the step to 4 costs.
    // One item shows tra1 alone, two show both.
    const auto cost = next->Cost();
    SetActive(ui.tra1, !cost.empty());
    SetActive(ui.tra2, cost.size() > 1);
    if (!cost.empty()) {
      SetPhoto(ui.coinIcon, GameItemUtil::GetItemPhoto(cost[0].first));
      SetText(ui.coinText, cost[0].second);
    }
    if (cost.size() > 1) {
      SetPhoto(ui.sysIcon, GameItemUtil::GetItemPhoto(cost[1].first));
      SetText(ui.sysText, cost[1].second);
    }
  }
  SetTextFormat(ui.curValue, "{0}/{1}", {skill.progress, skill.most});
  const float reached = skill.most > 0 ? float(skill.progress) / float(skill.most) : 0;
  SetSlider(ui.slider, reached);
  // A fill that is still running would go on moving the slider away from the new value.
  StopRoutine("StartUpgrade");
  // The first call after Reset only sets the bar; later ones also play the fill.
  if (count_++ > 0 && node->IsActive()) StartRoutine(StartUpgrade(reached), "StartUpgrade");
  SetActive(ui.unUse, false);
  SetActive(ui.bg, row.passive == 0);
  SetActive(ui.bg1, row.passive != 0);
}

void SkillResetCell::SetUnInfo() {
  SetActive(ui.bg, true);
  SetActive(ui.bg1, false);
  SetText(ui.level, 1);
  SetActive(ui.tra1, false);
  SetActive(ui.tra2, false);
  SetActive(ui.full, false);
  SetText(ui.curValue, "0/1");
  SetActive(ui.unUse, true);
}

// Fills the bar from `reached` to the end, then shows the skill's current progress.
Routine SkillResetCell::StartUpgrade(float reached) {
  // From 0.75 the bar shows 0.75, 0.85 and 0.95, then drops back to 0.75.
  for (float part = reached; part < 1; part += 0.1f) {
    SetSlider(ui.slider, part);
    co_await Seconds(0.02);
  }
  SetSlider(ui.slider, reached);
}
