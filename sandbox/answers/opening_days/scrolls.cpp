#include <set>

#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/growth.h"
#include "tables/items.h"
#include "tables/skills.h"
#include "tables/tricks.h"

namespace sandbox {

// Scrolls that teach a passive skill as soon as the player has one and knows its fighting style.

enum SkillColumn { Style, Skill, Level };
static constexpr int passives = 9;

static int StyleOf(int passive) {
  for (int style : ConfigManager::Get<TricksPropCfgLoader>()->GetAllConfigID())
    for (const TricksPropCfg& skill : *ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style)) if (skill.passive && skill.SkillID == passive) return style;
  return 0;
}
static void Read(Player& p, int scroll) {
  constexpr int pointsOfLevel = 10;
  auto row = GameItemUtil::GetItemMainCfg(scroll);
  const int skill = row && row->SubType == "skill" ? ParseInt(row->CustomArgs) : 0, style = skill > 0 ? StyleOf(skill) : 0;
  Ref<Item> thing = style > 0 && KnownStyles::Has(p, style) ? p.Bag().Find(scroll) : nullptr;
  Records known = p.Record("faction_skill_rec");
  if (!thing || known.Find(Skill, skill) >= 0) return;
  p.Bag().Take(thing->slot);
  known.Add({style, skill, 1, 0, pointsOfLevel, ""});
  p.Bag(passives).Put(skill);
  Grow(p);
}

ANSWERS {
  When(ThingCame, Read);
  When(SceneEntered, [](Player& p) {
    std::set<int> things;
    for (auto& [slot, thing] : p.Bag().Items()) things.insert(thing->configId);
    for (int thing : things) Read(p, thing);
  });
  When(Growing, [](Player& p, Gains& gains) {
    Records known = p.Record("faction_skill_rec");
    for (auto& [slot, passive] : p.Bag(passives).Items()) {
      const int row = known.Find(Skill, passive->configId);
      auto gives = row < 0 ? nullptr : ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(passive->configId, known.Get(row, Level).GetInt());
      if (!gives) continue;
      constexpr float whole = 10000;  // "AtkMul" counts in hundredths of a percent
      gains.Add("AtkMul", float(gives->SkillValue1) * whole);
      gains.Add("Atk", float(gives->SkillValue2));
    }
  });
}

}  // namespace sandbox
