#pragma once
#include <cstdint>
#include <memory>
#include <vector>

// The player's microphone. It records while this object exists: one channel, 16 bits. Main thread.
class Microphone {
 public:
  static constexpr int rate = 16000;

  static std::unique_ptr<Microphone> Open();  // none if there is no microphone or the system doesn't allow it
  ~Microphone();
  Microphone(const Microphone&) = delete;

  void Take(std::vector<int16_t>& samples);  // appends what was recorded since the last call, at most two seconds

 private:
  explicit Microphone(void* device) : device_(device) {}
  void* const device_;
};
