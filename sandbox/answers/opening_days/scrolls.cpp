/*
 * Uses up skill scrolls by themselves: a single kind when it arrives, and the whole bag after a
 * scene is entered or a style is learned, since a scroll may have been waiting for its style.
 */
#include <set>

#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/skills.h"
#include "tables/items.h"
#include "tables/tricks.h"

namespace sandbox {

// Scrolls that teach a passive skill as soon as the player has one and knows its fighting style.

static int StyleOf(int passive) {
  for (int style : ConfigManager::Get<TricksPropCfgLoader>()->GetAllConfigID())
    for (const TricksPropCfg& skill : *ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style))
      if (skill.passive && skill.SkillID == passive) return style;
  // No style has this skill; Read then leaves the scroll in the bag.
  return 0;
}
static void Read(Player& p, int scroll) {
  auto row = GameItemUtil::GetItemMainCfg(scroll);
  const int skill = row && row->SubType == "skill" ? ParseInt(row->CustomArgs) : 0,
            style = skill > 0 ? StyleOf(skill) : 0;
  Ref<Item> thing = style > 0 && KnownStyles::Has(p, style) ? p.Bag().Find(scroll) : nullptr;
  if (!thing) return;
  p.Bag().Take(thing->slot);
  if (!StyleSkills::Has(p, &StyleSkills::skill, skill)) TeachSkill(p, skill);
  else Give(p, {{scroll, 1}});  // it becomes something else
}

static void ReadAll(Player& p) {
  std::set<int> things;
  // Read takes things out of the bag, so the IDs are collected before it runs. The set holds each
  // ID once.
  for (auto& [slot, thing] : p.Bag().Items()) things.insert(thing->configId);
  for (int thing : things) Read(p, thing);
}

ANSWERS {
  When(ThingCame, Read);
  When(SceneEntered, ReadAll);
  When(StyleLearned, ReadAll);
}

}  // namespace sandbox
