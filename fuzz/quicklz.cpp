// Unpacking of compressed blocks. Also checks that it restores everything that the packer makes.
#include "net/wire/quicklz.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "fuzz/fuzz.h"

static void Feed(std::span<const uint8_t> input) {
  Bytes out;
  size_t size = UnpackedSize(input);
  if (Unpack(input, 1 << 20, out)) Expect(out.size() == size);
  else Expect(out.empty());
  if (!input.empty()) Expect(Unpack(Pack(input), input.size(), out) && std::ranges::equal(out, input));
}

static std::vector<Bytes> Seeds() {
  std::vector<Bytes> seeds;
  for (auto& entry : std::filesystem::directory_iterator("tests/wire/quicklz")) {
    if (entry.path().extension() != ".qlz" || entry.file_size() > 3000) continue;
    std::ifstream file(entry.path(), std::ios::binary);
    seeds.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
  }
  std::sort(seeds.begin(), seeds.end());  // so that the order is the same on every machine
  return seeds;
}

static const FuzzTarget target("quicklz", Feed, Seeds);
