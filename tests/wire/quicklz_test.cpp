#include "net/wire/quicklz.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>

namespace {
using Bytes = std::vector<uint8_t>;
constexpr size_t Limit = 1 << 20;

Bytes ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return Bytes(std::istreambuf_iterator<char>(file), {});
}

// Copies the block into a buffer of exactly its size, so that the sanitizer notices if a byte behind it is read.
bool UnpackExact(const Bytes& block, Bytes& out, size_t limit = Limit) {
  auto exact = std::make_unique<uint8_t[]>(block.size());
  std::memcpy(exact.get(), block.data(), block.size());
  return Unpack({exact.get(), block.size()}, limit, out);
}

TEST(QuickLz, OpensGoodBlocksAndRefusesDamagedOnes) {
  int good = 0, bad = 0;
  for (auto& entry : std::filesystem::directory_iterator("tests/wire/quicklz")) {
    if (entry.path().extension() != ".qlz") continue;
    SCOPED_TRACE(entry.path().filename().string());
    Bytes block = ReadFile(entry.path()), out;
    if (entry.path().filename().string().starts_with("bad-")) {
      ++bad;
      EXPECT_FALSE(UnpackExact(block, out));
      EXPECT_TRUE(out.empty());
      continue;
    }
    ++good;
    Bytes raw = ReadFile(std::filesystem::path(entry.path()).replace_extension(".raw"));
    EXPECT_EQ(UnpackedSize(block), raw.size());
    ASSERT_TRUE(UnpackExact(block, out));
    EXPECT_EQ(out, raw);
    EXPECT_FALSE(UnpackExact(block, out, raw.size() - 1)) << "more than the caller allows";
  }
  EXPECT_EQ(good, 20);
  EXPECT_EQ(bad, 10);
}

// A truncated block whose header contains the new size passes the first checks. The later ones must reject it.
TEST(QuickLz, RefusesBlocksCutAtAnyLength) {
  for (std::string name : {"message-l1", "message-l3", "pattern4-l1", "pattern4-l3", "size-215-l1"}) {
    Bytes block = ReadFile("tests/wire/quicklz/" + name + ".qlz"), out;
    bool longHead = block[0] & 2;
    for (uint32_t size = longHead ? 9 : 3; size < block.size(); ++size) {
      Bytes cut(block.begin(), block.begin() + size);
      std::memcpy(&cut[1], &size, longHead ? 4 : 1);
      EXPECT_FALSE(UnpackExact(cut, out)) << name << " cut to " << size;
    }
  }
}

TEST(QuickLz, PackedBytesComeBackAndAreSmall) {
  for (auto& entry : std::filesystem::directory_iterator("tests/wire/quicklz")) {
    if (entry.path().extension() != ".raw") continue;
    SCOPED_TRACE(entry.path().filename().string());
    Bytes raw = ReadFile(entry.path()), block = Pack(raw), out;
    ASSERT_TRUE(UnpackExact(block, out));
    EXPECT_EQ(out, raw);
    EXPECT_LE(
        block.size(), ReadFile(std::filesystem::path(entry.path()).replace_extension(".qlz")).size() * 12 / 10 + 7);
  }
  uint32_t dice = 1;  // few different bytes, so that all kinds of matches occur, also at the end
  for (size_t size = 1; size < 3000; ++size) {
    Bytes raw(size), out;
    for (uint8_t& byte : raw) byte = uint8_t((dice = dice * 1103515245 + 12345) >> 16) % (2 + size % 7);
    ASSERT_TRUE(UnpackExact(Pack(raw), out)) << size;
    ASSERT_EQ(out, raw) << size;
  }
}
}  // namespace
