#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;

// Something that reads foreign bytes. It must take any input: whatever
// crashes, hangs, or breaks what `feed` checks with Expect is a fault.
//
// ./test feeds each for a moment with inputs of a fixed seed; fuzz/run searches for as long as told.
struct FuzzTarget {
  FuzzTarget(std::string_view name, void (*feed)(std::span<const uint8_t>), std::vector<Bytes> (*seeds)());
  static std::vector<const FuzzTarget*>& All();

  std::string_view name;
  void (*feed)(std::span<const uint8_t>);
  std::vector<Bytes> (*seeds)();  // good inputs to start from
};

void Expect(bool holds);  // ends the program when it does not

// For readers that tell of bad input by an exception.
template <class Step>
void Try(Step step) {
  try {
    step();
  } catch (const std::runtime_error&) {
  } catch (const std::invalid_argument&) {}
}

inline std::string_view TextOf(std::span<const uint8_t> input) {
  return {reinterpret_cast<const char*>(input.data()), input.size()};
}
inline Bytes BytesOf(std::string_view text) { return {text.begin(), text.end()}; }
