// The entry point for libFuzzer. FUZZ_TARGET names the target. If you give no inputs, it begins with the target's own.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "base/log.h"
#include "fuzz/fuzz.h"

static const FuzzTarget* target = nullptr;

// libFuzzer calls this once before the first input. Without FUZZ_TARGET it prints the names of all
// targets and exits with 1; an unknown name also exits with 1.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
  const char* name = std::getenv("FUZZ_TARGET");
  for (const FuzzTarget* each : FuzzTarget::All()) {
    if (name && each->name == name) target = each;
    else if (!name) std::printf("%.*s\n", int(each->name.size()), each->name.data());
  }
  if (!target) std::exit(1);
  // Writes the seeds as seed0, seed1 and so on, so that a search can take the folder as its first
  // inputs.
  if (const char* folder = std::getenv("FUZZ_SEEDS")) {
    std::filesystem::create_directories(folder);
    int number = 0;
    for (const Bytes& seed : target->seeds()) {
      std::ofstream file(std::filesystem::path(folder) / ("seed" + std::to_string(number++)), std::ios::binary);
      file.write(reinterpret_cast<const char*>(seed.data()), std::streamsize(seed.size()));
    }
  }
  SetLogSilent(true);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  target->feed({data, size});
  // With 0, libFuzzer may keep the input for its collection.
  return 0;
}
