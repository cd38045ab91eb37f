/*
 * Plays skills by their rules: Play starts effects, sounds and the action together and returns the
 * time to wait. Perform repeats the skills of a style until its routine is stopped, while
 * PerformOne shows a single skill. The effects belong to the object and end with it.
 */
#include "login/roles/style_show.h"

#include "effects/sounds/audio_manager.h"
#include "tables/rules.h"
#include "tables/skills.h"
#include "tables/tricks.h"

// Takes at most the first four skills of the style, skips those that FindSkill doesn't know, and
// puts the normal attack last.
static std::vector<int> SkillsOf(int style) {
  std::vector<int> skills;
  if (auto row = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style))
    for (size_t i = 0; i < row->size() && i < 4; ++i)
      if (FindSkill((*row)[i].SkillID)) skills.push_back((*row)[i].SkillID);
  if (const int attack = SkillFactionUtil::GetNormalSkillIcon(style)) skills.push_back(attack);
  return skills;
}

Routine StyleShow::Perform(int style) {
  constexpr float Pause = 0.5f;
  const std::vector<int> skills = SkillsOf(style);
  co_await Seconds(Pause);
  // The index wraps around, so with five skills the sixth turn plays the first again. An empty
  // list ends the routine, which also avoids a division by zero.
  for (size_t next = 0; player_ && !skills.empty(); ++next) {
    // clips for the new weapon may still be loading
    while (!player_->Ready() || !player_->SkillActionLoaded()) co_await Seconds(1);
    co_await Seconds(Play(skills[next % skills.size()]));
    player_->StopSkillAction();
    co_await Seconds(Pause);
  }
}

Routine StyleShow::PerformOne(int skill) {
  constexpr float Patience = 0.1f;  // clips for a new weapon may still be loading
  // Waits once at most and then plays in any case, unlike Perform, which waits until the clips are
  // there.
  if (!player_->Ready() || !player_->SkillActionLoaded()) co_await Seconds(Patience);
  co_await Seconds(Play(skill));
  if (player_) player_->StopSkillAction();
}

float StyleShow::Play(int skill) {
  constexpr int Shout = 10010;  // this sound is left out, because it would repeat too often
  Ref<RuleCfg> rule = FindRule(skill);
  // A skill without a rule takes no time, so the callers go straight on.
  if (!rule) return 0;
  std::vector<int> effects;
  for (auto& bound : rule->RecursiveFindChildByExecute("exe_effect_bind_player"))
    effects.push_back(bound->Int("effect_id"));
  rule->GetEffects(effects);
  // Collected in effects_, so that the destructor can stop effects that are still running.
  for (int id : effects) effects_.Add(EffectManager::Play(id, player_, Ref<Node>(player_->node)));
  for (auto& bound : rule->RecursiveFindChildByExecute("exe_audio_bind_player"))
    if (const int sound = bound->Int("audio_id"); sound != Shout)
      AudioManager::PlayAudio(sound, Ref<Node>(player_->node));

  int action = 0;
  const int row = player_->SearchSkillIndex(skill, action);
  // Without a matching action, the effects and sounds still play.
  if (row >= 0) player_->PlaySkillAction(row, action);
  std::vector<float> seconds;
  rule->GetActionTime(seconds);
  // With stages of 1.2 and 0.8 seconds the result is 0.8, and without stages it is 0.
  return seconds.empty() ? 0 : std::ranges::min(seconds);
}
