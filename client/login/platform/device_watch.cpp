#include "login/platform/device_watch.h"

#include "base/clock.h"
#include "platform/device/host_bridge.h"
#include "platform/input/input.h"

void DeviceWatch::Step() {
  constexpr float CheckTime = 120, Duration = 2;
  if (!Input::Touches().empty()) return SetScreenBrightness(BySystem);
  idle_ += FrameClock::FrameTime();
  if (idle_ > CheckTime) SetScreenBrightness(Dimmed);
  if (sinceLook_ < Duration) {
    sinceLook_ += FrameClock::FrameTime();
    return;
  }
  sinceLook_ = 0;
  networkRechability = Device::NetworkReachability();
}

void DeviceWatch::SetScreenBrightness(int brightness) {
  idle_ = 0;
  if (brightness != brightness_ && HostBridge::Call("setScreenBrightness", {brightness})) brightness_ = brightness;
}
