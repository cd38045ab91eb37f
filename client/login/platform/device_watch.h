#pragma once
#include "platform/device/device.h"

// Dims the screen when nobody has touched it for two minutes, and keeps an eye on the network.
class DeviceWatch {
 public:
  void Step();  // every frame
  Reachability networkRechability = Device::NetworkReachability();

 private:
  void SetScreenBrightness(int brightness);
  static constexpr int BySystem = -255, Dimmed = 20;
  int brightness_ = BySystem;       // what the host has taken last
  float idle_ = 0, sinceLook_ = 0;  // seconds
};
