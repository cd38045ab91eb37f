#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;

// A function that reads foreign bytes. It must accept any input: a crash, a hang or a failed Expect is a fault.
//
// ./test runs each target for a moment, with the same inputs each time. fuzz/run searches for as long as you tell it.
struct FuzzTarget {
  FuzzTarget(std::string_view name, void (*feed)(std::span<const uint8_t>), std::vector<Bytes> (*seeds)());
  static std::vector<const FuzzTarget*>& All();

  std::string_view name;
  void (*feed)(std::span<const uint8_t>);
  std::vector<Bytes> (*seeds)();  // valid inputs to start from
};

void Expect(bool holds);  // ends the program if `holds` is false

// For readers that report bad input with an exception.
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
