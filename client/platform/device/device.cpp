/*
 * Answers questions about a Linux machine from small system files, system calls and SDL. Of the
 * facts, only the ID is cached, for one settings folder at a time. For the network, the running
 * interfaces are collected first and then judged together with the routing table in a function of
 * its own, which works only on its arguments. The clipboard is SDL's once its video part is
 * started, and a plain variable otherwise.
 */
#include "platform/device/device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <random>
#include <thread>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

namespace {
std::string ReadFact(const std::string& path) {
  return Files::Exists(path) ? std::string(Trim(Files::Read(path))) : "";
}

// Returns the value of the first line `name: value` or `name=value`.
std::string FactOf(const std::string& path, std::string_view name, char separator) {
  std::string all = ReadFact(path);
  for (std::string_view line : Split(all, '\n')) {
    size_t split = line.find(separator);
    if (split == std::string::npos || Trim(line.substr(0, split)) != name) continue;
    std::string_view value = Trim(line.substr(split + 1));
    // Cuts the quotes off: a quoted abc has 5 characters, of which 3 remain, from the second on.
    if (value.size() > 1 && value.front() == '"') value = value.substr(1, value.size() - 2);
    return std::string(value);
  }
  return "";
}

std::string clipboard;  // used when there is no window
}  // namespace

std::string Device::Model() { return ReadFact("/sys/class/dmi/id/product_name"); }
int Device::ProcessorCount() { return int(std::thread::hardware_concurrency()); }
std::string Device::ProcessorType() { return FactOf("/proc/cpuinfo", "model name", ':'); }
int Device::ProcessorMhz() { return int(ParseDouble(FactOf("/proc/cpuinfo", "cpu MHz", ':'))); }
// Widened first, so that the product has 64 bits; the shift then divides it by 1048576. 4194304
// pages of 4096 bytes are 16384 megabytes.
int Device::MemoryMegabytes() { return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20); }

float Device::BatteryLevel() {
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent < 0 ? 1 : float(percent) / 100;
}

std::string Device::Name() {
  char name[256] = "";
  // A name that is cut off may lack its final zero. The last byte stays out of reach and keeps the
  // one set above.
  gethostname(name, sizeof name - 1);
  return name;
}

std::string Device::UniqueId() {
  static std::string id, idPath;  // main thread only
  std::string path = Folders::Settings() + "/device.id";
  // Another settings folder has another ID, so the cached one counts only for its own path.
  if (idPath == path) return id;
  idPath = path;
  id.clear();
  Guarded([&] { id = ReadFact(path); });
  constexpr std::string_view digits = "0123456789abcdef";
  constexpr size_t length = 32;
  if (id.size() == length && id.find_first_not_of(digits) == id.npos) return id;
  id.clear();  // with a damaged ID the player couldn't log in
  std::random_device random;
  while (id.size() < length) id += digits[random() % digits.size()];
  Guarded([&] { Files::Write(path, id); });
  return id;
}

Reachability ReachableBy(const std::vector<NetworkInterface>& running, std::string_view routes) {
  auto via = [](const NetworkInterface& one) {
    const bool modem = one.name.starts_with("ww") || one.name.starts_with("ppp");
    return modem ? Reachability::ReachableViaCarrierDataNetwork : Reachability::ReachableViaLocalAreaNetwork;
  };
  // The interface of the default route decides. Tunnels are skipped, because they tell nothing about the network.
  const NetworkInterface* first = nullptr;
  int least = INT_MAX;
  for (std::string_view line : Split(routes, '\n')) {
    const std::vector<std::string_view> parts = Split(line, '\t');  // name, destination, ..., metric, mask
    // Only default routes count, with destination and mask zero. This also skips the heading line.
    if (parts.size() < 8 || parts[1] != "00000000" || parts[7] != "00000000") continue;
    const auto one = std::ranges::find(running, parts[0], &NetworkInterface::name);
    // The lowest metric wins: 100 on eth0 beats 700 on wwan0, whatever their order. Of equal ones
    // the first stays.
    if (one == running.end() || one->isVirtual || ParseInt(parts[6]) >= least) continue;
    least = ParseInt(parts[6]);
    first = &*one;
  }
  if (first) return via(*first);
  // No default route was usable, as on a network with IPv6 alone, which this table doesn't list.
  // The best running interface counts then, by the order of the enum.
  Reachability best = Reachability::NotReachable;
  for (const NetworkInterface& one : running)
    if (!one.isVirtual) best = std::max(best, via(one));
  // If only tunnels run, something must carry them, so the network counts as local.
  return best != Reachability::NotReachable || running.empty() ? best : Reachability::ReachableViaLocalAreaNetwork;
}

Reachability Device::NetworkReachability() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Reachability::NotReachable;
  std::vector<NetworkInterface> running;
  // An interface appears once for each of its addresses; the repeats don't change the result.
  for (ifaddrs* one = all; one; one = one->ifa_next) {
    bool usable = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK) && one->ifa_addr &&
        (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
    if (!usable) continue;
    const std::string name = one->ifa_name;
    // A dial-up connection has no "device" folder, but it isn't virtual.
    const bool isVirtual =
        !name.starts_with("ppp") && access(("/sys/class/net/" + name + "/device").c_str(), F_OK) != 0;
    running.push_back({name, isVirtual});
  }
  freeifaddrs(all);
  std::string routes;
  Guarded([&] { routes = ReadFact("/proc/net/route"); });
  return ReachableBy(running, routes);
}

std::string Device::Clipboard() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return clipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Device::SetClipboard(const std::string& text) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
  else clipboard = text;
}
