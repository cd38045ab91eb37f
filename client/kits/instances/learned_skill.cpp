/*
 * Shows the opponent's model, the skill learned from a duel and an effect on the book.
 */
#include "kits/instances/learned_skill.h"

#include "core/config/config_manager.h"
#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "tables/items.h"
#include "tables/skill_clones.h"
#include "tables/style_growth.h"
#include "ui/effects/ui_effect.h"
#include "ui/widgets/shortcuts.h"

void LearnedSkill::Show(int event) const {
  // Cleared before the lookup, so that an event without a duel leaves no text from an earlier one.
  SetText(learned, "");
  auto duel = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(event);
  if (!duel) return;
  constexpr int pages = 8000040;
  model->ChangeObjectModel(duel->ModelName, Format("models/mdl_{0}.bundle", {duel->ModelName}));
  model->IsSwitch = true;
  if (auto manual = GameItemUtil::GetItemMainCfg(duel->GetItemByProf(MainPlayer()->Get(prop::Prof)))) {
    // The item for the player's profession carries the skill's number in CustomArgs, which
    // completes the key of its name.
    const std::string name = GameItemUtil::GetLanguage("skill_name_" + manual->CustomArgs);
    SetText(skillName, name);
    SetText(learned, GameItemUtil::GetLanguageThenFormat("FightWinPanel_2", {name}));
  }
  PlayUIEffect(pages, bookEffect, SortTypeEnum::FRONT, true);
}
