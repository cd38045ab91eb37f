#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "net/wire/framing.h"
#include "net/wire/quicklz.h"

// The work for every received byte. Goals: 1 GB/s for cutting messages of 8 KB; for unpacking blocks of 60 KB, 500 MB/s
// with level 1 and 1,500 MB/s with level 3.

using Bytes = std::vector<uint8_t>;

static void CutMessages(benchmark::State& state) {
  std::mt19937 random(1);
  Bytes message(8192), stream;
  for (uint8_t& byte : message) byte = uint8_t(random());
  for (int i = 0; i < 100; ++i) AppendFramed(message, stream);
  for (auto _ : state) {
    MessageCutter cutter;
    for (size_t at = 0; at < stream.size(); at += 16384) {  // in pieces, as a socket receives them
      std::span<const uint8_t> received(stream.data() + at, std::min<size_t>(16384, stream.size() - at));
      while (cutter.Next(received)) benchmark::DoNotOptimize(cutter.Message().data());
    }
  }
  state.SetBytesProcessed(int64_t(state.iterations() * stream.size()));
}
BENCHMARK(CutMessages);

static void OpenBlocks(benchmark::State& state, const char* name) {
  std::ifstream file("tests/wire/quicklz/" + std::string(name) + ".qlz", std::ios::binary);
  Bytes block{std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()}, out;
  for (auto _ : state) {
    if (!Unpack(block, 1 << 20, out)) state.SkipWithError("run this in the folder of the project");
    benchmark::DoNotOptimize(out.data());
  }
  state.SetBytesProcessed(int64_t(state.iterations() * out.size()));
}
BENCHMARK_CAPTURE(OpenBlocks, 60 KB of level 1, "mixed-60k-l1");
BENCHMARK_CAPTURE(OpenBlocks, 60 KB of level 3, "mixed-60k-l3");
BENCHMARK_CAPTURE(OpenBlocks, 1.7 KB of level 1, "message-l1");
BENCHMARK_CAPTURE(OpenBlocks, 1.7 KB of level 3, "message-l3");
