/*
 * Draws the player's VIP level as two digit pictures, picks which gift card is visible and runs
 * the clock of a VIP trial. Property changes come in through OnPlayer and decide what is shown,
 * while the card countdowns are worked out anew on each update from the server time. Show hands
 * over the widgets and draws the level and the cards, but not the trial, which needs
 * ShowVIPExperienceTime.
 */
#include "hud/icons/vip_signs.h"

#include "core/panels.h"
#include "core/texts/numbers.h"
#include "records/vip.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/shop.h"
#include "ui/text/time_left.h"

REGISTER(VipSigns);

enum CardState { Waiting = 0, Ready = 1, Taken = 2 };  // this and all higher values

void VipSigns::OnCreate() { changes_.Listen(player_, {this, &VipSigns::OnPlayer}); }

void VipSigns::Show(WidgetOf<SImage> tens, WidgetOf<SImage> units, WidgetOf<Node> cards, WidgetOf<Node> trial,
    WidgetOf<Text> trialTime) {
  tens_ = tens;
  units_ = units;
  cards_ = cards;
  trial_ = trial;
  trialTime_ = trialTime;
  ShowMainPlayerVIPLevel();
  SetVipInfo();
}

void VipSigns::OnPlayer(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
  if (name == prop::VIPLevel) ShowMainPlayerVIPLevel();
  if (name == prop::VIPLevel || name == prop::FirstGiveVipCard || name == prop::SecondGiveVipCard ||
      name == prop::GiveVipCard)
    SetVipInfo();
  if (name == prop::VIPProbationTime) ShowVIPExperienceTime();
}

void VipSigns::ShowMainPlayerVIPLevel() {
  const int level = player_->Get(prop::VIPLevel);
  SetActive(tens_, level >= 10);
  // Level 12 gives the pictures 1 and 2. Only the last two digits count, so 105 would show 0 and
  // 5.
  SetPhoto(tens_, "yellow_" + std::to_string(level / 10 % 10));
  SetPhoto(units_, "yellow_" + std::to_string(level % 10));
}

// ---- the cards

void VipSigns::SetVipInfo() {
  const int first = player_->Get(prop::FirstGiveVipCard), second = player_->Get(prop::SecondGiveVipCard),
            hour = player_->Get(prop::GiveVipCard);
  const bool mayHave = player_->Get(prop::VIPLevel) <= 3;
  // The conditions exclude each other, so at most one card is visible, and each waits for the one
  // before to be taken: with first = 2 and hour = 1 only "hour" shows.
  SetActive({cards_, "day1"}, mayHave && first < Taken);
  SetActive({cards_, "hour"}, mayHave && first >= Taken && hour < Taken);
  SetActive({cards_, "day2"}, mayHave && first >= Taken && hour >= Taken && second < Taken);
  if (!mayHave || first != Ready) return;
  OpenPanel(TellVipTrial{.state = "Experience"});
  Send(BeginVipTrial{1});
}

void VipSigns::UpdateVIPTime() {
  if (!cards_ || !cards_->IsActive()) return;
  constexpr int untilFirst = 600, untilHour = 2400, day = 86400;
  // Server and login time are in milliseconds, the countdowns in seconds.
  const int64_t now = ServerTimeManager::GetServerTime(), elapsed = (now - player_->Get(prop::FirstLoginTime)) / 1000;
  ShowCard("day1", elapsed < untilFirst, untilFirst - elapsed, player_->Get(prop::FirstGiveVipCard));
  ShowCard("hour", elapsed < untilHour, untilHour - elapsed, player_->Get(prop::GiveVipCard));
  const int second = player_->Get(prop::SecondGiveVipCard);
  // Unlike the other two, this card waits for its state, not for the clock. ZeroTimeRefresh is in
  // seconds: 3600 seconds after it, 82800 are left.
  ShowCard("day2", second <= 0, player_->Get(prop::ZeroTimeRefresh) + day - now / 1000, second);
}
void VipSigns::ShowCard(const char* name, bool waits, int64_t secondsLeft, int state) {
  const Ref<Node> card = cards_->Find(name);
  // Cards that SetVipInfo has hidden cost no further work.
  if (!card || !card->IsActive()) return;
  SetActive({card, "time"}, waits);
  SetActive({card, "Button"}, !waits);
  constexpr int glow = 8000102;
  if (waits) SetText({card, "time"}, GameItemUtil::TimeFloatParseString(float(secondsLeft)));
  else if (state == Ready) PlayUIEffect(glow, {card, "Button/effect"});
  else StopUIEffect(glow, {card, "Button/effect"});
}

// ---- the VIP trial

void VipSigns::ShowVIPExperienceTime() {
  const int64_t end = player_->Get(prop::VIPProbationTime);
  // A trial shows only up to level 1; a higher level hides it even before its end.
  const bool isOn = end > ServerTimeManager::GetServerTime() && player_->Get(prop::VIPLevel) <= 1;
  SetActive(trial_, isOn);
  if (trial_) {  // the time left replaces the caption
    SetActive({trial_->Parent(), "caption"}, !isOn);
    SetActive({trial_->Parent(), "level/name"}, isOn);
  }
  if (isOn) ShowTimeLeft(trialTime_, end, {.text = "VIPreward_10", .onOver = {this, &VipSigns::TimerFinish}});
  else if (trialTime_) StopTime(trialTime_);
}
void VipSigns::TimerFinish() {
  ShowVIPExperienceTime();
  OpenPanel("VIPExpiredUIPanel");
}
