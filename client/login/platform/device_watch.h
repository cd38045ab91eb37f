#pragma once
#include "platform/device/device.h"

// Dims the screen after two minutes without a touch, and checks the network.
class DeviceWatch {
 public:
  void Step();  // call it every frame
  Reachability networkRechability = Device::NetworkReachability();

 private:
  void SetScreenBrightness(int brightness);
  static constexpr int BySystem = -255, Dimmed = 20;
  int brightness_ = BySystem;       // the last value sent to the host
  float idle_ = 0, sinceLook_ = 0;  // in seconds
};
