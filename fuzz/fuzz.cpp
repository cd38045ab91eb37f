/*
 * Gathers the fuzz targets in one list as they are constructed, and ends the program when a check
 * fails.
 */
#include "fuzz/fuzz.h"

#include <cstdlib>

FuzzTarget::FuzzTarget(std::string_view name, void (*feed)(std::span<const uint8_t>), std::vector<Bytes> (*seeds)())
    : name(name),
      feed(feed),
      seeds(seeds) {
  All().push_back(this);
}

std::vector<const FuzzTarget*>& FuzzTarget::All() {
  // Made on first use, so that targets in other files can join during static initialization,
  // whichever comes first.
  static std::vector<const FuzzTarget*> all;
  return all;
}

void Expect(bool holds) {
  if (!holds) std::abort();
}
