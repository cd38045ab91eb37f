/*
 * Runs a countdown slider for one debuff at a time: Begin picks the place and the length, Update
 * fills the slider by the share of time passed, and EndAll hides it.
 */
#include "hud/role/debuff_times.h"

#include "base/clock.h"
#include "hud/role/buff_icons.h"
#include "hud/role/vitals.h"
#include "tables/rules.h"

void DebuffTimes::Begin(int buff) {
  Ref<RuleCfg> rule = FindRule(buff);
  if (!rule || !BuffIcons::IsSeen(buff)) return;
  const int category = rule->Int("Category");
  const RuleList times = rule->FindChildByExecute("flow_time");
  if (times.empty() || category < 1 || category > int(slots.size())) return;
  // Comes after the checks, so a debuff that is ignored leaves the running countdown alone.
  EndAll();
  slot_ = slots[size_t(category - 1)];
  buff_ = buff;
  passed_ = 0;
  // The rule gives milliseconds: "2500" becomes 2.5 seconds.
  total_ = float(ParseDouble(times[0]->GetProp("time")) / 1000);
  SetActive(slot_, true);
  SetSlider(slot_, 0);
}
void DebuffTimes::End(int buff) {
  if (buff == buff_) EndAll();
}
void DebuffTimes::EndAll() {
  SetActive(slot_, false);
  slot_ = nullptr;
  buff_ = 0;
}

void DebuffTimes::Update() {
  if (!slot_) return;
  passed_ += FrameClock::FrameTime();
  if (passed_ >= total_) return EndAll();
  SetSlider(slot_, ShareOf(passed_, total_));
}
