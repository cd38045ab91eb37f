#pragma once
#include <cstdint>
#include <memory>
#include <vector>

// The player's microphone, which listens for as long as this lives: one channel of 16 bits. Main thread.
class Microphone {
 public:
  static constexpr int rate = 16000;

  static std::unique_ptr<Microphone> Open();  // none where there is none, or the system doesn't allow it
  ~Microphone();
  Microphone(const Microphone&) = delete;

  void Take(std::vector<int16_t>& samples);  // appends what it has heard; it keeps two seconds at most

 private:
  explicit Microphone(void* device) : device_(device) {}
  void* const device_;
};
