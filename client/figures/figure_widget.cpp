/*
 * Turns sheet text into lists of animations and plays the fitting list on a figure. Parse fills a
 * list, StartPlayAnim picks the first one whose IsFor accepts the figure's object, and the
 * PlayAnim routine goes through its animations frame by frame. In each frame PlayMoments starts
 * the effects and sounds that have fallen due and remembers them, so that StopMoments can end them
 * at the next round or in StopPlayAnim. The figure can vanish between two frames, so the routine
 * asks for it again in every frame of an animation.
 */
#include "figures/figure_widget.h"

#include "effects/sounds/audio_manager.h"
#include "entity/base/base_entity.h"
#include "ui/panels/panel_manager.h"

std::vector<AnimMoment> UIModelAnimListMember::Moments(std::string_view text) {
  std::vector<AnimMoment> moments;
  for (std::string_view entry : Split(text, ';')) {
    const auto parts = Split(entry, ',');
    // Drops entries without a positive ID: "7,0.5;0;8" gives 7 after 0.5 seconds and 8 at once.
    if (const int id = ParseInt(parts[0]); id > 0)
      moments.push_back({id, parts.size() > 1 ? ParseNumber<float>(parts[1]) : 0});
  }
  return moments;
}

bool UIModelAnimInfo::IsFor(NetObject& figure) const {
  if (figure.ConfigID() != 0) return configID == figure.ConfigID();
  return faction == anyFaction || faction == figure.Get(prop::Faction);
}

// In sheets, ";" separates the lists, so "+" separates their entries.
static std::string MomentsIn(std::string_view text) {
  std::string moments(text);
  std::ranges::replace(moments, '+', ';');
  return moments;
}
void Parse(std::string_view text, UIModelAnimInfo& list) {
  const auto words = Split(text, ' ');
  const auto whom = Split(words[0], '/');
  if (words[0] == "any") list.faction = UIModelAnimInfo::anyFaction;
  else list.configID = ParseInt(whom[0]);
  // For "5001" the first and last part are the same, so faction becomes 5001 too, but figures with
  // that config ID are matched by it alone. "0/2" gives ID 0 and faction 2.
  if (words[0] != "any") list.faction = ParseInt(whom.back());
  for (size_t i = 1; i < words.size(); ++i) {
    if (words[i].empty()) continue;
    const auto parts = Split(words[i], '/');
    list.member.push_back({.stateName = std::string(parts[0]),
        .timeofDuration = parts.size() > 1 ? ParseNumber<float>(parts[1]) : 0,
        .effectID = parts.size() > 2 ? MomentsIn(parts[2]) : "",
        .audioID = parts.size() > 3 ? MomentsIn(parts[3]) : ""});
  }
}

void FigureWidget::StartPlayAnim() {
  Ref<NetObject> object = FigureObject();
  auto list =
      object ? std::ranges::find_if(m_animInfo, [&](auto& info) { return info.IsFor(*object); }) : m_animInfo.end();
  if (list != m_animInfo.end() && node->IsActive()) StartRoutine(PlayAnim(int(list - m_animInfo.begin())), "PlayAnim");
}
void FigureWidget::StopPlayAnim() {
  StopRoutine("PlayAnim");
  StopMoments();
}
void FigureWidget::StopMoments() {
  for (auto& effect : std::exchange(skillEffectObject_, {}))
    if (effect) effect->StopImmediate();
  for (auto& sound : std::exchange(skillAudioObject_, {}))
    if (sound) sound->StopImmediate();
}

void FigureWidget::PlayMoments(const UIModelAnimListMember& member, float from, float to, Ref<BaseEntity> figure) {
  // Half open, so that a moment on the border of two frames starts once: a delay of 0.5 is outside
  // 0.48 to 0.50 and inside 0.50 to 0.52.
  auto isNow = [&](const AnimMoment& moment) { return from <= moment.delay && moment.delay < to; };
  for (const AnimMoment& effect : member.EffectIDs())
    if (isNow(effect)) skillEffectObject_.push_back(EffectManager::Play(effect.id, nullptr, Ref<Node>(figure->node)));
  for (const AnimMoment& sound : member.AudioIDs())
    if (isNow(sound))
      skillAudioObject_.push_back(AudioManager::PlayAudio(sound.id, PanelManager::cachePanelMgrTransform()));
}

static void Begin(Animator& animator, const std::string& state) {
  constexpr auto skills = EntityAnimation::ANIMATION_LAYER_SKILL;
  if (state == "Attack") {
    animator.CrossFade("Skill_0.Action_0", 0.1f, skills);
    return;
  }
  // Clears an earlier attack from the skill layer, which CurrentLength would otherwise still
  // measure.
  animator.CrossFade("Idle", 0, skills);
  animator.CrossFade(state, 0.1f);
}
static float CurrentLength(const Animator& animator) {
  const bool acts = animator.LayerCount() > 1 && !animator.IsIn("Idle", EntityAnimation::ANIMATION_LAYER_SKILL);
  return animator.Current(acts ? EntityAnimation::ANIMATION_LAYER_SKILL : EntityAnimation::ANIMATION_LAYER_BASE).length;
}

Routine FigureWidget::PlayAnim(int index) {
  // A copy, because the routine lives on over many frames in which m_animInfo may change.
  const std::vector<UIModelAnimListMember> list = m_animInfo[size_t(index)].member;
  co_await RealSeconds(0.1);
  do {
    Ref<Animator> animator;
    while (!animator || !animator->IsInitialised()) {
      Ref<BaseEntity> figure = Figure();
      if (!figure || (figure->Ready() && !figure->GetAnimator())) co_return;  // it has no animations
      animator = figure->GetAnimator();
      co_await NextFrame();
    }
    StopMoments();
    for (const UIModelAnimListMember& member : list) {
      Begin(*animator, member.stateName);
      float time = 0;
      for (bool isOver = false; !isOver;) {
        // Decided before the wait, so one more frame is played after the time is reached: with 1
        // second and frames of 0.5, the third frame covers 1 to 1.5 and still starts a moment at
        // 1.
        isOver = time >= (member.timeofDuration > 0 ? member.timeofDuration : CurrentLength(*animator));
        co_await EndOfFrame();
        Ref<BaseEntity> figure = Figure();
        if (!figure || !animator) co_return;
        const float before = std::exchange(time, time + FrameClock::FrameTime());
        PlayMoments(member, before, time, figure);
      }
    }
    co_await EndOfFrame();
  } while (isLoop);
}
