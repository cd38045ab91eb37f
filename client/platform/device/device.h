#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/enum_names.h"

ENUM(Reachability, NotReachable = 0, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork);

// The machine the game runs on. What cannot be told is empty or 0.
class Device {
 public:
  static std::string Model();     // "ThinkPad X1"
  static std::string Name();      // what its owner calls it
  static std::string UniqueId();  // random, made by the first start and kept with the settings
  static int ProcessorCount();
  static std::string ProcessorType();
  static int ProcessorMhz();
  static int MemoryMegabytes();
  static float BatteryLevel();      // 0 to 1; full where there is none
  static Reachability NetworkReachability();  // asks the system each time

  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
};

struct NetworkInterface {
  std::string name;
  bool isVirtual;  // a tunnel or bridge, which leads out through another one
};
// By those that are running, and the system's table of routes (/proc/net/route).
Reachability ReachableBy(const std::vector<NetworkInterface>& running, std::string_view routes);
