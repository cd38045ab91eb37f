/*
 * Plays the banner along a clock that Begin sets to 0 and Update moves on. The band fills for 0.5
 * seconds, then the signs and the parts of the name appear. The leaving tweens start at 4 seconds,
 * and End hides everything at 5.
 */
#include "hud/role/skill_banner.h"

#include "base/clock.h"
#include "platform/device/preferences.h"
#include "platform/widgets/canvas_group.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

static constexpr float Total = 5, Filling = 0.5f, Leaving = 1, EachPart = 0.25f, AllParts = 1;

void SkillBanner::SetUp(Ref<Node> band, Refs<Node> signs, const Refs<Node>& names) {
  band_ = std::move(band);
  signs_ = std::move(signs);
  // If two nodes have the same key, the first one stays.
  for (auto& name : names)
    if (name) names_.try_emplace(KeyOf(name), name);
}

void SkillBanner::Begin(int skill) {
  auto found = names_.find(skill);
  if (found == names_.end() || Preferences::GetInt("FinalSkill") < 1) return;
  // Has to run while name_ still points to the old name, since End hides the parts of that node.
  if (name_) End();
  name_ = found->second;
  time_ = 0;
  revealed_ = 0;
  leaves_ = false;
  for (auto& sign : signs_) SetActive(sign, false);
  for (auto& part : name_->Children()) part->SetActive(false);
  SetActive(band_, true);
  SetActive(name_, true);
}

void SkillBanner::Update() {
  if (!name_) return;
  time_ += FrameClock::FrameTime();
  if (time_ >= Total) return End();
  SetSlider(band_, std::min(1.0f, time_ / Filling));
  if (time_ >= Filling) Reveal();
  // The exchange starts the tweens once, not in each frame of the last second.
  if (Total - time_ <= Leaving && !std::exchange(leaves_, true)) {
    SetSimpleTweenResetPlay(band_);
    SetSimpleTweenResetPlay(name_);
  }
}

void SkillBanner::Reveal() {
  if (revealed_ == 0)
    for (auto& sign : signs_) SetActive(sign, true);
  const float since = time_ - Filling;
  // 0.3 seconds after the filling, 1 + int(1.2) = 2 parts are due. A name of six parts shows four
  // at 0.75 seconds and the rest together at 1.
  const int due = since >= AllParts ? name_->ChildCount() : 1 + int(since / EachPart);
  // After a long frame several parts may be due, and the loop catches up with them.
  for (; revealed_ < std::min(due, name_->ChildCount()); ++revealed_) {
    const Ref<Node> part = name_->Children()[size_t(revealed_)];
    part->SetActive(true);
    SetSimpleTweenResetPlay(part);
  }
}

// Needs name_ to be set; Begin and Update check it before they call.
void SkillBanner::End() {
  for (auto& sign : signs_) SetActive(sign, false);
  for (auto& part : name_->Children()) part->SetActive(false);
  for (auto& node : {band_, name_}) {
    SetSimpleTweenStop(node);
    SetActive(node, false);
    // Begin doesn't set the opacity, so a lower value left here would carry over to the next
    // banner.
    if (Ref<CanvasGroup> group = node ? node->Get<CanvasGroup>() : nullptr) group->opacity = 1;
  }
  name_ = nullptr;
}
