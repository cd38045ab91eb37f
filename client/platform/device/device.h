#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/enum_names.h"

ENUM(Reachability, NotReachable = 0, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork);

// The machine that the game runs on. Unknown facts are empty or 0.
class Device {
 public:
  static std::string Model();     // "ThinkPad X1"
  static std::string Name();      // the name that its owner gave it
  static std::string UniqueId();  // random; made at the first start and kept with the settings
  static int ProcessorCount();
  static std::string ProcessorType();
  static int ProcessorMhz();
  static int MemoryMegabytes();
  static float BatteryLevel();  // 0 to 1; 1 if there is no battery
  static Reachability NetworkReachability();  // asks the system with each call

  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
};

struct NetworkInterface {
  std::string name;
  bool isVirtual;  // a tunnel or bridge, which uses another interface to get out
};
// Decides by the running interfaces and the system's routing table (/proc/net/route).
Reachability ReachableBy(const std::vector<NetworkInterface>& running, std::string_view routes);
