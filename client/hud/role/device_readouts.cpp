/*
 * Two helpers that run on frame time: one refreshes the readouts at intervals, the other asks for
 * the mount once the player has moved long enough without a break.
 */
#include "hud/role/device_readouts.h"

#include "base/clock.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/device/device.h"
#include "platform/device/local_format.h"
#include "platform/device/wall_clock.h"
#include "records/moving.h"

void DeviceReadouts::Update(
    const Ref<Text>& rate, std::string_view rateFormat, const Ref<Text>& time, const Ref<Slider>& battery) {
  ++frames_;
  const double now = FrameClock::RealNow();
  if (now - rateTime_ > 0.3) {
    // The average over the whole interval: 18 frames in 0.36 seconds give 50. With ".00" the
    // leading zero goes too, so 0.5 shows as ".50".
    std::string text = Format(rateFormat == ".00" ? "{0:F2}" : rateFormat, {frames_ / (now - rateTime_)});
    if (rateFormat == ".00" && text.starts_with("0.")) text.erase(0, 1);
    SetText(rate, text);
    rateTime_ = now;
    frames_ = 0;
  }
  // clockTime_ starts at -10, so a first call at time 0 already passes.
  if (now - clockTime_ < 2) return;
  clockTime_ = now;
  SetText(time, ShortTime(DateTime(WallClock::UtcMilliseconds() + WallClock::OffsetSeconds() * 1000LL)));
  SetSlider(battery, Device::BatteryLevel());
}

void AutoMount::Update(float after, bool mayMount) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // Any of these starts the count again, so `after` means unbroken movement.
  if (!player || !mayMount || player->isRiding() || player->SkillVaild() || !player->IsMoving()) {
    walked_ = 0;
    return;
  }
  walked_ += FrameClock::FrameTime();
  if (walked_ >= after) Send(RideMount{.rides = true});  // asks again until the server agrees
}
