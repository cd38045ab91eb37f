// Runs every target with damaged copies of its valid inputs. They are the same in each run.
#include <gtest/gtest.h>

#include <chrono>
#include <random>

#include "base/log.h"
#include "fuzz/fuzz.h"

namespace {
using Random = std::mt19937;

// Makes one random change in place: flips a bit, overwrites, removes or inserts bytes, or inserts
// a piece of a seed. The position may be the very end, where a flip does nothing and an insertion
// appends. With 10 bytes, at = 8 and count = 5, the range is cut to the last two bytes.
void Damage(Bytes& input, const std::vector<Bytes>& seeds, Random& random) {
  static constexpr uint8_t telling[] = {0, 1, 0x1F, 0x20, 0x7F, 0x80, 0xC0, 0xEE, 0xFF};
  size_t at = random() % (input.size() + 1), count = random() % 8 + 1;
  auto from = input.begin() + at, to = input.begin() + std::min(at + count, input.size());
  switch (random() % 5) {
    case 0:
      if (at < input.size()) input[at] ^= uint8_t(1 << random() % 8);
      break;
    case 1:
      for (; from != to; ++from) *from = telling[random() % sizeof telling];
      break;
    case 2: input.erase(from, to); break;
    case 3: input.insert(from, count, telling[random() % sizeof telling]); break;
    case 4: {
      const Bytes& other = seeds[random() % seeds.size()];
      size_t start = random() % (other.size() + 1);
      input.insert(from, other.begin() + start, other.begin() + std::min(other.size(), start + random() % 200));
    }
  }
}

class Fuzz : public testing::TestWithParam<const FuzzTarget*> {};

TEST_P(Fuzz, TakesAnything) {
  // There must be at least one seed, because the choice below divides by their number.
  std::vector<Bytes> seeds = GetParam()->seeds();
  for (const Bytes& seed : seeds) GetParam()->feed(seed);
  SetLogSilent(true);
  // The fixed start value gives the same sequence in each run. The time limit only decides how far
  // a machine gets in it.
  Random random(1);
  auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
  for (int i = 0; i < 20'000 && std::chrono::steady_clock::now() < end; ++i) {
    Bytes input = seeds[random() % seeds.size()];
    for (int changes = random() % 6 + 1; changes > 0; --changes) Damage(input, seeds, random);
    GetParam()->feed(input);
  }
  SetLogSilent(false);
}

// GoogleTest evaluates this list after main has begun, when the static targets of all files have
// joined it. Target names become test names, so they must be unique and consist of letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(
    , Fuzz, testing::ValuesIn(FuzzTarget::All()), [](auto& info) { return std::string(info.param->name); });
}  // namespace
