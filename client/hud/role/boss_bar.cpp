/*
 * Draws a boss's health as layered images. Show sets the number and the colours; Jump sets the
 * fills at once, while Run leaves the tail behind and OnUpdate draws it to the new share.
 */
#include "hud/role/boss_bar.h"

#include "base/clock.h"

REGISTER(BossBar);

Color BossBar::ColorOf(int section) {
  static constexpr Color colors[] = {
      {139 / 255.0f, 0, 0, 1}, {0, 1, 0, 1}, {0, 191 / 255.0f, 1, 1}, {1, 127 / 255.0f, 0, 1}, {0, 0, 139 / 255.0f, 1}};
  // The colours repeat every five sections, so 6 looks like 1. Below 1 is transparent: nothing
  // shows behind the last section.
  return section < 1 ? Color{0, 0, 0, 0} : colors[section % 5];
}

static void Fill(const Ref<Image>& image, float share) {
  if (image) image->fillAmount = share;
}

void BossBar::Show(int left) {
  SetTextFormat(number, "x{0}", {left});
  if (front) front->color = ColorOf(left);
  if (back) back->color = ColorOf(left - 1);
}
void BossBar::Jump(float share) {
  runs_ = false;
  Fill(front, share);
  Fill(tail, share);
  Fill(back, 1);
}
void BossBar::Run(float share, float tailFrom) {
  from_ = tailFrom;
  to_ = share;
  begin_ = FrameClock::Now();
  runs_ = true;
  Fill(front, share);
  Fill(back, 1);
  Fill(tail, tailFrom);
}
void BossBar::OnUpdate() {
  if (!runs_) return;
  const float passed = float(FrameClock::Now() - begin_);
  Fill(tail, glm::mix(from_, to_, std::min(passed, 1.0f)));
  runs_ = passed < 1;
}
