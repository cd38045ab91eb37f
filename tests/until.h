#pragma once
#include <chrono>
#include <functional>
#include <thread>

// To wait in a test for what threads, clients or servers do: steps, such as frames, until it is so. On a busy machine
// it comes later; only what never comes takes the whole two minutes.
// milliseconds, for others
inline bool Comes(const std::function<bool()>& isSo, const std::function<void()>& step = [] {}, int pause = 1) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
  while (!isSo()) {
    if (std::chrono::steady_clock::now() > end) return false;
    step();
    std::this_thread::sleep_for(std::chrono::milliseconds(pause));
  }
  return true;
}
