#include "world/skill_effect_preload.h"

#include "records/skills.h"
#include "tables/rules.h"
#include "tables/skills.h"
#include "tables/tricks.h"

static std::vector<int> SkillsOf(NetObject& player) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(player.Get(prop::Faction));
  if (!style) return {};
  std::vector<int> skills = style->AttackList;
  for (const SkillBar& row : SkillBar::Of(player))
    for (int skill : row.skill)
      if (skill > 0) skills.push_back(skill);
  return skills;
}

SkillEffectPreload::SkillEffectPreload(const Ref<PlayerEntity>& player) {
  const Vec3 farBelow(0, -10000, 0);
  for (int skill : SkillsOf(*player->netObject)) {
    Ref<RuleCfg> rule = FindRule(skill);
    if (!rule) continue;
    std::vector<int> ids;
    rule->GetEffects(ids);
    for (int id : ids)
      if (Ref<EffectObject> effect = EffectManager::Play(id, nullptr, farBelow, Quat(1, 0, 0, 0)))
        effects_.push_back(effect);
      else LogInfo(Format("预加载主角特效错误！ 特效id： {0}", {id}));
  }
}
SkillEffectPreload::~SkillEffectPreload() {
  for (auto& effect : effects_) EffectManager::Stop(effect);
}

bool SkillEffectPreload::IsDone() const {
  return std::ranges::all_of(effects_, [](auto& effect) { return effect->IsLoaded() || effect->Expired(); });
}

void SkillEffectPreload::PrePlaySkillEffect(int style) {
  std::vector<int> skills{SkillFactionUtil::GetNormalSkillIcon(style)};
  if (auto row = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style))
    for (size_t i = 0; i < row->size() && i < 4; ++i)
      if (FindSkill((*row)[i].SkillID)) skills.push_back((*row)[i].SkillID);
  for (int skill : skills)
    if (Ref<RuleCfg> rule = FindRule(skill))
      for (auto& bound : rule->RecursiveFindChildByExecute("exe_effect_bind_player"))
        EffectManager::Play(bound->Int("effect_id"), nullptr, Vec3(0), Quat(1, 0, 0, 0));
}
