#pragma once
#include <chrono>
#include <functional>
#include <thread>

// To wait in a test until threads, clients or servers have done something: Comes(isSo, step). Calls `step` again and
// again, such as for frames, with pauses of `pause` milliseconds for others. Returns false after two minutes, which is
// enough even for a busy machine.
inline bool Comes(const std::function<bool()>& isSo, const std::function<void()>& step = [] {}, int pause = 1) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
  while (!isSo()) {
    if (std::chrono::steady_clock::now() > end) return false;
    step();
    std::this_thread::sleep_for(std::chrono::milliseconds(pause));
  }
  return true;
}
